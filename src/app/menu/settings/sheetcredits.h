#pragma once

#include "app/menu/settings/basesheet.h"

namespace menu {

/// Who made the game. The portraits answer the pointer.
class SheetCredits : public BaseSheet {
public:
    SheetCredits();
};

}  // namespace menu
