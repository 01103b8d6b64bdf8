/*
 * Opens a level out of its module and sees that the two end in the right order. Opening by name
 * checks the name and the common library, then hands the module to the other open, which gets the
 * level through the module's connector. The destructor silences the level at once but leaves
 * freeing it to the end of the tick.
 */
#include "engine/levelmodule.h"

#include "connect/signals.h"
#include "stage/log.h"
#include "stage/stage.h"

#include <algorithm>

static constexpr const char* commonGround = "game";  // the library that comes with the first level

std::unique_ptr<LevelModule> LevelModule::open(const std::string& levelName) {
    if (std::find(levelsList.begin(), levelsList.end(), levelName) == levelsList.end()) {
        stage::report("level", "there's no level \"" + levelName + "\"");
        return nullptr;
    }
    // A common library that is there but not whole stops any level from opening; one that is
    // absent doesn't.
    if (stage::Module::exists(commonGround) && !stage::Module::isWhole(commonGround)) return nullptr;
    return open(stage::Module::open(levelName));
}

std::unique_ptr<LevelModule> LevelModule::open(std::unique_ptr<stage::Module> module) {
    if (!module) return nullptr;
    auto* connector = reinterpret_cast<IConnector* (*)()>(module->function("connector"));
    if (!connector) {
        stage::report("level", "the module holds no level");
        return nullptr;
    }
    std::unique_ptr<ILevel> level(connector()->getLevel());
    return std::make_unique<LevelModule>(std::move(level), std::move(module));
}

LevelModule::LevelModule(std::unique_ptr<ILevel> level, std::unique_ptr<stage::Module> module)
    : module_(std::move(module)), level_(std::move(level)) {}

LevelModule::~LevelModule() {
    level_->destroyLevel();
    level_->getSignals().removeAllSignalListeners();
    auto& stage = stage::Stage::current();
    // The closure takes over both members. shared_ptr keeps it copyable, which a captured
    // unique_ptr would not.
    stage.clock.atEndOfTick([&stage, level = std::shared_ptr<ILevel>(std::move(level_)),
                             module = std::shared_ptr<stage::Module>(std::move(module_))]() mutable {
        stage.forgetEndedListeners();  // they hold code of the module
        // The level goes first, since its destructor may be code of the module.
        level = nullptr;
        module = nullptr;
    });
}
