/*
 * Lays out the notebook's two pages, with two pictures on the first and six on the second, and
 * moves the pages apart on request.
 */
#include "game/level5/levelnotebook.h"

#include "engine/util.h"
#include "game/core/level.h"

static constexpr double turnTime = 0.6;
static constexpr double pageX = 560, bothPagesX = -280;

LevelNotebook::LevelNotebook() : secondPage(layerPage->add(make<stage::Container>())) {
    secondPage->setPosition(60, 20);
    secondPage->rotation = Util::TO_RADIANS;
    secondPage->add(getImage("bg2/notebook_bg", "texture_atlas_notebook"))->centrePivot();
    fillPage("bg1/notebook_bg", {{-108, -190, "bg1/pic1"}, {164, -60, "bg1/pic2"}});
    std::vector<EraseAreaInfo> hints{{-134, -229, "bg2/pic1"}, {133, -232, "bg2/pic2"}, {-137, 18, "bg2/pic3"},
                                     {137, 22, "bg2/pic4"},    {-137, 264, "bg2/pic5"}, {139, 266, "bg2/pic6"}};
    // Has to be set before the erase areas are made, so that they belong to the second page.
    for (auto& hint : hints) hint.layer = secondPage;
    magnifier->addEraseAreas(createEraseAreas(hints));
}

// The second page is a child of the first, so their places add up: -280 + 560 = 280, and the two
// end up side by side.
void LevelNotebook::showSecondPage() {
    startTween(secondPage, turnTime, {.x = pageX, .style = ease::inOut});
    startTween(layerPage, turnTime, {.x = bothPagesX, .style = ease::inOut});
}
