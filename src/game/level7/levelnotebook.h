/*
 * Fills the notebook's page for this level with three placed pictures.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() { fillPage("help_notebook_7", {{21, -184, "pic1"}, {-112, 107, "pic2"}, {157, 106, "pic3"}}); }
};
