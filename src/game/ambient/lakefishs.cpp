/*
 * Makes a few hidden fish clips and lets them jump in bursts for ever. A burst sets one to three
 * timers for showFish and one for the next burst. showFish takes a waiting fish, places and scales
 * it by the height of its point, and a frame callback gives it back when the jump ends.
 * Fish::point doubles as the state: -1 is waiting, else it's an index into points_. Timers and
 * callbacks hold `this`, so the object must keep its address.
 */
#include "game/ambient/lakefishs.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Point;

static constexpr int fishCount = 3;
static constexpr int jumpEnd = 139;  // frame of the clip

static const std::vector<Point> coastPoints{{198, 895}, {116, 878}, {219, 885}, {324, 901}, {447, 941}, {555, 932},
                                            {644, 847}, {838, 783}, {960, 760}, {531, 795}, {85, 704},  {238, 700},
                                            {447, 745}, {628, 749}, {827, 741}, {51, 795},  {340, 744}};

static LakeFishsData coast(const std::string& clip, int mostDelay, int minPause, int maxPause) {
    return {.clip = clip,
            .pivot = {300, 180},
            .mostDelay = mostDelay,
            .delayStep = 0,
            .minPause = minPause,
            .maxPause = maxPause,
            .farY = 700,
            .farScale = 0.4,
            .nearY = 900,
            .held = true,
            .mirrorOdds = 3,
            .sharesPoints = true,
            .sound = "lake_fish_jump",
            .points = coastPoints};
}
// coastPoints has to stand above these: statics of one file are initialised in the order of their
// definition, and coast() copies it.
const LakeFishsData LakeFishsData::level10 = coast("gaf_scene_coast_fish_jump", 10000, 30000, 60000);
const LakeFishsData LakeFishsData::level13_1 = coast("gaf_bg1_fish1_jump", 5000, 2500, 6000);
const LakeFishsData LakeFishsData::level11{.clip = "gaf_water_fish_jump",
                                           .pivot = {300, 200},
                                           .mostDelay = 6000,
                                           .delayStep = 200,
                                           .minPause = 25000,
                                           .maxPause = 45000,
                                           .farY = 800,
                                           .farScale = 0.5,
                                           .nearY = 1200,
                                           .held = false,
                                           .mirrorOdds = 2,
                                           .sharesPoints = false,
                                           .sound = "fish_jump_1"};

// Points passed in win over those of the data. With neither, showFish finds no free point and
// nothing jumps.
LakeFishs::LakeFishs(stage::Container* layer, const LakeFishsData& data, const std::vector<Point>& points)
    : data_(data), points_(points.empty() ? data.points : points) {
    // The frame callbacks of showFish keep references into fishs_, so it mustn't grow after this
    // loop.
    for (int i = 0; i < fishCount; ++i) {
        stage::Clip* mc = layer->add(getGafMovieClip(data.clip));
        mc->setPivot(data.pivot.x, data.pivot.y);
        mc->visible = false;
        mc->touchable = false;
        fishs_.push_back({mc});
    }
    nextFishsLoop();
}

void LakeFishs::nextFishsLoop() {
    const int jumps = Util::randomRangeInt(1, 3);
    // The least delay rises with each jump: for level11 the three are drawn from 0, 200 and 400 up
    // to 6000.
    for (int i = 0; i < jumps; ++i)
        level().setTimer([this] { showFish(); }, Util::randomRangeInt(i * data_.delayStep, data_.mostDelay));
    // Doesn't wait for the jumps of this burst. On level13_1 the next may begin after 2500 while a
    // jump is due at 5000, so bursts can overlap.
    level().setTimer([this] { nextFishsLoop(); }, Util::randomRangeInt(data_.minPause, data_.maxPause));
}

void LakeFishs::showFish() {
    const auto fish = std::ranges::find(fishs_, -1, &Fish::point);
    std::vector<int> free;
    for (int i = 0; i < static_cast<int>(points_.size()); ++i)
        if (data_.sharesPoints || std::ranges::find(fishs_, i, &Fish::point) == fishs_.end()) free.push_back(i);
    // With all fish in the air or no point free, this jump is dropped, not put off.
    if (fish == fishs_.end() || free.empty()) return;
    fish->point = Util::rendomElement(free);
    const Point at = points_[static_cast<std::size_t>(fish->point)];

    // On the coast y = 783 gives 0.415 and a scale of 0.4 + 0.6 * 0.415 = 0.649, while 941 gives
    // 1.205, held at 1. Level11 isn't held: 1300 gives 1.25 and a scale of 1.125.
    double nearness = (at.y - data_.farY) / (data_.nearY - data_.farY);
    if (data_.held) nearness = std::clamp(nearness, 0.0, 1.0);
    const double scale = data_.farScale + (1 - data_.farScale) * nearness;
    stage::Clip* mc = fish->mc;
    mc->setPosition(at);
    mc->setScale(Util::randomRangeInt(1, data_.mirrorOdds) == 1 ? -scale : scale, scale);
    mc->visible = true;
    mc->playFrom(1);
    // Hiding the clip isn't enough: only a point of -1 lets the search above find this fish again.
    level().setOnGafMcFrame(mc, jumpEnd, [&fish = *fish] {
        fish.mc->stop();
        fish.mc->visible = false;
        fish.point = -1;
    });
    if (!data_.sound.empty()) playSceneSoundAt(data_.sound, at);
}
