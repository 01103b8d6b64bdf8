#pragma once

#include "stage/display.h"

class ButtonSettings : public stage::Container {
public:
    void show() {}
    void hide() {}
};
