/*
 * Fills the notebook page of this level with its four named pictures on construction.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage("level4_1_notebook_page",
                 {{-112, -197, "pic1"}, {164, -193, "pic2"}, {23, 133, "pic3"}, {181, 383, "small_pic1"}});
    }
};
