/*
 * Shows a teapot above the open bundle, where the player drops in herbs and then asks for water or
 * fire. A tapped herb moves from the bundle's count to inPot_ at once, while its fall is played
 * later, one herb after another. A button stores its wish and closes the table when the last herb
 * is down. Herbs and water stay in the pot until emptyPot, so the table can be opened again with
 * them.
 */
#include "game/level9_1/objects/teatable.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/level9_1/objects/herbbundle.h"

#include <utility>

using stage::Point;
using stage::Story;

static constexpr Point shownAt{940, 440};
static constexpr double aroundWidth = 620, aroundHeight = 800;
static constexpr Point potPlace{0, -150}, bundlePlace{0, 150};
static constexpr Point potBack{0, -75}, insidePlace{-3, -68}, fallPlace{-270, -290};
static constexpr Point iconMiddle{275, 200}, waterPlace{-360, 330}, firePlace{390, 330};
static constexpr double buttonSize = 250, buttonShift = 20, buttonTime = 0.4;

static constexpr std::size_t mostInPot = 3;
static constexpr double floatingFromMiddle[mostInPot] = {-58, 44, -8};
// Frames of what is seen in the pot. A herb floats from one to the other.
static constexpr int dry = 1, water = 2;
// One row for each herb, in the order of the enum, as floats uses the herb for the index.
static constexpr ClipPart floatsDry[] = {{55, 60}, {61, 66}, {67, 72}, {73, 78}, {79, 84}};
static constexpr ClipPart floatsInWater[] = {{3, 12}, {13, 22}, {23, 32}, {33, 43}, {44, 54}};

TeaTable::TeaTable(Herbs& herbs) : CloseUp({.place = shownAt, .from = {.scale = 0.85}}), herbs_(herbs) {
    name = "tea_table";
    auto* ground = add(make<stage::Quad>(aroundWidth, aroundHeight));  // taps there aren't beside the table
    ground->centrePivot();
    ground->alpha = 0;

    pot_ = add(make<stage::Container>());
    pot_->setPosition(potPlace);
    pot_->touchable = false;
    put(pot_, getImage("teapot/back", "texture_atlas"), potBack);
    const auto addInside = [this](double fromMiddle) {
        auto* inside = pot_->add(getGafMovieClip("gaf_teapot_inside"));
        inside->setPivot(iconMiddle.x, iconMiddle.y);
        inside->setPosition(insidePlace.x + fromMiddle, insidePlace.y);
        return inside;
    };
    inside_ = addInside(0);
    for (const double fromMiddle : floatingFromMiddle) {
        floating_.push_back(addInside(fromMiddle));
        floating_.back()->name = "herb_in_pot_" + std::to_string(floating_.size());
    }
    // Goes through the enum's order, so herbsFall can find a clip by the herb's number.
    for (const Herb herb : allHerbs) {
        auto* fall = pot_->add(getGafMovieClip("gaf_herb_falls_" + nameOf(herb)));
        fall->setPosition(fallPlace);
        fall->visible = false;
        falls_.push_back(fall);
    }
    // Added after the herbs, so that they drop behind the pot's front wall.
    put(pot_, getImage("teapot/front", "texture_atlas"));
    add(make<HerbBundle>(herbs, [this](Herb herb) { addHerb(herb); }))->setPosition(bundlePlace);

    addButton("icon_water", waterPlace, -buttonShift, Wish::water);
    addButton("icon_stove", firePlace, buttonShift, Wish::fire);
    signals.addStateListener("state", "to_show", [this] { come(); });
    signals.addStateListener("state", "show", [this] {
        // Fire can be chosen each time, water only while the pot has none.
        for (Button& button : buttons_)
            if (button.wish == Wish::fire || !hasWater) level().owner.play(comes(button));
    });
    signals.addStateListener("state", "hide", [this] {
        for (const Button& button : buttons_) button.icon->visible = button.area->touchable = false;
    });
}

void TeaTable::addButton(const char* clip, Point at, double shift, Wish wish) {
    auto* icon = add(getGafMovieClip(std::string("gaf_") + clip));
    icon->setPivot(iconMiddle.x, iconMiddle.y);
    icon->visible = icon->touchable = false;
    icon->play();
    auto* area = addTouchArea(this, buttonSize, buttonSize, {.down = [this, wish] { level().owner.play(close(wish)); }})
                     ->target();
    area->name = clip;
    area->setPosition(at);
    // Can't be tapped until comes has brought the icon in.
    area->touchable = false;
    // A running comes holds a reference into this vector, so no button may be added after the
    // constructor.
    buttons_.push_back({icon, area, at, shift, wish});
}

void TeaTable::come() {
    wish_ = Wish::none;
    inside_->stopAt(hasWater ? water : dry);
    // Herbs from an earlier visit are shown already settled: an orange one rests on frame 66 when
    // dry and on 22 in water. Places without a herb get frame 1.
    for (std::size_t i = 0; i < mostInPot; ++i) floating_[i]->stopAt(i < inPot_.size() ? floats(inPot_[i]).to : dry);
}

Story TeaTable::comes(Button& button) {
    button.icon->setPosition(button.at.x + button.shift, button.at.y);
    button.icon->alpha = 0;
    button.icon->visible = true;
    co_await tweened(button.icon, buttonTime, {.x = button.at.x, .alpha = 1, .style = ease::out});
    // The player may have left during the slide; then the area has to stay off, as the "hide"
    // listener set it.
    button.area->touchable = is("show");
}

/// With all that the player has taken for the pot.
Story TeaTable::close(Wish wish) {
    // The first wish counts. It's stored before the wait, so a second button or another herb is
    // refused while the last ones fall.
    if (!is("show") || wish_ != Wish::none) co_return;
    wish_ = wish;
    co_await stage::until([this] { return !herbTaps_.moves(); });
    setShown(false);
}

void TeaTable::addHerb(Herb herb) {
    // Checked against what has been tapped, not what has landed, so quick taps can't bring a
    // fourth herb or take a count below zero.
    if (!is("show") || wish_ != Wish::none || inPot_.size() == mostInPot || herbs_[herb] == 0) return;
    --herbs_[herb];
    inPot_.push_back(herb);
    // The herb is in the list before the tap is added, because herbsFall reads it from there. A
    // new coroutine starts only if none is at work.
    if (herbTaps_.add()) level().owner.play(herbsFall());
}

Story TeaTable::herbsFall() {
    while (int herbs = herbTaps_.take())
        for (; herbs > 0; --herbs) {
            // The number of landed herbs is also the index of the next: with one down, inPot_[1]
            // falls and floating_[1] shows it.
            const Herb herb = inPot_[fallen_];
            playSceneSound("teapot_table_use_flowers");
            co_await ::shown(falls_.at(static_cast<std::size_t>(herb)));
            const auto [from, to] = floats(herb);
            // Not awaited, so the next herb can fall while this one still settles.
            level().owner.play(played(floating_[fallen_++], from, to));
        }
}

ClipPart TeaTable::floats(Herb herb) const {
    return (hasWater ? floatsInWater : floatsDry)[static_cast<std::size_t>(herb)];
}

// Not to be called while herbs fall, since herbsFall still reads the list. The pictures change
// when come runs at the next opening.
void TeaTable::emptyPot() {
    hasWater = false;
    inPot_.clear();
    fallen_ = 0;
}
