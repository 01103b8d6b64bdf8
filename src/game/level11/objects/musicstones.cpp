/*
 * Runs a puzzle in which the player hears a melody of six stones and repeats it by touch. touch()
 * checks each note against the melody and moves right_ on or back to 0, while swim(), started in
 * the constructor and running until the puzzle is solved, makes the spirit catch up with that
 * count. sing() sets playing_ so that touches are ignored meanwhile, and playMelody() starts it
 * just when no note sounds and the spirit is still. Stones are numbered from 1, runes_ from 0.
 */
#include "game/level11/objects/musicstones.h"

#include "engine/util.h"
#include "game/level11/scene.h"

#include <array>

using stage::Story;

static constexpr std::array melody{1, 3, 5, 6, 4, 2};
static constexpr double noteTime = 0.4, notePause = 0.2, melodyPause = 1.1 - noteTime - notePause;
static constexpr double blinkTime = 0.2;
static constexpr std::uint32_t rightColor = 0xB4FFF0, wrongColor = 0xFF4433;  // of a white rune
static constexpr double diveTime = 0.3;
static constexpr int thanked = 18;                       // frame of the activator
static constexpr int swimFrames = 30, phaseFrames = 60;  // of the spirit: it rises, then rests

MusicStones::MusicStones(stage::Clip* activator, stage::Clip* waterSpirit)
    : activator_(activator), spirit_(waterSpirit) {
    for (const stage::Point at : scene::stoneRunes) {
        const std::string number = std::to_string(runes_.size() + 1);
        auto* rune = level().layer("level_bg_2")->add(getImage("stone_runes/water_runa" + number, "texture_atlas"));
        rune->centrePivot();
        rune->setPosition(at);
        rune->alpha = 0;
        runes_.push_back(rune);
    }
    level().owner.play(swim());
}

std::size_t MusicStones::notes() {
    return melody.size();
}

void MusicStones::touch(int stone) {
    if (!listen()) return;
    // After the last right note right_ is 6, past the end of the melody, so solved_ has to be
    // asked first.
    const bool right = solved_ || melody[right_] == stone;
    level().owner.play(sound(stone, right));
    if (solved_) return;
    // A wrong note isn't taken as a new first one: after 1, 3, 1 the count is 0, and stone 1 has
    // to be touched again.
    right_ = right ? right_ + 1 : 0;
    if (right_ == melody.size()) solved_ = true;
}

void MusicStones::playMelody() {
    if (listen() && !sounding_ && !moves_ && !solved_) level().owner.play(sing());
}

void MusicStones::finish() {
    solved_ = true;
    right_ = 0;
}

Story MusicStones::sing() {
    playing_ = true;
    right_ = 0;
    for (const int stone : melody) {
        co_await sound(stone);
        co_await stage::seconds(notePause);
    }
    // With the 0.4 s note and its 0.2 s pause, these 0.5 s put the closing blink 1.1 s after the
    // last note began.
    co_await stage::seconds(melodyPause);
    for (int stone = 1; stone <= static_cast<int>(runes_.size()); ++stone) level().owner.play(blink(stone));
    co_await played(activator_, 1, thanked);
    activator_->stopAt(1);
    playing_ = false;
}

Story MusicStones::sound(int stone, bool right) {
    ++sounding_;
    playSceneSound("question3_stone_" + std::to_string(stone));
    level().owner.play(blink(stone, right));
    co_await stage::seconds(noteTime);
    --sounding_;
}

Story MusicStones::blink(int stone, bool right) {
    auto* rune = runes_[static_cast<std::size_t>(stone - 1)];
    rune->color = right ? rightColor : wrongColor;
    co_await tweened(rune, blinkTime, {.alpha = 1, .style = ease::out});
    co_await tweened(rune, blinkTime, {.alpha = 0, .style = ease::out});
}

/// The spirit follows the player's notes, one at a time.
Story MusicStones::swim() {
    while (!solved_) {
        co_await stage::until([this] { return solved_ || risen_ != right_; });
        if (solved_) break;
        moves_ = true;
        if (risen_ < right_) {
            // The first note rises through frames 1 to 30 and rests in 31 to 60, the second starts
            // at 61. The sixth solves the puzzle and ends the loop, so frame 300 is the last one
            // used here.
            const int from = static_cast<int>(risen_++) * phaseFrames + 1;
            spirit_->alpha = 1;
            spirit_->visible = true;
            co_await played(spirit_, from, from + swimFrames - 1);
            if (!solved_) level().owner.play(repeated(spirit_, from + swimFrames, from + phaseFrames - 1));
        } else {
            risen_ = 0;
            co_await tweened(spirit_, diveTime, {.alpha = 0, .style = ease::out});
            if (!solved_) spirit_->visible = false;
        }
        moves_ = false;
    }
}
