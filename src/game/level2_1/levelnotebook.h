/*
 * Fills a page of the help notebook with five pictures, each given by two coordinates and a name,
 * when it's made.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"

class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook() {
        fillPage("level2_1_notebook_page", {{-112, -198, "pic1"},
                                            {161, -198, "pic2"},
                                            {21, 100, "pic3"},
                                            {249, 319, "small_pic1"},
                                            {-215, 395, "small_pic2"}});
    }
};
