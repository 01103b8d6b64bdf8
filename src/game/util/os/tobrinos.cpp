/*
 * Runs the computer as a whole: it looks up its pictures and clips by key, starts and restarts
 * with a chain of animations, and decides which pane has the focus. Assets must be registered
 * before init(), which builds the mark, the desktop and the reboot clip from them, and init() must
 * come before on(), restart() or the opening of a window. Windows report their opening and closing
 * here, and open_ keeps their order.
 */
#include "game/util/os/tobrinos.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/util/os/osdesktop.h"
#include "game/util/os/oswindow.h"

using stage::Story;

static constexpr double markSmall = 0.2, markLarge = 1.3, markStays = 3;
static constexpr stage::Point screenMiddle{1, -20};
static constexpr int rebootEnd = 159;
static constexpr stage::Point logoPivot{276, 200};

TobrinOS::TobrinOS(stage::Container* layer, OSConfig itsConfig)
    : config(std::move(itsConfig)), layerWindows_(make<stage::Container>()) {
    layer->add(this);
    setPosition(config.at);
    touchable = false;
}

void TobrinOS::addAssetImage(const std::string& key, const std::string& name, const std::string& atlas) {
    assets_[key] = {name, atlas};
}

void TobrinOS::addAssetGafMovieClip(const std::string& key, const std::string& name) {
    assets_[key] = {name, ""};
}

TobrinOS::Asset TobrinOS::asset(const std::string& key) const {
    const auto found = assets_.find(key);
    // An unregistered key serves as the asset's own name, with an empty atlas.
    return found == assets_.end() ? Asset{key, ""} : found->second;
}

stage::Image* TobrinOS::getAssetImage(const std::string& key) const {
    const Asset image = asset(key);
    return getImage(image.name, image.atlas);
}

stage::Clip* TobrinOS::getAssetGafMovieClip(const std::string& key) const {
    return getGafMovieClip(asset(key).name);
}

// The order of adding is the order of the layers: mark, desktop, windows, and the reboot clip on
// top. That clip stays there with alpha 0, so it must not take touches.
void TobrinOS::init() {
    osMark = add(make<OSMark>(*this));
    osMark->alpha = 0;
    osMark->setScale(markSmall);
    desktop = add(make<OSDesktop>(*this));
    add(layerWindows_);
    mcReboot_ = add(getAssetGafMovieClip("mc_reboot"));
    mcReboot_->centrePivot();
    mcReboot_->setPosition(screenMiddle);
    mcReboot_->alpha = 0;
    mcReboot_->touchable = false;
}

void TobrinOS::on() {
    level().owner.play(starting());
}

Story TobrinOS::starting() {
    co_await tweened(osMark, 0.5, {.scaleX = markLarge, .scaleY = markLarge, .alpha = 1, .style = ease::outBack});
    co_await stage::seconds(markStays);
    co_await tweened(osMark, 0.4, {.scaleX = 1, .scaleY = 1, .style = ease::inOutBack});
    desktop->on();
    // Touches are let in only now, after 0.5 + 3 + 0.4 = 3.9 seconds of animation.
    touchable = true;
}

void TobrinOS::restart() {
    // Shut out before the story begins; starting(), at the end of restarting(), lets touches in
    // again.
    touchable = false;
    level().owner.play(restarting());
}

Story TobrinOS::restarting() {
    startTween(osMark, 0.4, {.scaleX = markSmall, .scaleY = markSmall, .alpha = 0, .style = ease::outBack});
    co_await desktop->off();
    startTween(mcReboot_, 0.5, {.alpha = 1});
    co_await played(mcReboot_, 1, rebootEnd);
    startTween(mcReboot_, 0.2, {.alpha = 0});
    co_await starting();
}

void TobrinOS::showError() {
    // Made at the first error and used again for later ones.
    if (!error_) error_ = make<OSWindowSimpleError>(*this);
    error_->setShown(true);
    osMark->showEmotion("see_irritated");
}

void TobrinOS::opened(OSBasicWindow& window) {
    // Adding the window puts it in front in the layer, and its place at the end of open_ has to
    // agree with that.
    open_.push_back(layerWindows_->add(&window));
    refocus();
}

void TobrinOS::closed(OSBasicWindow& window) {
    // The window needn't be the front one; the order of the others stays.
    std::erase(open_, &window);
    refocus();
}

void TobrinOS::refocus() {
    desktop->setFocus(open_.empty());
    // With A and B open, in this order, only B gets the focus; when B closes, A is the last one
    // and gets it back.
    for (auto* window : open_) window->pane_->setFocus(window == open_.back());
}

OSMark::OSMark(const TobrinOS& os) {
    touchable = false;
    auto* logo = add(os.getAssetGafMovieClip("os_center_logo"));
    logo->setPivot(logoPivot.x, logoPivot.y);
    logo->play();
    addEmotion("default", os.getAssetGafMovieClip("os_emotion_default"));
    addEmotion("see_irritated", os.getAssetGafMovieClip("os_emotion_irritated"));
    show("default");
}

void OSMark::addEmotion(const std::string& key, stage::Clip* clip) {
    emotions_[key] = add(clip);
    clip->centrePivot();
    clip->visible = false;
}

void OSMark::show(const std::string& key) {
    // The old face is stopped as well as hidden, so that it doesn't play on unseen.
    if (emotion_) {
        emotion_->visible = false;
        emotion_->stop();
    }
    // Throws for a key that addEmotion() hasn't been given.
    emotion_ = emotions_.at(key);
    emotion_->visible = true;
    emotion_->playFrom(1);
}

void OSMark::showEmotion(const std::string& key) {
    show(key);
    // The last frame brings the default face back, so an emotion lasts as long as its clip.
    level().setOnGafMcFrame(emotion_, emotion_->totalFrames(), [this] { show("default"); });
}
