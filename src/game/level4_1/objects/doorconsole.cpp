/*
 * Runs the console at the gate: used() shows it, slides in a newly inserted card and scans at each
 * tap on the button until there is an answer or the player taps beside it. A scan succeeds once a
 * card is in; without one it is refused, and the second refusal asks for the alarm. The caller
 * finds the outcome in answer, which stays none if the player turned away. Lamps and the sign for
 * a wrong scan play beside the scan, so the button's clip alone sets its pace.
 */
#include "game/level4_1/objects/doorconsole.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"

using stage::Point;
using stage::Story;

static constexpr Point shownAt{1500, 400}, atGate{1700, 700}, middle{275, 200};
static constexpr double awayScale = 0.4;
static constexpr double faceY = 5, buttonY = 138, buttonWidth = 230, buttonHeight = 70;
// The result shows at frame 32 of the button's clip, and the scan is over at frame 60.
static constexpr int scanned = 32, scanEnd = 60;                               // frames of the button
// The progress plays 1 to 17 at the first refusal, then repeats 35 to 64, and plays 18 to 34 at
// the second.
static constexpr int firstRefusal = 17, secondRefusal = 34, secondWaits = 64;  // frames of the progress
static constexpr int refusalsToAlarm = 2;
static constexpr double progressStays = 1;
static constexpr double wrongScale = 0.4, wrongTime = 0.4, wrongStays = 1.2;
static constexpr Point cardFrom{79, 308}, cardTo{79, 248};
static constexpr double cardTime = 0.8, cardIconDelay = 0.4;

stage::Clip* DoorConsole::addClip(const std::string& key, Point pivot, Point at) {
    auto* clip = add(getGafMovieClip("gaf_door_console_" + key));
    clip->setPivot(pivot.x, pivot.y);
    clip->setPosition(at);
    // Clips stand still, play once and let taps through unless the caller changes that, as the
    // glow does for its loop.
    clip->loop = clip->touchable = false;
    return clip;
}

DoorConsole::DoorConsole(stage::Container* layer, Area* beside)
    : PopUp(layer, {.place = shownAt,
                    .from = {.shift = atGate - shownAt, .scale = awayScale, .style = ease::out},
                    .to = PopUpAway{.shift = atGate - shownAt, .scale = awayScale, .style = ease::in},
                    .showSound = "door_console_open",
                    .hideSound = "door_console_close"}),
      beside_(beside) {
    // Added before the panel's background, so the card slides up from behind it.
    cardPicture_ = put(this, getImage("inventory/card", "texture_atlas"), cardFrom);
    put(this, getImage("door_console/panel_bg", "texture_atlas"))->touchable = true;
    auto* glow = addClip("angry_mark_bg", middle);
    glow->loop = true;
    glow->play();
    face_ = addClip("angry_mark_face", middle, {0, faceY});
    buttonClip_ = addClip("but_card", middle, {0, buttonY});
    button_ = Area::createRectArea(this, buttonWidth, buttonHeight, 0, buttonY, "hand", nullptr, false);
    button_->name = "scan";
    button_->setEnable(false);
    progress_ = addClip("icon_progress", {}, {-184, -308});
    cardIcon_ = addClip("icon_card", {}, {-394, -308});
    saveIcon_ = addClip("icon_save_data", {}, {-356, -308});
    wrong_ = put(this, getImage("door_console/wrong_scan", "texture_atlas"));
    cardPicture_->alpha = wrong_->alpha = 0;
}

Story DoorConsole::used() {
    // Cleared first, or the answer of the last visit would end the loop before any tap.
    answer = Answer::none;
    co_await show();
    if (card_ == Card::inserted) co_await slideCardIn();
    while (answer == Answer::none) {
        int left = 0;
        // Sets left to the place of the tapped area in the list: 0 for the button, 1 for the area
        // beside.
        co_await first(left, button_->tapped(), beside_->tapped());
        if (left) break;
        co_await scan();
    }
    setShown(false);
}

Story DoorConsole::slideCardIn() {
    // From inserted to shown, so the card slides in only once, though scan() accepts it in both
    // states.
    card_ = Card::shown;
    startTween(cardPicture_, cardTime, {.y = cardTo.y, .alpha = 1, .style = ease::out});
    co_await stage::seconds(cardIconDelay);
    co_await played(cardIcon_);
}

Story DoorConsole::scan() {
    const bool accepted = card_ != Card::none;
    signals.dispatchSignal("scan", accepted);
    playSceneSound("door_console_scaning");
    buttonClip_->playFrom(1);
    co_await frame(buttonClip_, scanned);
    if (accepted) {
        saveIcon_->playFrom(1);
    } else {
        // Both run on the level's owner and not as part of this story, so they can last longer
        // than the scan.
        level().owner.play(showWrong());
        level().owner.play(countRefusal());
    }
    co_await frame(buttonClip_, scanEnd);
    buttonClip_->stopAt(1);
    if (accepted) {
        answer = Answer::open;
        co_return;
    }
    face_->playFrom(1);
    // countRefusal() has raised the number since frame 32. The first refusal gives 1 and the
    // player may try again; the second gives 2, clears the count and answers with the alarm.
    if (refusals_ < refusalsToAlarm) co_return;
    refusals_ = 0;
    answer = Answer::alarm;
    // The timer counts in milliseconds, so both lamps stay lit for one second before the progress
    // returns to its first frame.
    level().setTimer([this] { progress_->stopAt(1); }, 1000 * progressStays);
}

/// After the first one the second lamp blinks: the siren is near.
Story DoorConsole::countRefusal() {
    // Counts before its first wait, because scan() reads the number while the lamps are still
    // playing.
    if (++refusals_ == refusalsToAlarm) co_return co_await played(progress_, firstRefusal + 1, secondRefusal);
    co_await played(progress_, 1, firstRefusal);
    co_await repeated(progress_, secondRefusal + 1, secondWaits);
}

Story DoorConsole::showWrong() {
    // The sign shrinks to this scale when it goes, but the first time it still has full size. It
    // is seen for about 2 seconds: 0.4 growing, 1.2 standing, 0.4 shrinking.
    wrong_->setScale(wrongScale);
    co_await tweened(wrong_, wrongTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    co_await stage::seconds(wrongStays);
    co_await tweened(wrong_, wrongTime,
                     {.scaleX = wrongScale, .scaleY = wrongScale, .alpha = 0, .style = ease::inBack});
}
