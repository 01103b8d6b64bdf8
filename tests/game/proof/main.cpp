#include "game/core/main.h"

#include "game/core/basiclevel.h"
#include "game/core/managers/touchmanager.h"

namespace {

constexpr const char* scene = R"([
    {"name": "lever", "x": 600, "y": 800, "pivotX": 50, "pivotY": 100, "scaleX": 2, "scaleY": 2},
    {"name": "door", "x": 1400, "y": 800, "pivotX": 100, "pivotY": 300, "scaleX": 1, "scaleY": 1},
    {"name": "door_up", "x": 1400, "y": 620}
])";
constexpr int leverDown = 20;

/// A lever opens a door, and the door is the end.
class Game : public BasicLevel {
public:
    Game() : BasicLevel("level_proof") {}

private:
    void init() override {
        BasicLevel::init();
        definitionsManager.initDefinitions("scene", scene);
        definitionsManager.setDefaultKey("scene");
        auto* content = layersManager.add("level_content", "level");
        content->add(getImage("background", "texture_atlas"))->setScale(240);
        lever = content->add(definitionsManager.getDefinitionAsGafMc("gaf_lever", "lever"));
        door = content->add(definitionsManager.getDefinitionAsImage("door", "texture_atlas", "door"));
        lever->name = "lever";
        lever->loop = false;
        door->name = "door";
        play(story());
    }

    void createSecret(const std::string& name) override { signals.addCondition("secrets", name); }

    static stage::Wait tapped(stage::DisplayObject* object) {
        return stage::Wait([=](stage::Owner&, stage::Resume resume) {
            setTouchEvents(object, {.click = resume})->setCursorMouseOver("hand");
        });
    }

    stage::Story story() {
        co_await stage::seconds(1.5);
        levelStarting();
        co_await tapped(lever);
        lever->playFrom(1);
        co_await frame(lever, leverDown);
        const auto up = definitionsManager.getDefinitionAsPoint("door_up");
        co_await tweened(door, 1, {.y = up.y, .style = "easeInOut"});
        co_await tapped(door);
        levelEnding();
        co_await played(lever);
        levelComplete();
    }

    stage::Clip* lever = nullptr;
    stage::Image* door = nullptr;
};

}  // namespace

LEVEL_MODULE(Game)
