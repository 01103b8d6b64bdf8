/*
 * A close-up with a page and a magnifier, which also makes the hidden pictures that the magnifier
 * reveals. A button on the panel opens and closes it; the popup's states then switch the
 * magnifier, play the sounds and go out as signals. fillPage() makes the areas before the
 * magnifier, which is given them. An area can also lie in another container than the page.
 */
#include "game/core/gui/helpnotebook.h"

#include "game/core/gui/panelgui.h"
#include "game/core/level.h"

static constexpr double buttonX = 925;
static constexpr const char* atlas = "texture_atlas_notebook";
static constexpr stage::Point magnifierPlace{-145, -255};

// The level's layerNotebook and panelGUI are used right here, so both have to exist before a
// notebook is made.
HelpNotebook::HelpNotebook()
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = {.shift = {0, -50}, .scale = 1.2},
               .to = PopUpAway{.shift = {0, -50}, .scale = 1.1},
               .time = 0.4,
               .shade = 0.4},
              level().layerNotebook),
      layerButton(level().panelGUI->add(make<stage::Container>())),
      layerPage(add(make<stage::Container>())),
      button_(layerButton->add(make<HelpNotebookButton>())) {
    layerButton->x = buttonX;
    button_->name = "button_notebook";
    button_->signals.addSignalListener("click", [this] {
        // Clicks while it comes or goes are ignored. At rest the argument is true in "hide", which
        // opens it, and false in "show".
        if (is("hide") || is("show")) setShown(is("hide"));
    });
    signals.addStateListener("state", "to_show", [this] {
        // This constructor makes no magnifier; fillPage() does.
        if (magnifier) magnifier->setEnable(true);
        playSound("sys_notebook_open");
    });
    signals.addStateListener("state", "to_hide", [] { playSound("sys_notebook_close"); });
    signals.addStateListener("state", "hide", [this] {
        if (magnifier) magnifier->setEnable(false);
    });
    for (const auto& [state, signal] : {std::pair("to_show", "show_start"),
                                        {"show", "show_complete"},
                                        {"to_hide", "hide_start"},
                                        {"hide", "hide_complete"}})
        signals.addStateListener("state", state, [this, signal = signal] { signals.dispatchSignal(signal); });
}

HelpNotebook::HelpNotebook(const std::string& page, const std::vector<EraseAreaInfo>& pictures) : HelpNotebook() {
    fillPage(page, pictures);
}

void HelpNotebook::fillPage(const std::string& page, const std::vector<EraseAreaInfo>& pictures) {
    layerPage->add(getImage(page, atlas))->centrePivot();
    const auto areas = createEraseAreas(pictures);
    magnifier = make<Magnifier>(layerPage, magnifierPlace.x, magnifierPlace.y, areas);
}

EraseArea* HelpNotebook::addArea(double x, double y, stage::Container* layer, stage::DisplayObject* object,
                                 double width, double height) {
    // A negative size stands for the object's own: -1 with a picture 80 wide gives an area 80
    // wide, while 0 is taken as it is.
    auto* area = make<EraseArea>(width < 0 ? object->width() : width, height < 0 ? object->height() : height);
    area->setPosition(x, y);
    area->content->add(object);
    return (layer ? layer : layerPage)->add(area);
}

EraseArea* HelpNotebook::createEraseArea(double x, double y, stage::Container* layer, stage::Image* img, double width,
                                         double height) {
    // The area measures its rectangle around its origin, so the picture's middle has to lie there.
    img->centrePivot();
    return addArea(x, y, layer, img, width, height);
}

EraseArea* HelpNotebook::createEraseAreaMC(double x, double y, stage::Container* layer, stage::Clip* clip, double width,
                                           double height) {
    // The clip keeps its pivot, unlike an image, so the caller answers for how it lies around the
    // origin.
    return addArea(x, y, layer, clip, width, height);
}

std::vector<EraseArea*> HelpNotebook::createEraseAreas(const std::vector<EraseAreaInfo>& infos) {
    std::vector<EraseArea*> areas;
    for (const EraseAreaInfo& info : infos)
        areas.push_back(
            createEraseArea(info.x, info.y, info.layer, getImage(info.img, atlas), info.width, info.height));
    return areas;
}
