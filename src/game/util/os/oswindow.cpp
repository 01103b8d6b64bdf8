/*
 * Builds the windows that open over a computer's desktop, their buttons, and the dark sheet that
 * covers a pane without the focus. A window is made detached. At "go_show" it reports to its
 * TobrinOS, which takes it into its layer, and at "hide" it reports that it has closed, so that
 * the focus can pass to another pane.
 */
#include "game/util/os/oswindow.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/util/os/tobrinos.h"
#include "stage/stage.h"

static constexpr double buttonScale = 0.8, fingerBonus = 1, grown = 1.25, buttonTime = 0.1;
static constexpr PopUpAway away{.shift = {}, .scale = 0.3, .style = ease::outBack};
static constexpr PopUpAway gone{.shift = {}, .scale = 0.3, .style = ease::inBack};

// Members are made in the order of their declaration, so content is added first and dim lies over
// it.
OSPane::OSPane(double width, double height, double shade)
    : content(add(make<stage::Container>())), dim(add(make<stage::Quad>(width, height, 0))), shade_(shade) {
    dim->centrePivot();
    dim->alpha = 0;
    dim->touchable = false;
}

void OSPane::setFocus(bool focus) {
    // Touches are let in or shut out at once; only the shade takes 0.1 seconds.
    touchable = focus;
    startTween(dim, 0.1, {.alpha = focus ? 0 : shade_});
}

OSBasicWindow::OSBasicWindow(TobrinOS& itsOs, double width, double height, stage::Point place,
                             const std::string& showSound)
    : PopUp(&itsOs, {.place = place, .from = away, .to = gone, .time = 0.4, .coming = "go_show", .going = "go_hide"}),
      os(itsOs),
      pane_(add(make<OSPane>(width, height, os.config.shade))) {
    // PopUp was given the TobrinOS itself as its layer, but a window belongs into layerWindows_,
    // where opened() puts it.
    removeFromParent();  // until it opens
    layerContent = pane_->content;
    signals.addStateListener("state", "go_show", [this, showSound] {
        os.opened(*this);
        playSound(showSound);
    });
    signals.addStateListener("state", "hide", [this] { os.closed(*this); });
}

stage::Image* OSBasicWindow::addButton(stage::Container* parent, const std::string& key, stage::Point at,
                                       std::function<void()> action) {
    const bool forFingers = stage::Stage::current().touchScreen;
    // With a mouse the button rests at 0.8 and grows to 0.8 * 1.25 = 1. On a touch screen both
    // sizes are 0.8 + 1 = 1.8, so it doesn't grow.
    const double scale = buttonScale + (forFingers ? fingerBonus : 0), over = forFingers ? scale : scale * grown;
    auto* button = parent->add(os.getAssetImage(key));
    button->centrePivot();
    button->setPosition(at);
    button->setScale(scale);
    button->name = key;
    const auto scaleTo = [button](double to, std::function<void()> then = nullptr) {
        startTween(button, buttonTime, {.scaleX = to, .scaleY = to}, std::move(then));
    };
    const auto press = [=] {
        // The action doesn't wait for this dip to the resting size and back.
        scaleTo(scale, [=] { scaleTo(over); });
        action();
    };
    TouchEvents events{.over = [=] { scaleTo(over); }, .out = [=] { scaleTo(scale); }};
    (level().areasActOnPress() ? events.down : events.click) = press;
    setTouchEvents(button, events)->setCursorMouseOver("hand");
    return button;
}

void OSBasicWindow::addCloseButton(const std::string& key, stage::Point at) {
    addButton(layerContent, key, at, [this] {
        playSound("os_click");
        setShown(false);
    });
}

OSWindowSimpleError::OSWindowSimpleError(TobrinOS& itsOs)
    : OSBasicWindow(itsOs, 273, 99, {0, -150}, itsOs.config.errorSound) {
    auto* message = layerContent->add(os.getAssetImage("window_simple_error_bg"));
    message->centrePivot();
    message->name = "os_error";
    setTouchEvents(message, {.down = [this] { setShown(false); }})->setCursorMouseOver("hand");
}
