/*
 * Plays one long clip as a ring of six flasks. A change takes the shown flask out, counts on, sets
 * the number and brings the next one in, then loops its resting frames. It may be called only
 * while canChange is true, since two at once would both move shown_ and the clip.
 */
#include "game/level14/objects/flaskstand.h"

#include "game/core/level.h"

using stage::Point;
using stage::Story;

const FlaskStandData FlaskStand::left{"bg1_flask2",
                                      "bg1_flask2_numbers",
                                      {"flask_2", 130, 320, {456, 900}, 150, "hand", Point{453, 953}},
                                      {516, 1025},
                                      false};
const FlaskStandData FlaskStand::right{"bg1_flask1",
                                       "bg1_flask1_numbers",
                                       {"flask_1", 130, 320, {1547, 900}, 150, "hand", Point{1550, 953}},
                                       {1495, 1031},
                                       true};

// Of a flask's 120 frames it comes in the first, stays over the next and goes in the last.
static constexpr int flasks = 6, framesOfOne = 120, coming = 30, staying = 60;
static constexpr int firstComes = 691;  // the first flask stands there at the clip's beginning

FlaskStand::FlaskStand(Location& floor, const FlaskStandData& itsData)
    : data(itsData), flasks_(floor.clip(data.clip)), numbers_(floor.clip(data.numbers)) {
    level().owner.play(repeated(flasks_, 1, staying));
}

Story FlaskStand::change() {
    changing_ = true;
    playSceneSoundAt("flask_change", data.spot.at);
    const int stays = shown_ * framesOfOne + 1;
    co_await played(flasks_, stays + staying, stays + staying + coming - 1);
    shown_ = (shown_ + 1) % flasks;
    numbers_->stopAt(shown_ + 1);
    // From flask 0 to 1, frames 61 to 90 take the old one away, 91 to 120 bring the new one and
    // 121 to 180 loop. Flask 0 has no frames before it, so it comes in 691 to 720.
    const int comes = shown_ ? shown_ * framesOfOne + 1 - coming : firstComes;
    co_await played(flasks_, comes, comes + coming - 1);
    changing_ = false;
    // Comes after changing_ is cleared, as the loop has no end of its own and would hold back the
    // next change.
    co_await repeated(flasks_, shown_ * framesOfOne + 1, shown_ * framesOfOne + staying);
}
