#include "app/menu/padtranslations.h"

#include <cstdlib>
#include <string_view>

namespace menu {

struct Message {
    std::string_view language;
    const char* text;
};
// The first one also serves all other languages.
static constexpr Message messages[] = {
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

std::string downloadMessage() {
    std::string_view language;
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && language.empty()) language = value;
    for (const Message& message : messages)
        if (language.starts_with(message.language)) return message.text;
    return messages[0].text;
}

}  // namespace menu
