#pragma once

#include "app/core/gui/basepanel.h"

namespace menu {

/// The loading screen of the program's start.
class ScreenPreloader : public BasePanel {
public:
    ScreenPreloader();

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    BlackOver* blackOver_;
};

}  // namespace menu
