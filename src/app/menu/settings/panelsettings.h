#pragma once

#include "app/core/gui/basepanel.h"

#include <string>

class SingleSound;

namespace menu {

class PanelButtons;
class PanelButtonsSys;
class PanelSheets;

/// The overlay with the level map, bonuses, credits, and the system's buttons. It opens over the title scene or a
/// level, which plays on, though quietly.
class PanelSettings : public BasePanel {
public:
    PanelSettings();

    /// State "sheet" of `signals`: the name of the one on top, or "switching_to_" and its name.
    stage::Story switchSheet(std::string sheetName);
    void close();

    PanelButtons* panelButtons;
    PanelSheets* panelSheets;
    PanelButtonsSys* panelButtonsSys;

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    stage::Quad* blackBg_;
    SingleSound* musicBackground_;
};

}  // namespace menu
