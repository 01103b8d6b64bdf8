/*
 * Runs mushrooms that grow, stand and sink until seven have been hit by magic. Each has a live()
 * story, which takes a place from places_ and gives it back after sinking. aimed() reserves a
 * standing mushroom by setting its ball, and live() then keeps it up until hit() sets magic and
 * sends it on to its turned loop. hit() also brings the newcomers.
 */
#include "game/level11/objects/mushrooms.h"

#include "engine/util.h"
#include "game/level11/scene.h"

#include <algorithm>
#include <limits>

using stage::Point;
using stage::Story;

static constexpr int grown = 13, sunk = 24, turns = 25;  // frames that all kinds share
static constexpr struct {
    double pivotX;
    int magicFrom, magicTo;
} kinds[] = {{283, 92, 202}, {278, 88, 208}, {272, 90, 218}};
static constexpr double pivotY = 206;

// The first mushroom and these make 1 + 2 + 3 + 1 = 7, as many as the hits in the list. The two
// must match, or the last hits would find no mushroom.
static constexpr std::size_t newcomers[] = {2, 3, 0, 1, 0, 0, 0};  // after each hit
static constexpr std::size_t all = std::size(newcomers);
static constexpr double apart = 60, reach = 60;
static constexpr double behind = 2;  // what stands behind hides nothing and may be twice as near

Mushrooms::Mushrooms()
    : layer_(level().layer("level_content_bg")->add(make<stage::Container>())),
      places_(std::begin(scene::mushrooms), std::end(scene::mushrooms)) {
    add();
}

void Mushrooms::add() {
    const int kind = Util::randomRangeInt(0, static_cast<int>(std::size(kinds)) - 1);
    auto* clip = layer_->add(getGafMovieClip("gaf_question4_mushroom" + std::to_string(kind + 1)));
    clip->setPivot(kinds[kind].pivotX, pivotY);
    clip->visible = false;
    clip->name = "mushroom" + std::to_string(mushrooms_.size() + 1);
    // The story keeps a reference to its mushroom, so mushrooms_ mustn't move its elements when it
    // grows.
    level().owner.play(live(mushrooms_.emplace_back(Mushroom{clip, kind})));
}

Story Mushrooms::live(Mushroom& mushroom) {
    auto* clip = mushroom.clip;
    while (!mushroom.magic) {
        co_await pause(1, 2);
        // Chosen while seen is still false, so the mushroom's own old place doesn't count as a
        // neighbour.
        mushroom.at = takePlace();
        mushroom.seen = clip->visible = true;
        clip->setPosition(mushroom.at);
        clip->scaleX = Util::randomRangeInt(1, 3) <= 2 ? 1 : -1;
        // Needs the new position, so it comes after setPosition().
        layer_->sort([](const auto& a, const auto& b) { return a.y < b.y; });
        playSceneSoundAt("question4_mushroom_grow_up", mushroom.at);
        co_await played(clip, 1, grown);

        mushroom.standing = true;
        co_await first(stage::until([&mushroom] { return mushroom.magic; }), pause(3, 5));
        // A ball on its way keeps the mushroom up past its time, or it would land on nothing.
        co_await stage::until([&mushroom] { return mushroom.magic || !mushroom.ball; });
        mushroom.standing = false;
        // A turned mushroom stays where it is, so its place isn't given back.
        if (mushroom.magic) break;

        playSceneSoundAt("question4_mushroom_grow_down", mushroom.at);
        co_await played(clip, grown, sunk);
        mushroom.seen = clip->visible = false;
        places_.push_back(mushroom.at);
    }
    const auto& kind = kinds[mushroom.kind];
    co_await played(clip, turns, kind.magicFrom);
    // Counts finished turnings, not hits, so the puzzle is solved after the seventh has turned.
    solved_ = ++turned_ == all;
    co_await repeated(clip, kind.magicFrom, kind.magicTo);
}

/// The distance to the nearest mushroom. Those behind the place count as farther away by a factor.
double Mushrooms::roomAt(Point place, double factorBehind) const {
    // Stays this large when no mushroom is seen, so that any place counts as wide.
    double room = std::numeric_limits<double>::max();
    for (const Mushroom& m : mushrooms_)
        if (m.seen) room = std::min(room, distance(m.at, place) * (m.at.y < place.y ? factorBehind : 1));
    return room;
}

/// Away from the others, or where there's most room, rather before another than hidden behind it.
Point Mushrooms::takePlace() {
    std::vector<Point> wide;
    std::ranges::copy_if(places_, std::back_inserter(wide), [this](Point place) { return roomAt(place) >= apart; });
    // When no place is wide, the roomiest wins: a neighbour 40 away behind counts as 80 and beats
    // one 50 away in front. places_ mustn't be empty here.
    const Point place = wide.empty()
                            ? *std::ranges::max_element(places_, {}, [this](Point at) { return roomAt(at, behind); })
                            : Util::rendomElement(wide);
    std::erase(places_, place);
    return place;
}

Mushrooms::Mushroom* Mushrooms::find(std::function<bool(const Mushroom&)> wanted) {
    const auto found =
        std::ranges::find_if(mushrooms_, [&](const Mushroom& m) { return m.standing && !m.magic && wanted(m); });
    return found == mushrooms_.end() ? nullptr : &*found;
}

Point Mushrooms::aimed(Point at) {
    const bool atMarker = at.y < scene::mushroomsTop;
    // A tap above mushroomsTop takes a standing mushroom wherever it is, but just until the first
    // hit. Lower taps need one within reach. A mushroom that has a ball coming isn't given a
    // second.
    auto* mushroom =
        find([=, this](const Mushroom& m) { return !m.ball && (atMarker ? hits_ == 0 : distance(m.at, at) < reach); });
    // With no mushroom to hit, the ball still lands no higher than mushroomsTop.
    if (!mushroom) return {at.x, std::max(at.y, scene::mushroomsTop)};
    mushroom->ball = atMarker ? mushroom->at : at;
    return *mushroom->ball;
}

bool Mushrooms::hit(Point at) {
    // The form hands back the very point that aimed() returned, so exact equality finds the
    // reserved mushroom.
    auto* mushroom = find([=](const Mushroom& m) { return m.ball == at; });
    // Else the ball may take one that has come up near its landing point since the shot.
    if (!mushroom) mushroom = find([=](const Mushroom& m) { return !m.ball && distance(m.at, at) < reach; });
    if (hits_ == all || !mushroom) return false;
    mushroom->magic = true;
    playSceneSoundAt("shoot_hit_question4_mushroom", mushroom->at);
    // The count before this hit is the index: the first hit reads 2, which makes three mushrooms
    // in all.
    for (std::size_t i = newcomers[hits_++]; i > 0; --i) add();
    return true;
}
