#include "game/core/main.h"

#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/level.h"

namespace {

const std::vector<SceneThing> things = {
    SceneThing{"level_bg_2", "background"}.scaled(250),
    SceneThing{"level_content_bg", "gaf_lever", 600, 900, look::once}.scaled(1, 2).pivot(50, 100),
    SceneThing{"level_content_bg", "door", 1400, 900}.pivot(100, 300),
};
constexpr stage::Point heroStart{-100, 840}, heroWait{300, 840}, heroAtLever{500, 840}, heroAtDoor{1400, 840};
constexpr double doorUp = 650;
constexpr int leverDown = 20;
constexpr ActionSpot leverSpot{"use_lever", 200, 200, {600, 800}}, doorSpot{"go_out", 200, 200, {1400, 750}};

/// A lever opens a door, and the door is the end.
class Game : public BasicLevel {
public:
    Game() : BasicLevel("level_proof") {}

private:
    void init() override {
        BasicLevel::init();
        addThings(things);
        addHero(heroStart);
        addParallax();
        play(story());
    }

    void createSecret(const std::string& secret) override { signals.addCondition("secrets", secret); }

    stage::Story story() {
        co_await walkTo(heroWait);
        levelStarting();
        co_await addSpot(leverSpot)->tapped();
        co_await walkTo(heroAtLever);
        co_await played(clip("lever"), 1, leverDown);
        co_await tweened(thing("door"), 1, {.y = doorUp, .style = ease::inOut});
        co_await addSpot(doorSpot)->tapped();
        levelEnding();
        co_await walkTo(heroAtDoor);
        levelComplete();
    }
};

}  // namespace

LEVEL_MODULE(Game)
