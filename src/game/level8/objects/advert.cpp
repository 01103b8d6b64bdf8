/*
 * Builds the advert hidden, then leaves the rest to shown(), a story that opens it, waits for the
 * tap on the close area and hides it again. Each run starts the clip at frame 1, so it can be
 * shown repeatedly.
 */
#include "game/level8/objects/advert.h"

#include "game/core/actors/area.h"
#include "game/core/level.h"

static constexpr stage::Point pivot{351, 208}, closeAt{0, 114};
static constexpr double screenWidth = 604, screenHeight = 384, closeWidth = 170, closeHeight = 50;
static constexpr int open = 196;  // frame

Advert::Advert(stage::Container* layer, stage::Point at) {
    layer->add(this);
    setPosition(at);
    visible = false;
    auto* blocker = add(make<stage::Quad>(screenWidth, screenHeight, 0));
    blocker->centrePivot();
    blocker->alpha = 0;
    clip_ = add(getGafMovieClip("gaf_os_ads"));
    clip_->setPivot(pivot.x, pivot.y);
    // The clip lies above the blocker and lets touches through to it.
    clip_->touchable = false;
    close_ = Area::createRectArea(this, closeWidth, closeHeight, closeAt.x, closeAt.y, "hand", nullptr, false);
    close_->name = "advert_close";
    close_->setEnable(false);
}

stage::Story Advert::shown() {
    visible = true;
    playSceneSound("ads_show");
    co_await played(clip_, 1, open);
    co_await close_->tapped();
    playSound("os_click_green");
    playSceneSound("ads_hide");
    // Closing is the rest of the same clip, from frame 196 on.
    co_await played(clip_, open);
    visible = false;
}
