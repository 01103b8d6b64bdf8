#pragma once

#include "app/core/gui/basepanel.h"
#include "app/menu/settings/basesheet.h"

#include <array>
#include <string>

namespace menu {

/// The pile of paper sheets.
class PanelSheets : public BasePanel {
public:
    PanelSheets();

    /// All sheets are at rest.
    bool isChangeStateAvaiable() const;
    /// Brings another sheet to the top.
    stage::Story selectSheet(std::string sheetName);

    BaseSheet* currentSheet = nullptr;

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    std::array<BaseSheet*, 3> sheets_;
};

}  // namespace menu
