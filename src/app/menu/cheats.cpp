/*
 * Listens for keys pressed with Ctrl and changes the game data once one of three words is
 * complete. The constructor pairs each word with its change and hooks takeKey() to the key signal;
 * every letter then goes to all the words, each of which follows its own progress.
 */
#include "app/menu/cheats.h"

#include "app/menu/app.h"
#include "app/menu/settings/panelsettings.h"

#include <cctype>

namespace menu {

static constexpr double longestPause = 0.5;  // seconds between two letters

Cheats::Cheats() {
    const auto add = [this](const char* keyword, auto change) {
        words_.push_back({keyword, [change] {
                              change(app().gameData);
                              app().panelSettings->close();
                              app().playSound("cheat_global_activate", mainMenuGroup);
                          }});
    };
    add("QVZ", [](GameData& data) { data.openAllLevels(); });
    add("WXB", [](GameData& data) { data.openAllSecrets(); });
    add("ZKP", [](GameData& data) {
        data.reset();
        data.save();
    });
    app().signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) { takeKey(key); });
}

void Cheats::takeKey(const stage::KeyEvent& key) {
    if (!key.ctrl || !key.charCode) return;
    for (CheatWord& word : words_) take(word, static_cast<char>(std::toupper(key.charCode)));
}

void Cheats::take(CheatWord& word, char letter) {
    const double now = app().owner.clock().seconds();
    if (now - word.lastInputTime >= longestPause) word.input.clear();
    word.lastInputTime = now;
    word.input += letter;
    // A wrong letter may still begin the word: QQVZ gives Q, then QQ, which shrinks to Q, then QV
    // and QVZ.
    if (!word.keyword.starts_with(word.input)) word.input = letter;
    if (word.input != word.keyword) return;
    word.input.clear();
    word.callback();
}

}  // namespace menu
