/*
 * Fills the help notebook of this level: six pictures on the first page, and a second page,
 * slightly tilted, whose five pictures go to the magnifier as areas to erase.
 */
#include "game/level10/levelnotebook.h"

#include "engine/util.h"
#include "game/core/level.h"

LevelNotebook::LevelNotebook() {
    auto* secondPage = layerPage->add(make<stage::Container>());
    secondPage->setPosition(560, 20);
    // The factor from degrees to radians, taken alone, is an angle of one degree.
    secondPage->rotation = Util::TO_RADIANS;
    secondPage->add(getImage("bg2/help_notebook_10_bg2", "texture_atlas_notebook"))->centrePivot();
    fillPage("bg1/help_notebook_10_bg1", {{-119, -229, "bg1/pic1"},
                                          {159, -229, "bg1/pic2"},
                                          {-116, 15, "bg1/pic3"},
                                          {161, 17, "bg1/pic4"},
                                          {-119, 265, "bg1/pic5"},
                                          {159, 265, "bg1/pic6"}});
    std::vector<EraseAreaInfo> hints{{-157, -235, "bg2/pic1"},
                                     {118, -235, "bg2/pic2"},
                                     {-154, 18, "bg2/pic3"},
                                     {122, 19, "bg2/pic4"},
                                     {-18, 270, "bg2/pic5"}};
    // The list leaves the layer out, so it has to be set before the areas are created from it.
    for (auto& hint : hints) hint.layer = secondPage;
    magnifier->addEraseAreas(createEraseAreas(hints));
}
