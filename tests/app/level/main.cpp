/*
 * Builds a playable level from plain rectangles: starting it places one for each secret and one
 * door, and a touch that ends on a rectangle dispatches its signal through the level's own
 * SignalsManager. The scene's name comes from the LEVEL macro, so the build decides which level
 * this source becomes.
 */
#include "game/core/main.h"

#include "connect/signals.h"
#include "stage/stage.h"

/// Each level has things of its own under the same names.
namespace scene {
inline const std::string name = LEVEL;
}

namespace {

/// Stands in for any level: a secret to find and a door that ends it.
class Game : public ILevel {
public:
    void startLevel(const LevelData* data, const std::string& /*assetsLocation*/) override {
        // The lambda copies the secret's name, because it runs at a later touch, when the loop's
        // reference is gone.
        for (const std::string& secret : data->secretsInfo)
            addThing(secret, 400, [this, secret] { signals_.dispatchSignal("secret_unlock", secret); });
        addThing("door", 1400, [this] { signals_.dispatchSignal("level_complete", scene::name); });
        stage::Stage::current().onKeyDown.add(owner_, [this](const stage::KeyEvent& key) {
            if (key.keyCode == 27) signals_.dispatchSignal("show_settings_menu");
        });
    }
    void destroyLevel() override {
        // The root is taken from its parent before the end of the owner that made it.
        root_->removeFromParent();
        owner_.end();
    }
    stage::Container* getRoot() override { return root_; }
    SignalsManager& getSignals() override { return signals_; }
    void onActivate() override {}
    void onDeactivate() override {}

private:
    void addThing(const std::string& name, double x, std::function<void()> f) {
        auto* thing = root_->add(owner_.make<stage::Quad>(200, 400, 0x808080));
        thing->name = name;
        thing->setPosition(x, 500);
        thing->onTouch([f](const stage::Touch& touch) {
            if (touch.phase == stage::TouchPhase::ended) f();
        });
    }

    // Must stay above root_: members are initialised in order of declaration, and root_ is made by
    // this owner.
    stage::Owner owner_{stage::Stage::current().clock};
    stage::Container* root_ = owner_.make<stage::Container>();
    SignalsManager signals_;
};

}  // namespace

LEVEL_MODULE(Game)
