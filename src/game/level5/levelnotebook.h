#pragma once

#include "game/core/gui/helpnotebook.h"

/// One page for the crane yard, and a second one that comes out from under it in the pump house.
class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook();
    void showSecondPage();

private:
    stage::Container* secondPage;
};
