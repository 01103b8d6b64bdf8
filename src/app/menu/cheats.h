#pragma once

#include "stage/touch.h"

#include <functional>
#include <string>
#include <vector>

namespace menu {

/// Three-letter words that, typed with Ctrl held, open all levels, open all secrets, or start all over.
class Cheats {
public:
    Cheats();

private:
    struct CheatWord {
        std::string keyword;
        std::function<void()> callback;
        std::string input{};
        double lastInputTime = 0;
    };
    void takeKey(const stage::KeyEvent& key);
    static void take(CheatWord& word, char letter);

    std::vector<CheatWord> words_;
};

}  // namespace menu
