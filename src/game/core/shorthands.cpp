/*
 * Short free functions through which level code reaches the running level's assets, tweens, sounds
 * and inventory, and the waits and stories that play clips. Nearly all go through level(), so they
 * need a running level. The clip stories share one rule: each start of a clip raises its turns(),
 * and a story that finds another number than its own knows that something else has taken the clip
 * and leaves it alone. They build on each other, with played() as the base.
 */
#include "engine/assets.h"
#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/gui/inventory.h"
#include "game/core/level.h"
#include "stage/filter.h"
#include "stage/log.h"

#include <algorithm>
#include <cmath>

// Of a panel that refuses.
static constexpr std::uint32_t refusalColour = 0xFF3020;
static constexpr double refusalStrength = 0.45;
// Offsets from the resting place, not from the one before. The last is 0, so the panel ends where
// it began, after 5 * 0.07 = 0.35 seconds.
static constexpr double refusalShifts[] = {12, -12, 9, -9, 0}, refusalTime = 0.07;

static constexpr int graceOfFrame = 30 * GlobalParametrs::FPS;  // for one of a clip that something else has taken

stage::Owner& levelOwner() {
    return level().owner;
}

void everyFrame(std::function<void()> f) {
    level().addForUpdate(std::move(f));
}

stage::Clip* getGafMovieClip(const std::string& key) {
    return level().assetsManager.getGafMovieClip(key);
}

stage::Image* getImage(const std::string& key, const std::string& atlasKey) {
    return level().assetsManager.getImage(key, atlasKey);
}

stage::TweenRef startTween(stage::DisplayObject* object, double seconds, const stage::TweenParams& params,
                           std::function<void()> then) {
    return level().owner.tween(*object, seconds, params, std::move(then));
}

/// Red, green or blue, which lies `shift` bits up.
template <int shift>
static stage::Property colorPart(stage::Image& image) {
    // The setter clears the part's eight bits and puts the new value there: with shift 8, setting
    // 0x40 turns 0x102030 into 0x104030. Values must stay within 0 to 255, or they spill into the
    // other parts.
    return {&image, [](const void* i) -> double { return static_cast<const stage::Image*>(i)->color >> shift & 0xFF; },
            [](void* i, double value) {
                std::uint32_t& color = static_cast<stage::Image*>(i)->color;
                color = (color & ~(0xFFU << shift)) | static_cast<std::uint32_t>(std::lround(value)) << shift;
            }};
}

// The parts run separately because a colour taken as one number would pass through foreign hues:
// halfway from 0xFF0000 to 0x0000FF it would be about 0x7F807F, with green in it, instead of
// 0x800080.
stage::TweenRef tweenColor(stage::Image* image, double seconds, std::uint32_t color, stage::Ease style) {
    return level()
        .owner.tween(seconds)
        .to(colorPart<16>(*image), color >> 16 & 0xFF)
        .to(colorPart<8>(*image), color >> 8 & 0xFF)
        .to(colorPart<0>(*image), color & 0xFF)
        .style(style);
}

PlayedSound playSound(const std::string& key, double delay) {
    return *SingleSound::create(*level().soundManager, {.key = key, .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS},
                                SoundPlayData{.delay = delay, .destroyAfter = true});
}

// Creates the sound without starting it; that is left to the caller, as in playSceneSound.
SingleSound* sceneSound(const std::string& sceneKey) {
    return level().soundsWith(sceneKey).createSound({.sceneKey = sceneKey});
}

PlayedSound playSceneSound(const std::string& sceneKey) {
    auto* sound = sceneSound(sceneKey);
    sound->play({.destroyAfter = true});
    return *sound;
}

RelativeSound* playSceneSoundAt(const std::string& sceneKey, stage::Point at) {
    auto* sound = level().soundsWith(sceneKey).createRelativeSound(
        {.sceneKey = sceneKey, .play = SoundPlayData{.destroyAfter = true}});
    sound->x = at.x;
    sound->y = at.y;
    return sound;
}

// The tween works on the sound itself until the fade is over, so the sound must last that long.
void silence(SingleSound* sound, double seconds) {
    level().owner.tween(seconds).to(sound->volume, 0).style(ease::out).then([sound] { sound->stop(); });
}

void silence(PlayedSound sound, double seconds) {
    // The handle gives null once the sound is gone, and then there's nothing to fade. The end of
    // the fade stops it through a copy of the handle.
    if (auto* heard = sound.get())
        level().owner.tween(seconds).to(heard->volume, 0).style(ease::out).then([sound] { sound.stop(); });
}

void swell(SingleSound* sound, double seconds, double volume) {
    // Silent before it starts, so that it isn't heard at its old volume for a moment.
    sound->volume = 0;
    sound->play({.loops = -1});
    level().owner.tween(seconds).to(sound->volume, volume).style(ease::out);
}

SoundWhile::~SoundWhile() {
    // silence() needs the level's owner for its tween, so nothing is faded once the level is gone.
    if (GlobalParametrs::level) silence(sound_);
}

void give(const std::string& item) {
    ClassicItem::create(item);
}

bool has(const std::string& item) {
    return level().inventory->getItem(item) != nullptr;
}

void takeAway(const std::string& item) {
    level().inventory->removeItem(item);
}

void addDistortionTo(stage::DisplayObject* object, double strengthX, double strengthY, double speed) {
    if (sysSetting("distortionEnable", true))
        Util::addDistortionTo(level().owner, *object, strengthX, strengthY, speed);
}

stage::Wait pause(double least, double most) {
    // The length is drawn when the wait is made, so a wait that is kept has a fixed length.
    return stage::seconds(Util::randomRangeNumber(least, most));
}

stage::Wait frame(stage::Clip* clip, int frame) {
    // Shared by the frame's callback, the watch below and the wait's cancelling, so that the watch
    // ends as soon as one of the others is done.
    const auto over = std::make_shared<bool>(false);
    const auto begin = [=](stage::Owner& owner, stage::Resume resume) {
        level().setOnGafMcFrame(clip, frame, [=] {
            *over = true;
            resume();
        });
        const int length = clip->totalFrames() * GlobalParametrs::FPS / clip->rate;
        // A watch against a story that hangs. It counts down only after the clip has been started
        // anew by something else; until then it waits without limit. A clip of 90 frames at rate
        // 30 gives 3 * FPS ticks, with the grace 33 * FPS. Then the miss is reported and the story
        // goes on. If the clip itself is gone, the watch ends without resuming.
        owner.everyTickUntil([=, turn = clip->turns(), alive = clip->alive(), left = length + graceOfFrame]() mutable {
            if (*over || !*alive) return true;
            if (clip->turns() == turn || --left > 0) return false;
            stage::report("story",
                          "frame " + std::to_string(frame) + " of \"" + clip->timeline()->id + "\" never came");
            resume();
            return true;
        });
    };
    return stage::Wait(begin, [=] { *over = true; });
}

/// Where a part of the clip ends; 0 means its end.
static int lastFrame(const stage::Clip* clip, int to) {
    return to ? clip->within(to) : clip->totalFrames();
}

stage::Wait played(stage::Clip* clip, int from, int to) {
    const int last = lastFrame(clip, to);
    return stage::Wait([=](stage::Owner& owner, stage::Resume resume) {
        // An end before the start means playing backwards, as from 20 to 5.
        clip->backwards = last < from;
        clip->playFrom(from);
        // The turn is read after playFrom, so it's the number of this very start. The wait ends at
        // the last frame, but also when the clip is stopped, started anew or gone, so the caller
        // has to check which it was.
        owner.everyTickUntil([=, alive = clip->alive(), turn = clip->turns()] {
            const bool here = *alive && clip->turns() == turn && clip->playing();
            if (here && clip->currentFrame() != last) return false;
            // Only while the clip is still this wait's own; otherwise this would stop what
            // something else has begun.
            if (here) clip->stop();
            if (here) clip->backwards = false;
            resume();
            return true;
        });
    });
}

stage::Story shown(stage::Clip* clip, int from) {
    clip->visible = true;
    // One more than now, because the playFrom inside played() raises the count. If it's higher
    // afterwards, somebody has shown the clip again and it must stay visible.
    const int turn = clip->turns() + 1;
    co_await played(clip, from);
    if (clip->turns() == turn) clip->visible = false;
}

stage::Story thought(stage::Clip* bubble, std::string sceneSound) {
    // A visible bubble is still being shown, so a second call neither restarts it nor repeats the
    // sound.
    if (bubble->visible) co_return;
    if (!sceneSound.empty()) playSceneSound(sceneSound);
    co_await shown(bubble);
}

stage::Story refuse(stage::DisplayObject* panel, std::string sceneSound) {
    // The filter also marks a refusal under way, so impatient clicks don't stack up. A panel with
    // a filter of its own isn't shaken either.
    if (panel->filter) co_return;
    playSceneSound(sceneSound);
    const auto red = std::make_shared<stage::ColorFilter>();
    red->tint(refusalColour, refusalStrength);
    panel->filter = red;
    // Read once, before the shaking, so the shifts don't add up. Moving the pivot leaves the
    // panel's x and y untouched.
    const double middle = panel->pivotX;
    for (const double shift : refusalShifts)
        co_await stage::Wait([=](stage::Owner& owner, const stage::Resume& resume) {
            owner.tween(refusalTime).to(panel->pivotX, middle + shift).style(ease::inOut).then(resume);
        });
    // Opens the way for the next refusal.
    panel->filter = nullptr;
}

stage::Story repeated(stage::Clip* clip, int from, int to) {
    int turn;
    do {
        turn = clip->turns() + 1;
        // Goes round until something else starts the clip or stops it short of the last frame; it
        // has no end of its own.
        co_await played(clip, from, to);
    } while (clip->turns() == turn && clip->currentFrame() == to);
}

stage::Story repeatedAfter(stage::Clip* clip, ClipPart once, ClipPart again) {
    const int turn = clip->turns() + 1;
    co_await played(clip, once.from, once.to);
    // The second part follows only if the first ran through undisturbed. lastFrame() turns an end
    // of 0 into the real frame before the comparison.
    if (clip->turns() == turn && clip->currentFrame() == lastFrame(clip, once.to))
        co_await repeated(clip, again.from, again.to);
}
