#pragma once

#include "app/menu/settings/basesheet.h"

#include <map>
#include <string_view>

namespace menu {

/// The nine secrets. A cover lies over those that haven't been found; the others open their big picture.
class SheetBonuses : public BaseSheet {
public:
    SheetBonuses();
    bool isChangeStateAvaiable() const override;
    void activate() override;

private:
    std::map<std::string_view, stage::Image*> covers_;
};

}  // namespace menu
