#pragma once

#include "connect/level.h"
#include "stage/module.h"

#include <memory>
#include <string>

/// A level with the module from which it comes. Its end is the level's: nothing of it runs from then on, and when the
/// tick is over level and module are gone. So it may end inside the level's own signals.
class LevelModule {
public:
    /// `levelName` must be one of levelsList. Null, after a log line, when there's no such level.
    static std::unique_ptr<LevelModule> open(const std::string& levelName);
    /// For a module that offers a `connector`, whatever its name.
    static std::unique_ptr<LevelModule> open(std::unique_ptr<stage::Module> module);
    /// For a level of the program itself.
    explicit LevelModule(std::unique_ptr<ILevel> level, std::unique_ptr<stage::Module> module = nullptr);
    ~LevelModule();

    ILevel& level() const { return *level_; }

private:
    std::unique_ptr<stage::Module> module_;
    std::unique_ptr<ILevel> level_;
};
