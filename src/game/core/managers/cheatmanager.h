#pragma once

#include "connect/signals.h"
#include "stage/touch.h"

#include <string>

class BasicLevel;

/// The level's debug mode. Where the configuration allows it, typing a word switches it on; from then on T shows the
/// statistics, Z, X and C silence music, sounds and all, and each key goes out as "cheat_key_down".
class CheatManager {
public:
    explicit CheatManager(BasicLevel& level);

    /// State "state": "off" or "on". Signals: "activate", "cheat_key_down" with the stage::KeyEvent.
    SignalsManager signals;

private:
    void takeKey(const stage::KeyEvent& key);
    void takeLetter(int letter);

    BasicLevel& level_;
    std::size_t lettersTyped_ = 0;
};
