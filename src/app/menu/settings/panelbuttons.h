#pragma once

#include "app/core/gui/basepanel.h"
#include "app/core/gui/simplebutton.h"

#include <map>
#include <string>

namespace menu {

/// Brings its sheet to the top; a dot marks the one that's there.
class ButtonSheet : public SimpleButton {
public:
    explicit ButtonSheet(const ButtonData& data);
    void select(bool selected);

private:
    stage::Image* activeDot_;
    bool selected_ = false;
};

/// The row of buttons below the sheets.
class PanelButtons : public SlidingPanel {
public:
    PanelButtons();
    void selectSheetButton(const std::string& sheetName);

private:
    std::map<std::string, ButtonSheet*> buttons_;  ///< by their sheets
};

}  // namespace menu
