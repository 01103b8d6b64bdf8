/*
 * Switches a line of figures on and off. Switching on adds a text field to the root and starts a
 * function that runs each tick; switching off only takes the field from its parent. The function
 * notices that, releases the field and ends. No pointer is kept between calls: the field is found
 * again by its name.
 */
#include "engine/statistics.h"

#include "stage/log.h"
#include "stage/stage.h"
#include "stage/texture.h"

#include <chrono>
#include <cmath>

using stage::Stage;

static constexpr const char* objectName = "statistics";
static constexpr int refreshTicks = 30;
static constexpr double textSize = 30;
static constexpr std::uint32_t textColor = 0xFFFF00;
static constexpr double megabyte = 1024 * 1024;

static double now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void toggleStatistics(stage::Owner& owner) {
    auto& root = Stage::current().root;
    if (auto* shown = root.find(objectName)) return shown->removeFromParent();
    auto* display = root.add(owner.make<stage::TextField>("", textSize, textColor));
    display->name = objectName;
    display->touchable = false;
    owner.everyTickUntil([&owner, display, ticks = 0, last = now()]() mutable {
        if (!display->parent()) {
            owner.release(display);
            return true;
        }
        // Other ticks leave the text alone, so it stays empty for the first 30.
        if (++ticks % refreshTicks) return false;
        // Seconds since the last refresh, with last moved on in the same step. If 30 ticks took
        // 0.5 seconds, 60 ticks/s are shown.
        const double passed = now() - std::exchange(last, now());
        const auto& painted = Stage::current().painter.statistics();
        display->setText(stage::text(std::lround(refreshTicks / passed), " ticks/s  ", painted.quads, " quads  ",
                                     painted.draws, " draws  ", stage::Texture::count(), " textures, ",
                                     std::lround(static_cast<double>(stage::Texture::bytes()) / megabyte), " MB  ",
                                     stage::Owner::totalObjects(), " objects"));
        Stage::current().root.add(display);  // above whatever has come since
        return false;
    });
}
