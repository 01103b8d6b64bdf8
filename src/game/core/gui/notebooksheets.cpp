/*
 * Puts the second sheet on the first page's layer, in a container of its own, before the first
 * page is filled. To show it, the sheet moves to 560 while the whole layer moves to -280, so it
 * ends at 280.
 */
#include "game/core/gui/notebooksheets.h"

#include "game/core/words.h"

static constexpr double slideTime = 0.6;
static constexpr stage::Point underFirst{60, 20};
static constexpr double besideFirstX = 560, bothSheetsX = -280;
static constexpr double turned = Util::TO_RADIANS;  // by a degree

NotebookSheets::NotebookSheets(const Sheet& first, const Sheet& second, Second at)
    : secondSheet_(layerPage->add(make<stage::Container>())) {
    secondSheet_->setPosition(at == Second::under ? underFirst.x : besideFirstX, underFirst.y);
    secondSheet_->rotation = turned;
    secondSheet_->add(getImage(second.page, "texture_atlas_notebook"))->centrePivot();
    fillPage(first.page, first.pictures);
    auto pictures = second.pictures;
    // The erase areas go into the sheet's own container, so they slide and tilt with it.
    for (EraseAreaInfo& picture : pictures) picture.layer = secondSheet_;
    magnifier->addEraseAreas(createEraseAreas(pictures));
}

void NotebookSheets::showSecondSheet() {
    startTween(secondSheet_, slideTime, {.x = besideFirstX, .style = ease::inOut});
    startTween(layerPage, slideTime, {.x = bothSheetsX, .style = ease::inOut});
}
