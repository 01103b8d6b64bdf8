#include "game/core/main.h"

#include "game/core/actors/hero.h"
#include "game/core/scenelevel.h"
#include "game/tools/area.h"

namespace {

constexpr const char* scene = R"([
    {"name": "lever", "x": 600, "y": 900, "pivotX": 50, "pivotY": 100, "scaleX": 1, "scaleY": 2},
    {"name": "door", "x": 1400, "y": 900, "pivotX": 100, "pivotY": 300, "scaleX": 1, "scaleY": 1},
    {"name": "door_up", "x": 1400, "y": 650},
    {"name": "hero_start", "x": -100, "y": 840},
    {"name": "hero_wait", "x": 300, "y": 840},
    {"name": "hero_lever", "x": 500, "y": 840},
    {"name": "hero_door", "x": 1400, "y": 840}
])";
constexpr int leverDown = 20;

/// A lever opens a door, and the door is the end.
class Game : public SceneLevel {
public:
    Game() : SceneLevel("level_proof") {}

private:
    void init() override {
        SceneLevel::init();
        definitionsManager.initDefinitions("scene", scene);
        definitionsManager.setDefaultKey("scene");

        auto* background = layerLevelBg2->add(getImage("background", "texture_atlas"));
        background->setScale(250);
        background->color = 0x4A6A78;
        lever = layerLevelContentBg->add(definitionsManager.getDefinitionAsGafMc("gaf_lever", "lever"));
        lever->loop = false;
        door = layerLevelContentBg->add(definitionsManager.getDefinitionAsImage("door", "texture_atlas", "door"));
        door->color = 0xB08850;
        addHero(point("hero_start").x, point("hero_start").y);
        addParallax();
        play(story());
    }

    void createSecret(const std::string& name) override { signals.addCondition("secrets", name); }

    stage::Point point(const std::string& name) const { return definitionsManager.getDefinitionAsPoint(name); }

    stage::Story story() {
        const MoveData way{.speed = heroSpeed};
        co_await hero->walk(point("hero_wait"), way);
        levelStarting();
        co_await addSpot(layerLevelAreas, {"lever", 200, 200, {600, 800}})->tapped();
        co_await hero->walk(point("hero_lever"), way);
        lever->playFrom(1);
        co_await frame(lever, leverDown);
        co_await tweened(door, 1, {.y = point("door_up").y, .style = ease::inOut});
        co_await addSpot(layerLevelAreas, {"door", 200, 200, {1400, 750}})->tapped();
        levelEnding();
        co_await hero->walk(point("hero_door"), way);
        levelComplete();
    }

    stage::Clip* lever = nullptr;
    stage::Image* door = nullptr;
};

}  // namespace

LEVEL_MODULE(Game)
