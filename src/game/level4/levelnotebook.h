/*
 * Fills the notebook page of this level with its four named pictures on construction.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage("level4_notebook_page",
                 {{164, -108, "pic1"}, {-112, -108, "pic2"}, {-112, 165, "pic3"}, {163, 163, "pic4"}});
    }
};
