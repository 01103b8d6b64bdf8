/*
 * Lets a potted plant grow by one phase each time the dryad casts on it. She walks there and is
 * hidden while a clip casts in her place; then the plant's phase, the hero's smile and the clip's
 * end run together. The count phase_ picks the next range from data.phases, so grow may be called
 * only while grown is false.
 */
#include "game/level14/objects/pot.h"

#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/level.h"

using stage::Point;
using stage::Story;

const PotData Pot::withBerry{
    "bg1_pot1",  "pot_left_grow_",    {"pot_1", 80, 170, {624, 1015}, 200, "hand", Point{624, 1070}},
    {574, 1030}, {71, 144, 220, 291}, 292};
const PotData Pot::withFlower{"bg1_pot2",
                              "pot_right_grow_",
                              {"pot_2", 80, 170, {1636, 1013}, 200, "hand", Point{1636, 1068}},
                              {1596, 1028},
                              {30, 75, 110}};

static constexpr int castWorks = 45, castEnds = 107;  // frames

Pot::Pot(Location& floor, const PotData& itsData) : data(itsData), floor_(floor), plant_(floor.clip(data.clip)) {}

Story Pot::grow(Driada& dryad) {
    co_await dryad.goTo(data.dryadAt);
    dryad.turnRight();
    dryad.hide();
    co_await cast(dryad);
}

Story Pot::cast(Driada& dryad) {
    auto* casting = floor_.start("bg1_driada_cast_pot");
    casting->setPosition(dryad.position());
    playSceneSoundAt("dirada_magic_pot", dryad.position());
    co_await played(casting, 1, castWorks);
    const auto finish = [](stage::Clip* clip, Driada* caster) -> Story {
        co_await played(clip, castWorks + 1, castEnds);
        clip->visible = false;
        caster->show();
    };
    // Waits for all three, so the dryad is back and the plant stands still before grow returns.
    co_await all(nextPhase(), heroSmiles(), finish(casting, &dryad));
}

Story Pot::nextPhase() {
    // Starts one frame after the end of the previous phase: with ends at 71 and 144 the second
    // phase plays 72 to 144. The first begins at 2.
    const int from = phase_ ? data.phases[phase_ - 1] + 1 : 2, to = data.phases[phase_];
    playSceneSound(data.sound + std::to_string(++phase_));
    co_await played(plant_, from, to);
}

Story Pot::heroSmiles() {
    const Hero& hero = *level().hero;
    auto* smiling = floor_.clip("bg1_tobrin_smile_driada_cast");
    smiling->setPosition(hero.position());
    // Mirrors the clip to the side he is facing.
    smiling->scaleX = hero.scaleX;
    co_await floor_.perform("bg1_tobrin_smile_driada_cast", "");
}
