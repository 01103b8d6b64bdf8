#pragma once

#include "stage/display.h"

class Inventory : public stage::Container {
public:
    explicit Inventory(stage::Container* layer) { layer->add(this); }
};
