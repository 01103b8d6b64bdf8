#pragma once

#include "app/core/gui/basepanel.h"

#include <string>

namespace menu {

/// The large picture of a secret, in front of everything.
class PanelBonusBig : public BasePanel {
public:
    PanelBonusBig();
    stage::Story open(std::string secretName);

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    std::string key() const { return "bonus_" + secretName_; }

    std::string secretName_;
    stage::Image* imgBig_;
};

}  // namespace menu
