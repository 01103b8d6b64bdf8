/*
 * Puts the poster into a small panel that grows out of its place on the wall and shrinks back
 * there: the shift is (1221 - 1527, 1606 - 1338) = (-306, 268), at a tenth of the size.
 */
#include "game/level4_2/objects/lockercodehelpbig.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"

static constexpr stage::Point onWall{1221, 1606}, inView{1527, 1338};

LockerCodeHelpBig::LockerCodeHelpBig(Location& room)
    : SmallPanel(room.layer("level_minigames"),
                 {.place = inView,
                  .from = {.shift = onWall - inView, .scale = 0.1, .style = ease::outBack},
                  .to = PopUpAway{.shift = onWall - inView, .scale = 0.1, .style = ease::inBack},
                  .showSound = "bg3_paper_show",
                  .hideSound = "bg3_paper_hide"}) {
    put(this, getImage("lockers_code_poster", "texture_atlas"));
}
