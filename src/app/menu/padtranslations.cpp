/*
 * Holds two lines of text in nine languages and hands out the one that translated() picks for the
 * system. English stands first in both tables because the first entry also has to serve the
 * languages that aren't listed.
 */
#include "app/menu/padtranslations.h"

#include "app/menu/messages.h"

namespace menu {

static constexpr Translation downloadMessages[] = {
    {"en", "Please wait. New levels are downloading"},
    {"es", "Espere por favor. Se están descargando nuevos niveles"},
    {"it", "Attendere prego. Nuovi livelli in download"},
    {"de", "Warten Sie mal. Neue Level werden heruntergeladen"},
    {"pl", "Proszę czekać. Pobierają się nowe poziomy"},
    {"ru", "Пожалуйста подождите. Загружаются новые уровни"},
    {"uk", "Будь ласка, зачекайте. Завантажуємо нові рівні"},
    {"fr", "S'il vous plaît, attendez. De nouveaux niveaux se téléchargent"},
    {"cs", "Prosím, čekejte. Stahují se nové úrovně"},
};
// A new language belongs in both tables, or its players would read one line in their language and
// the other in English.
static constexpr Translation wayBack[] = {
    {"en", "Esc: back to the menu"}, {"es", "Esc: volver al menú"},    {"it", "Esc: torna al menu"},
    {"de", "Esc: zurück zum Menü"},  {"pl", "Esc: powrót do menu"},    {"ru", "Esc: назад в меню"},
    {"uk", "Esc: назад до меню"},    {"fr", "Échap : retour au menu"}, {"cs", "Esc: zpět do menu"},
};

std::string downloadMessage() {
    return translated(downloadMessages);
}

std::string wayBackMessage() {
    return translated(wayBack);
}

}  // namespace menu
