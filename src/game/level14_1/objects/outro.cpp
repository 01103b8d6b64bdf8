/*
 * Shows the closing film with its music until the player touches the screen. watched is the whole
 * course: the film starts under the black cover, the cover goes, the prompt and the touch area
 * come on, and a touch brings the cover back. The click handler only sets left_, for which watched
 * waits.
 */
#include "game/level14_1/objects/outro.h"

#include "engine/util.h"
#include "game/core/gui/cutscene.h"
#include "game/core/level.h"
#include "stage/stage.h"

using stage::Story;

static constexpr double uncoverDelay = 0.5, coverTime = 1.5;
static constexpr double musicSwells = 1.5, musicFades = 1.4;
static constexpr double promptDelay = 5, promptComes = 0.6, promptGoes = 0.8;  // seconds
static constexpr stage::Point promptPlace{1880, 1040};
static constexpr double promptScale = 0.7;

Outro::Outro(stage::Container* layer)
    : picture_(add(make<stage::Container>())),
      prompt_(add(getGafMovieClip(stage::Stage::current().touchScreen ? "gaf_click" : "gaf_click_desktop"))),
      touchArea_(add(make<stage::Quad>(stage::designWidth, stage::designHeight))) {
    layer->add(this);
    picture_->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
    prompt_->centrePivot();
    prompt_->setPosition(promptPlace);
    prompt_->setScale(promptScale);
    prompt_->alpha = 0;
    prompt_->touchable = false;
    touchArea_->name = "outro";
    // It's not seen, yet it takes the touch once touchable is set.
    touchArea_->alpha = 0;
    touchArea_->touchable = false;
    Util::setOnClick(*touchArea_, [this] { left_ = true; });
}

Story Outro::watched() {
    auto* cover = level().screenBlackOver;
    // The film and the prompt's endless story belong to this local owner, so they last only as
    // long as watched.
    stage::Owner showing(level().owner);
    showing.play(filmPlayed(picture_, "outro.mp4", true));
    auto* music = SingleSound::create(*level().soundManager,
                                      {.key = "outro_music", .group = GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC});
    hearCutscene(0);
    swell(music, musicSwells);
    co_await stage::seconds(uncoverDelay);
    startTween(cover, coverTime, {.alpha = 0, .style = ease::out});
    // These 4.5 seconds follow the first 0.5, so the prompt comes 5 seconds in; until then the
    // touch area is off.
    co_await stage::seconds(promptDelay - uncoverDelay);

    showing.play(remind());
    touchArea_->touchable = true;
    co_await stage::until([this] { return left_; });
    touchArea_->touchable = false;
    startTween(prompt_, promptGoes, {.alpha = 0, .style = ease::out});
    silence(music, musicFades);
    // This is the longest of the three fades, so the prompt and the music are gone when watched
    // ends.
    co_await tweened(cover, coverTime, {.alpha = 1, .style = ease::out});
}

/// That a touch leads on.
Story Outro::remind() {
    startTween(prompt_, promptComes, {.alpha = 1, .style = ease::out});
    while (true) {
        co_await stage::seconds(promptDelay);
        co_await played(prompt_);
        prompt_->stopAt(1);
    }
}
