/*
 * Fills a page of the help notebook with three pictures and a symbol.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage("notebook_bg", {{21, -185, "pic1"}, {-57, 101, "pic2"}, {214, 106, "pic3"}, {-118, 328, "symbol1"}});
    }
};
