#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <vector>

/// Six stones in the water, each with its note. Whoever plays their melody wakes the water spirit, which rises a
/// little with each right note and dives away after a wrong one.
class MusicStones {
public:
    MusicStones(stage::Clip* activator, stage::Clip* waterSpirit);

    /// Of the melody.
    static std::size_t notes();
    /// The stones can be touched now.
    bool listen() const { return !playing_; }
    void touch(int stone);
    /// Plays the melody to the player, unless something else sounds or swims.
    void playMelody();
    bool solved() const { return solved_; }
    /// No wrong notes count any more, and the spirit is free for what comes.
    void finish();

private:
    stage::Story sing();
    stage::Story swim();
    stage::Story sound(int stone, bool right = true);
    stage::Story blink(int stone, bool right = true);

    stage::Clip *const activator_, *const spirit_;
    std::vector<stage::Image*> runes_;
    std::size_t right_ = 0;  ///< notes of the melody that the player has repeated
    std::size_t risen_ = 0;  ///< how far the spirit has followed them
    bool moves_ = false;     ///< the spirit
    int sounding_ = 0;       ///< notes; a player who is quick lets them overlap
    bool playing_ = false, solved_ = false;
};
