#pragma once

#include "app/menu/settings/basesheet.h"
#include "stage/clock.h"

#include <string>
#include <vector>

namespace menu {

class LevelPreview;

/// The map of all levels reached. One is selected, and can be played.
class SheetLevels : public BaseSheet {
public:
    SheetLevels();

    bool isChangeStateAvaiable() const override;
    void activate() override;
    void opened() override;

    void selectLevel(const std::string& levelName, bool isHard = false);  ///< isHard: at once
    /// Starts the selected level, as soon as its photo is there.
    stage::Story toLevel();

private:
    struct LevelNum {
        std::string name;
        stage::Container* marker;
        stage::Image* bright;  ///< shown when it's selected
        stage::Image* dot;     ///< on the way to the next one; null after the last
        stage::TweenRef growing{};

        void select(bool selected, bool isHard);
    };

    std::vector<LevelNum> levels_;
    LevelPreview* levelPreview_;
    std::string levelName_;  ///< the selected one
};

}  // namespace menu
