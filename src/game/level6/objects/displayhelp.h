#pragma once

#include "game/core/gui/closeup.h"
#include "game/util/taps.h"

#include <vector>

/// Shows eight flasks that the player can turn past him. The three with a tick are the solution of the laboratory.
class DisplayHelp : public CloseUp {
public:
    DisplayHelp();

private:
    struct Item {
        stage::Container* flask;
        stage::Image* symbol;
    };
    void addArrow(const char* touchName, double x, int step);
    Item& itemAt(int place);
    stage::Story turn();
    /// One flask on, -1 for the one before or 1 for the next.
    stage::Story turnBy(int step);

    stage::Container *symbols_, *gallery_;
    std::vector<Item> items_;
    int current_ = 3;  ///< in the middle
    Taps taps_;
};
