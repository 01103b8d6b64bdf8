#include "game/core/gui/helpnotebook.h"

#include "engine/util.h"
#include "game/core/gui/panelgui.h"
#include "game/core/level.h"

static constexpr stage::Point place{stage::designWidth / 2, stage::designHeight / 2};
static constexpr double buttonX = 925;
static constexpr double shadeAlpha = 0.4;
static constexpr double moveTime = 0.4;
static constexpr double hiddenPageY = -50;
static constexpr double openingScale = 1.2;
static constexpr double closingScale = 1.1;
static constexpr const char* atlas = "texture_atlas_notebook";
static constexpr stage::Point magnifierPlace{-145, -255};

HelpNotebook::HelpNotebook()
    : layerButton(level().panelGUI->add(make<stage::Container>())),
      button_(layerButton->add(make<HelpNotebookButton>())) {
    level().layerNotebook->add(this);
    setPosition(place);
    layerButton->x = buttonX;
    button_->name = "button_notebook";
    signals.setState("state", "hide");
    visible = touchable = false;

    auto* shade = add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
    shade->centrePivot();
    shade->alpha = shadeAlpha;
    layerPage = add(make<stage::Container>());

    Util::setOnClick(*shade, [this] { hide(); });
    button_->signals.addSignalListener("click", [this] { signals.getState("state") == "hide" ? show() : hide(); });
}

void HelpNotebook::show() {
    if (signals.getState("state") != "hide") return;
    signals.setState("state", "to_show");
    if (magnifier) magnifier->setEnable(true);
    visible = true;
    alpha = 0;
    layerPage->y = hiddenPageY;
    layerPage->setScale(openingScale);
    startTween(this, moveTime, {.alpha = 1, .style = ease::out});
    startTween(layerPage, moveTime, {.y = 0, .scaleX = 1, .scaleY = 1, .style = ease::out}, [this] {
        touchable = true;
        signals.dispatchSignal("show_complete");
        signals.setState("state", "show");
    });
    playSound("sys_notebook_open");
    signals.dispatchSignal("show_start");
}

void HelpNotebook::hide() {
    if (signals.getState("state") != "show") return;
    signals.setState("state", "to_hide");
    touchable = false;
    startTween(this, moveTime, {.alpha = 0, .style = ease::out});
    startTween(layerPage, moveTime,
               {.y = hiddenPageY, .scaleX = closingScale, .scaleY = closingScale, .style = ease::out}, [this] {
                   visible = false;
                   if (magnifier) magnifier->setEnable(false);
                   signals.dispatchSignal("hide_complete");
                   signals.setState("state", "hide");
               });
    playSound("sys_notebook_close");
    signals.dispatchSignal("hide_start");
}

void HelpNotebook::fillPage(const std::string& page, const std::vector<EraseAreaInfo>& pictures) {
    layerPage->add(getImage(page, atlas))->centrePivot();
    const auto areas = createEraseAreas(pictures);
    magnifier = make<Magnifier>(layerPage, magnifierPlace.x, magnifierPlace.y, areas);
}

EraseArea* HelpNotebook::addArea(double x, double y, stage::Container* layer, stage::DisplayObject* object,
                                 double width, double height) {
    auto* area = make<EraseArea>(width < 0 ? object->width() : width, height < 0 ? object->height() : height);
    area->setPosition(x, y);
    area->content->add(object);
    return (layer ? layer : layerPage)->add(area);
}

EraseArea* HelpNotebook::createEraseArea(double x, double y, stage::Container* layer, stage::Image* img, double width,
                                         double height) {
    img->centrePivot();
    return addArea(x, y, layer, img, width, height);
}

EraseArea* HelpNotebook::createEraseAreaMC(double x, double y, stage::Container* layer, stage::Clip* clip, double width,
                                           double height) {
    return addArea(x, y, layer, clip, width, height);
}

std::vector<EraseArea*> HelpNotebook::createEraseAreas(const std::vector<EraseAreaInfo>& infos) {
    std::vector<EraseArea*> areas;
    for (const EraseAreaInfo& info : infos)
        areas.push_back(
            createEraseArea(info.x, info.y, info.layer, getImage(info.img, atlas), info.width, info.height));
    return areas;
}
