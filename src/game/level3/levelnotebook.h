/*
 * Fills the help notebook's page with its four pictures as soon as it's constructed.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage("level3_notebook_page",
                 {{21, -217, "pic1"}, {-108, 132, "pic2"}, {157, 61, "pic3"}, {156, 313, "pic4"}});
    }
};
