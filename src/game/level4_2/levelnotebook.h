/*
 * Lays out five pictures on the level's notebook page, each by position and key.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage(
            "level4_2_notebook_page",
            {{-111, -216, "pic1"}, {164, -217, "pic2"}, {-110, 34, "pic3"}, {161, 32, "pic4"}, {-110, 295, "pic5"}});
    }
};
