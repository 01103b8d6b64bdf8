/*
 * Builds the open bundle from a cloth and five pocket clips whose frames tell how many herbs are
 * left. The counts are looked up at each update, so whoever changes them needn't tell the bundle.
 * A tap is only passed on to the callback; the bundle itself changes no count.
 */
#include "game/level9_1/objects/herbbundle.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

struct Pocket {
    Herb herb;
    // The clip's origin and the place of the tap area, which lies about 275 to the right and 190
    // below.
    stage::Point clip, middle;
};
static constexpr Pocket pockets[] = {{Herb::violet, {-361, -314}, {-85, -128}},
                                     {Herb::orange, {-263, -317}, {13, -126}},
                                     {Herb::green, {-167, -319}, {109, -123}},
                                     {Herb::red, {-320, -207}, {-47, -12}},
                                     {Herb::yellow, {-207, -210}, {68, -13}}};
static constexpr double pocketWidth = 80, pocketHeight = 110;

HerbBundle::HerbBundle(Herbs& herbs, const std::function<void(Herb)>& onTap) {
    touchable = static_cast<bool>(onTap);
    auto* cloth = add(getImage("bundle_open", "texture_atlas"));
    cloth->centrePivot();
    for (const Pocket& pocket : pockets) {
        auto* clip = add(getGafMovieClip("gaf_bundle_pocket_" + nameOf(pocket.herb)));
        clip->setPosition(pocket.clip);
        clip->name = "herbs_" + nameOf(pocket.herb);
        clip->touchable = false;
        level().addForUpdate([&herbs, clip, herb = pocket.herb] {
            // The frames count down: 1 shows a full pocket of six, 5 shows two herbs, 7 an empty
            // one.
            const int frame = mostHerbs + 1 - herbs[herb];
            if (clip->currentFrame() != frame) clip->stopAt(frame);
        });
        if (!onTap) continue;
        auto* area =
            addTouchArea(this, pocketWidth, pocketHeight, {.down = [onTap, herb = pocket.herb] { onTap(herb); }});
        area->target()->name = "pocket_" + nameOf(pocket.herb);
        area->target()->setPosition(pocket.middle);
    }
}
