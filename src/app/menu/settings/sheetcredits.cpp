/*
 * Adds three portraits to the credits sheet, each a container with two pictures that take turns
 * under the pointer.
 */
#include "app/menu/settings/sheetcredits.h"

#include "app/menu/app.h"

namespace menu {

struct Portrait {
    const char* name;
    stage::Point at;
};
static constexpr Portrait portraits[] = {{"pelko", {-424, -285}}, {"tessik", {12, -280}}, {"ombrel", {440, -285}}};

SheetCredits::SheetCredits() : BaseSheet("sheet_credits", "panel_credits/credits") {
    for (const Portrait& portrait : portraits) {
        const std::string key = std::string("panel_credits/") + portrait.name;
        auto* container = add(make<stage::Container>());
        container->name = portrait.name;
        container->setPosition(portrait.at);
        auto* normal = container->add(image(key));
        auto* hovered = container->add(image(key + "_after"));
        hovered->visible = false;
        // The container listens, since either picture may be invisible. Every phase but "left"
        // counts as being over the portrait, so a press or release keeps the second picture.
        container->onTouch([normal, hovered](const stage::Touch& touch) {
            hovered->visible = touch.phase != stage::TouchPhase::left;
            normal->visible = !hovered->visible;
        });
    }
}

}  // namespace menu
