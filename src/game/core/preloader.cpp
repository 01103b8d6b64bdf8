/*
 * Runs the loading screen as one story over two load segments. Once the first is in, the picture
 * is built and fades in from black; once the second is in, it fades out, the layer goes and
 * "loading_complete" is sent. After each segment complete() looks at the failed files and can end
 * the story early with "loading_failed". Listeners should be in place before load() is called,
 * since the other signals come from that story or from a loaded asset group.
 */
#include "game/core/preloader.h"

#include "engine/assets.h"
#include "engine/audio/soundmanager.h"
#include "game/core/level.h"

#include <algorithm>

// The pauses before and after the main segment add up to 1.5 seconds, just this time. So the
// fade-in has its full length before the fade-out begins, even if the main segment is in at once.
static constexpr double fadeTime = 1.5;
static constexpr double pauseBeforeMain = 1;
static constexpr double pauseAfterMain = 0.5;
static constexpr stage::Point animationFoot{960, 620};
static constexpr const char* atlas = "texture_atlas_sys";

static constexpr double saveIconScale = 0.7;
static constexpr double saveIconMargin = 10;

static constexpr double dotsY = 1000;
static constexpr double dotDistance = 35;
static constexpr double dotScale = 0.6;

Preloader::Preloader(stage::Container* layer)
    : loadSegmentPreload(level().assetsManager.addLoadSegment("preload")),
      loadSegmentMain(level().assetsManager.addLoadSegment("main")),
      layer_(layer),
      content_(layer->add(make<stage::Container>())),
      blackOver_(layer->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0))) {
    // The quad lies over the content for the whole loading, also when transparent, and would
    // otherwise catch the touches.
    blackOver_->touchable = false;
    level().assetsManager.signals.addSignalListener(
        "assets_bundle_group_loaded", [this](const AssetsBundleGroup& loaded) {
            // This serves levels whose music comes in a bundle; for "local" ones run() sends the
            // signal itself.
            if (loaded.assetsBundle == "assets_main" && loaded.group == "first") signals.dispatchSignal("music_loaded");
        });
}

void Preloader::load() {
    level().owner.play(run());
}

stage::Story Preloader::run() {
    co_await loadSegmentPreload->loaded();
    // complete() has already sent "loading_failed" when it returns false, so the story just ends.
    if (!complete()) co_return;
    const auto& config = level().sysConfig;
    if (level().name != levelsList.front()) addSaveIcon();
    auto* animation = content_->add(getGafMovieClip("gaf_animation_level_loading"));
    const stage::Rect bounds = animation->ownBounds();
    // The pivot goes to the middle of the lower edge, so animationFoot is where the animation
    // stands, whatever its size.
    animation->setPivot(bounds.centre().x, bounds.bottom());
    animation->setPosition(animationFoot);
    animation->play();
    if (config["sys"].value("isPreloaderLevels", false)) addLevelDots();
    // Not awaited: the story goes on with the main segment while the picture appears.
    startTween(blackOver_, fadeTime, {.alpha = 0, .style = ease::inOut});
    if (config["levels"][level().name].value("assetsMode", "local") == "local") signals.dispatchSignal("music_loaded");

    co_await stage::seconds(pauseBeforeMain);
    co_await loadSegmentMain->loaded();
    if (!complete()) co_return;
    co_await stage::seconds(pauseAfterMain);
    co_await tweened(blackOver_, fadeTime, {.alpha = 1, .style = ease::out});
    animation->stop();
    // Done before the signal, so that its listeners find the loading screen already gone.
    layer_->removeFromParent();
    signals.dispatchSignal("loading_complete");
}

/// A level can do without a sound, but not without anything that's seen.
bool Preloader::complete() {
    // The list of failures isn't split by segment, so both segments are searched for each path.
    const auto& failed = level().assetsManager.failed();
    const auto silent = [this](const std::string& path) {
        const auto isIt = [&](const AssetDescriptor& file) {
            return file.path == path && file.type.starts_with("Sound");
        };
        const auto isIn = [&](const AssetGroup& group) {
            return std::any_of(group.assets.begin(), group.assets.end(), isIt);
        };
        // A file may stand in a segment directly or inside one of its groups. A path found in
        // neither place isn't known to be a sound and so counts as missing.
        for (const LoadSegment* segment : {loadSegmentPreload, loadSegmentMain})
            for (const AssetDescriptor& file : segment->files)
                if (isIt(file) || std::any_of(file.groups.begin(), file.groups.end(), isIn)) return true;
        return false;
    };
    const auto missing = std::find_if_not(failed.begin(), failed.end(), silent);
    if (missing == failed.end()) return true;
    // Reports the first such file only; the rest stay in the list.
    signals.dispatchSignal("loading_failed", *missing);
    return false;
}

/// Tells the player that the game is saved.
void Preloader::addSaveIcon() {
    auto* icon = content_->add(getImage("save_icon", atlas));
    icon->centrePivot();
    icon->setScale(saveIconScale);
    // The pivot is the icon's middle, so half its size is taken off as well as the margin.
    icon->setPosition(stage::designWidth - icon->width() / 2 - saveIconMargin,
                      stage::designHeight - icon->height() / 2 - saveIconMargin);
    // Started after the icon is placed, because blink() takes the x it finds as the place of rest.
    // It runs beside the loading and isn't awaited.
    level().owner.play(blink(icon));
}

stage::Story Preloader::blink(stage::Image* icon) {
    const double step = 0.8, restX = icon->x;
    icon->x = restX + 40;
    icon->alpha = 0;
    icon->setScale(2);
    // Flies in from 40 pixels to the right while it shrinks from scale 2 to 0.5. With the four
    // changes of alpha and the way out that makes six steps of 0.8 seconds, 4.8 in all.
    co_await tweened(icon, step, {.x = restX, .scaleX = 0.5, .scaleY = 0.5, .alpha = 1, .style = ease::out});
    for (const double alpha : {0.6, 1.0, 0.6, 1.0})
        co_await tweened(icon, step, {.alpha = alpha, .style = ease::inOut});
    co_await tweened(icon, step, {.x = restX + 10, .alpha = 0, .style = ease::out});
}

/// One for each level, the running one's in white.
void Preloader::addLevelDots() {
    // Centres the row: five dots span 4 * 35 = 140 pixels, so the first is 70 left of the middle
    // and the last 70 right of it.
    double x = stage::designWidth / 2 - dotDistance * (levelsList.size() - 1) / 2;
    for (const std::string_view name : levelsList) {
        const bool running = name == level().name;
        auto* dot = content_->add(getImage(running ? "preloader_dot_white" : "preloader_dot_grey", atlas));
        dot->centrePivot();
        dot->setScale(dotScale);
        dot->setPosition(x, dotsY);
        x += dotDistance;
    }
}
