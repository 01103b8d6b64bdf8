/*
 * Builds the cards that tell the player about a missing chapter, damaged files or progress that
 * isn't being saved. A Message is the index into words, whose row names a picture and two tables
 * of translations. The constructor of MessageCard lays down the picture, or a plain sheet if it
 * can't be had, lets translated() choose the language from the environment, and has write() break
 * title and text into centred lines. The height that write() returns is what allows the whole
 * block to be centred afterwards, however long a translation is.
 */
#include "app/menu/messages.h"

#include "app/menu/app.h"

#include <cstdlib>
#include <sstream>

namespace menu {

// The width counts only for the plain sheet that stands in for a missing picture; the height also
// sets where the card starts from.
static constexpr double cardWidth = 1120, cardHeight = 600;
static constexpr std::uint32_t paper = 0xFBF3DF, ink = 0x2A3338;
static constexpr stage::Point shownAt{stage::designWidth / 2, stage::designHeight / 2};
// The card is placed by its middle, so -300 puts the lower edge of one that is 600 high exactly at
// 0, just above the screen.
static constexpr stage::Point comesFrom{shownAt.x, -cardHeight / 2};
static constexpr stage::Point textPlace{217, -24};  // its middle, seen from the card's
static constexpr double textWidth = 590;
static constexpr double titleSize = 60, textSize = 40, lineHeight = 1.32, gapBelowTitle = 20;

// Each table of translations here holds the same nine languages and starts with English, because
// translated() falls back to the first entry. A new language has to be added to all of them, or a
// card could show its title in one language and its text in another.
static constexpr Translation continuedTitle[] = {
    {"en", "To be continued…"},  {"es", "Continuará…"},         {"it", "Continua…"},
    {"de", "Fortsetzung folgt"}, {"pl", "Ciąg dalszy nastąpi"}, {"ru", "Продолжение следует"},
    {"uk", "Далі буде"},         {"fr", "À suivre…"},           {"cs", "Pokračování příště"},
};
// Shared by four rows of words, so it has to suit a chapter, the whole game, a picture and the
// saved progress alike.
static constexpr Translation damagedTitle[] = {
    {"en", "A page is missing"}, {"es", "Falta una página"},   {"it", "Manca una pagina"},
    {"de", "Eine Seite fehlt"},  {"pl", "Brakuje strony"},     {"ru", "Не хватает страницы"},
    {"uk", "Бракує сторінки"},   {"fr", "Il manque une page"}, {"cs", "Chybí stránka"},
};
// Also shared by four rows, whatever the cause is; the text below it names the cause and what the
// player can do.
static constexpr Translation unsavedTitle[] = {
    {"en", "Nothing is being saved"},  {"es", "No se guarda nada"},     {"it", "Non si salva nulla"},
    {"de", "Nichts wird gespeichert"}, {"pl", "Nic się nie zapisuje"},  {"ru", "Игра не сохраняется"},
    {"uk", "Гра не зберігається"},     {"fr", "Rien n'est enregistré"}, {"cs", "Nic se neukládá"},
};

// Long texts are split into several literals, which the compiler joins without adding anything, so
// the space between two words has to stand inside one of them. Line breaks don't belong in the
// texts: write() sets them by the width.
static constexpr Translation toBeContinued[] = {
    {"en", "The next chapter isn't here yet. Until it comes, the map leads back to all that you have seen."},
    {"es", "El próximo capítulo aún no ha llegado. Hasta entonces, el mapa te lleva a todo lo que ya has visto."},
    {"it", "Il prossimo capitolo non c'è ancora. Fino ad allora la mappa riporta a tutto ciò che hai già visto."},
    {"de",
     "Das nächste Kapitel ist noch nicht da. Bis es kommt, führt die Karte zu allem zurück, was du schon "
     "kennst."},
    {"pl", "Następnego rozdziału jeszcze nie ma. Do tego czasu mapa prowadzi do wszystkiego, co już znasz."},
    {"ru", "Следующей главы ещё нет. Пока её ждём, карта приведёт обратно ко всему, что уже открыто."},
    {"uk", "Наступного розділу ще немає. А поки що мапа поверне до всього, що вже відкрито."},
    {"fr", "Le prochain chapitre n'est pas encore là. En attendant, la carte ramène à tout ce que tu as déjà vu."},
    {"cs", "Další kapitola tu ještě není. Než přijde, mapa tě zavede zpátky ke všemu, co už znáš."},
};
static constexpr Translation levelDamaged[] = {
    {"en",
     "This chapter can't be opened: a part of the game is missing or damaged. Install the game again to mend it. "
     "Your progress stays."},
    {"es",
     "Este capítulo no se puede abrir: una parte del juego falta o está dañada. Vuelve a instalar el juego para "
     "repararlo. Tu progreso se conserva."},
    {"it",
     "Questo capitolo non si apre: una parte del gioco manca o è danneggiata. Installa di nuovo il gioco per "
     "ripararlo. I tuoi progressi restano."},
    {"de",
     "Dieses Kapitel lässt sich nicht öffnen: Ein Teil des Spiels fehlt oder ist beschädigt. Installiere das "
     "Spiel neu. Dein Spielstand bleibt erhalten."},
    {"pl",
     "Nie można otworzyć tego rozdziału: brakuje części gry lub jest uszkodzona. Zainstaluj grę ponownie. "
     "Twoje postępy zostaną."},
    {"ru",
     "Эта глава не открывается: часть игры отсутствует или повреждена. Установите игру заново. Всё пройденное "
     "сохранится."},
    {"uk",
     "Цей розділ не відкривається: частини гри бракує або її пошкоджено. Встановіть гру знову. Усе пройдене "
     "збережеться."},
    {"fr",
     "Ce chapitre ne s'ouvre pas : une partie du jeu manque ou est abîmée. Réinstalle le jeu pour la réparer. "
     "Ta progression est conservée."},
    {"cs", "Tuto kapitolu nelze otevřít: část hry chybí nebo je poškozená. Nainstaluj hru znovu. Tvůj postup zůstane."},
};
static constexpr Translation pictureDamaged[] = {
    {"en", "This picture is missing or damaged. Install the game again to mend it. Your progress stays."},
    {"es", "Esta imagen falta o está dañada. Vuelve a instalar el juego para repararla. Tu progreso se conserva."},
    {"it",
     "Questa immagine manca o è danneggiata. Installa di nuovo il gioco per ripararla. I tuoi progressi restano."},
    {"de", "Dieses Bild fehlt oder ist beschädigt. Installiere das Spiel neu. Dein Spielstand bleibt erhalten."},
    {"pl", "Brakuje tego obrazka lub jest uszkodzony. Zainstaluj grę ponownie. Twoje postępy zostaną."},
    {"ru", "Эта картинка отсутствует или повреждена. Установите игру заново. Всё пройденное сохранится."},
    {"uk", "Цієї картинки бракує або її пошкоджено. Встановіть гру знову. Усе пройдене збережеться."},
    {"fr", "Cette image manque ou est abîmée. Réinstalle le jeu pour la réparer. Ta progression est conservée."},
    {"cs", "Tento obrázek chybí nebo je poškozený. Nainstaluj hru znovu. Tvůj postup zůstane."},
};
// Fits what GameData::join() does with a damaged record that no whole one can complete: the parts
// that are sound are still taken, and play goes on from them.
static constexpr Translation progressDamaged[] = {
    {"en", "Part of your saved progress can't be read any more. The map shows what is left: play on from there."},
    {"es", "Una parte de tu progreso ya no se puede leer. El mapa muestra lo que queda: sigue jugando desde ahí."},
    {"it", "Una parte dei tuoi progressi non si legge più. La mappa mostra ciò che resta: continua da lì."},
    {"de",
     "Ein Teil deines Spielstands ist nicht mehr lesbar. Die Karte zeigt, was geblieben ist: Spiele dort weiter."},
    {"pl",
     "Części zapisanych postępów nie da się już odczytać. Mapa pokazuje, co zostało: graj dalej od tego miejsca."},
    {"ru", "Часть сохранения больше не читается. Карта покажет, что осталось: продолжайте оттуда."},
    {"uk", "Частина збереження більше не читається. Мапа покаже, що залишилося: продовжуйте звідти."},
    {"fr", "Une partie de ta progression n'est plus lisible. La carte montre ce qui reste : continue à partir de là."},
    {"cs", "Část uloženého postupu už nejde přečíst. Mapa ukazuje, co zbylo: hraj dál odtamtud."},
};
static constexpr Translation gameDamaged[] = {
    {"en",
     "The game can't start: a part of it is missing or damaged. Install it again to mend it. Your progress "
     "stays."},
    {"es",
     "El juego no puede empezar: una parte falta o está dañada. Vuelve a instalarlo para repararlo. Tu progreso "
     "se conserva."},
    {"it",
     "Il gioco non può cominciare: una parte manca o è danneggiata. Installalo di nuovo per ripararlo. I tuoi "
     "progressi restano."},
    {"de",
     "Das Spiel kann nicht beginnen: Ein Teil fehlt oder ist beschädigt. Installiere es neu. Dein Spielstand "
     "bleibt erhalten."},
    {"pl",
     "Gra nie może się zacząć: brakuje jej części lub jest uszkodzona. Zainstaluj ją ponownie. Twoje postępy "
     "zostaną."},
    {"ru",
     "Игра не может начаться: часть её отсутствует или повреждена. Установите её заново. Всё пройденное "
     "сохранится."},
    {"uk", "Гра не може початися: частини бракує або її пошкоджено. Встановіть гру знову. Усе пройдене збережеться."},
    {"fr",
     "Le jeu ne peut pas commencer : une partie manque ou est abîmée. Réinstalle-le pour la réparer. Ta "
     "progression est conservée."},
    {"cs", "Hra nemůže začít: část chybí nebo je poškozená. Nainstaluj ji znovu. Tvůj postup zůstane."},
};
// This table and the three after it bear the names of the reasons in GameData::Unsaved. Here
// another game holds the lock on the folder, so write() in this one reads the record but never
// replaces it. What is played here would be saved only if a save came after the other game had
// ended.
static constexpr Translation runsAlready[] = {
    {"en", "The game is already open, and only that one keeps your progress. Close this one and play on there."},
    {"es", "El juego ya está abierto, y solo ese guarda tu progreso. Cierra este y sigue jugando allí."},
    {"it", "Il gioco è già aperto, e solo quello conserva i tuoi progressi. Chiudi questo e continua là."},
    {"de",
     "Das Spiel ist schon offen, und nur dort wird dein Spielstand gespeichert. Schließe dieses hier und spiele "
     "dort weiter."},
    {"pl", "Gra jest już otwarta i tylko tam zapisują się postępy. Zamknij tę i graj dalej w tamtej."},
    {"ru", "Игра уже открыта, и сохраняется только та, первая. Закройте эту и продолжайте там."},
    {"uk", "Гру вже відкрито, і зберігається лише та, перша. Закрийте цю й продовжуйте там."},
    {"fr", "Le jeu est déjà ouvert, et seul celui-là garde ta progression. Ferme celui-ci et continue là-bas."},
    {"cs", "Hra už je otevřená a postup se ukládá jen tam. Zavři tuhle a hraj dál v té první."},
};
// Making room while the game is open is enough, because the progress stays in memory and each save
// writes the whole record, not just the last change.
static constexpr Translation diskFull[] = {
    {"en", "The disk is full. Make some room while the game is open, and your progress will still be kept."},
    {"es", "El disco está lleno. Haz sitio con el juego abierto y tu progreso aún se guardará."},
    {"it", "Il disco è pieno. Fai spazio mentre il gioco è aperto, e i tuoi progressi saranno ancora salvati."},
    {"de",
     "Die Festplatte ist voll. Schaffe Platz, solange das Spiel offen ist, dann wird dein Spielstand noch "
     "gespeichert."},
    {"pl", "Dysk jest pełny. Zwolnij trochę miejsca, póki gra jest otwarta, a postępy jeszcze się zapiszą."},
    {"ru", "На диске нет места. Освободите его, не закрывая игру, и всё пройденное ещё сохранится."},
    {"uk", "На диску немає місця. Звільніть його, не закриваючи гру, і все пройдене ще збережеться."},
    {"fr",
     "Le disque est plein. Fais de la place pendant que le jeu est ouvert, et ta progression sera encore "
     "gardée."},
    {"cs", "Disk je plný. Uvolni místo, dokud je hra otevřená, a tvůj postup se ještě uloží."},
};
// GameData gives this reason for missing rights and also for a disk that is mounted read-only. As
// with a full disk, the next save after the change writes everything.
static constexpr Translation notAllowed[] = {
    {"en", "The game has no access to your saved progress. Allow it while the game is open, and nothing is lost."},
    {"es", "El juego no tiene acceso a tu progreso guardado. Dáselo con el juego abierto y no se perderá nada."},
    {"it", "Il gioco non ha accesso ai tuoi progressi salvati. Concedilo mentre è aperto, e nulla andrà perso."},
    {"de",
     "Das Spiel hat keinen Zugriff auf deinen Spielstand. Erlaube ihn, solange das Spiel offen ist, dann geht nichts "
     "verloren."},
    {"pl", "Gra nie ma dostępu do zapisanych postępów. Zezwól na to, póki jest otwarta, a nic nie przepadnie."},
    {"ru", "У игры нет доступа к сохранению. Разрешите его, не закрывая игру, и ничего не пропадёт."},
    {"uk", "Гра не має доступу до збереження. Дозвольте його, не закриваючи гру, і нічого не пропаде."},
    {"fr",
     "Le jeu n'a pas accès à ta progression enregistrée. Donne-le-lui pendant qu'il est ouvert, et rien ne sera "
     "perdu."},
    {"cs", "Hra nemá přístup k tvému uloženému postupu. Povol jí ho, dokud je otevřená, a nic se neztratí."},
};
// The reason for every error that has no case of its own in GameData. Trying again works even if
// the disk was away for a while, since each save looks up the folder anew and opens the one that
// lies there now.
static constexpr Translation diskFails[] = {
    {"en",
     "The disk doesn't take your progress. Check whether it's still connected; the game keeps trying while it's "
     "open."},
    {"es",
     "El disco no acepta tu progreso. Comprueba si sigue conectado; el juego seguirá intentándolo mientras esté "
     "abierto."},
    {"it", "Il disco non accetta i tuoi progressi. Controlla se è ancora collegato; il gioco riprova finché è aperto."},
    {"de",
     "Die Festplatte nimmt deinen Spielstand nicht an. Sieh nach, ob sie noch verbunden ist; das Spiel versucht "
     "es weiter, solange es offen ist."},
    {"pl", "Dysk nie przyjmuje postępów. Sprawdź, czy jest nadal podłączony; gra próbuje dalej, póki jest otwarta."},
    {"ru", "Диск не принимает сохранение. Проверьте, подключён ли он; открытая игра будет пробовать снова."},
    {"uk", "Диск не приймає збереження. Перевірте, чи він під'єднаний; відкрита гра пробуватиме знову."},
    {"fr",
     "Le disque n'accepte pas ta progression. Vérifie qu'il est encore branché ; le jeu réessaie tant qu'il est "
     "ouvert."},
    {"cs", "Disk nepřijímá tvůj postup. Zkontroluj, jestli je připojený; hra to zkouší dál, dokud je otevřená."},
};

// The spans only point to the tables above, which live as long as the program. The picture's name
// serves both to find the texture and as the name of the card.
struct Words {
    const char* picture;
    std::span<const Translation> title, text;
};
// In the order of Message.
static constexpr Words words[] = {
    {"to_be_continued", continuedTitle, toBeContinued},
    {"damaged", damagedTitle, levelDamaged},
    {"damaged", damagedTitle, gameDamaged},
    {"damaged", damagedTitle, pictureDamaged},
    {"damaged", damagedTitle, progressDamaged},
    {"not_saved", unsavedTitle, runsAlready},
    {"not_saved", unsavedTitle, diskFull},
    {"not_saved", unsavedTitle, notAllowed},
    {"not_saved", unsavedTitle, diskFails},
};

// The texts mustn't be empty, since the first one is the answer when no language matches. That
// happens with a locale such as C, with a language that the table lacks, and when none of the
// variables is set.
std::string translated(std::span<const Translation> texts) {
    std::string_view language;
    // Asked in the order in which POSIX ranks them; the first that isn't empty wins and the later
    // ones no longer count. With LC_ALL empty and LANG at de_DE.UTF-8 the language is de_DE.UTF-8,
    // which starts with de and so picks the German text.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && language.empty()) language = value;
    for (const Translation& translation : texts)
        if (language.starts_with(translation.language)) return translation.text;
    return texts.front().text;
}

/// Sets the text in centred lines from `top` on, and returns where the next one may begin.
static double write(stage::Container& lines, const std::string& text, double size, double top) {
    // Splits at white space, so several spaces in a row count as one.
    std::istringstream parts(text);
    std::string line, part;
    // One field both measures and shows: each new word is tried in it, and line holds only the
    // words already accepted.
    auto* field = make<stage::TextField>("", size, ink, stage::Lettering::story);
    const auto finish = [&] {
        // The field still holds the attempt that was too wide, so the accepted words are set again
        // before it's centred and placed.
        field->setText(line);
        field->centrePivot();
        // The field is placed by its middle, hence half a line below top: the first title line
        // sits at 39.6, and the next one begins at 79.2.
        lines.add(field)->setPosition(0, top + size * lineHeight / 2);
        top += size * lineHeight;
        line.clear();
    };
    while (parts >> part) {
        field->setText(line.empty() ? part : line + " " + part);
        // A word that is too wide by itself gets a line of its own; without the check for an empty
        // line, an empty one would be set before it. The word that didn't fit goes on into a fresh
        // field, as the old one is now part of the card.
        if (!line.empty() && field->width() > textWidth) {
            finish();
            field = make<stage::TextField>("", size, ink, stage::Lettering::story);
        }
        line += line.empty() ? part : " " + part;
    }
    // The last line never meets a word that is too wide, so it has to be set here.
    finish();
    return top;
}

MessageCard::MessageCard(Message message) : SlidingPanel(shownAt, comesFrom) {
    // Nothing checks the index, so a new Message needs its row at the same place in words.
    const Words& said = words[static_cast<std::size_t>(message)];
    // Cards that share a picture share this name too: all four kinds of damage are called
    // "damaged".
    name = said.picture;
    const stage::Region picture = app().assetsManager.getTexture(said.picture, messagesAtlas);
    // What is missing may be the picture.
    auto* sheet = picture.texture ? static_cast<stage::DisplayObject*>(make<stage::Image>(picture))
                                  : make<stage::Quad>(cardWidth, cardHeight, paper);
    sheet->centrePivot();
    add(sheet);
    auto* lines = add(make<stage::Container>());
    // Both calls count from the title's top at 0, so the second one returns the height of title,
    // gap and text together.
    const double below = write(*lines, translated(said.title), titleSize, 0) + gapBelowTitle;
    const double height = write(*lines, translated(said.text), textSize, below);
    // Moves the block up by half its height, so that its middle lies at textPlace. One title line
    // and three text lines make 79.2 + 20 + 158.4 = 257.6, so the block starts at -24 - 128.8 =
    // -152.8.
    lines->setPosition(textPlace.x, textPlace.y - height / 2);
    touchable = false;
}

}  // namespace menu
