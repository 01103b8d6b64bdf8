/*
 * Checks the Util helpers for random numbers, angles, scales, jolts, clicks, distortion and films
 * against a stage that moves on only when a test calls tick(). Helpers that work over time get an
 * Owner built on the stage's clock, so their progress is counted in ticks, not in real time.
 */
#include "engine/util.h"

#include "files.h"
#include "stage/film.h"
#include "stage/filter.h"
#include "stage/loader.h"
#include "stage/painter.h"
#include "stage/random.h"
#include "stage/stage.h"

#include <set>

using namespace stage;

namespace {

class Utilities : public testing::Test {
protected:
    // The flag is static, so the destructor has to take it back, or later tests would run with it
    // too. The same goes for a draw fixed by fixRandom.
    Utilities() { Loader::inStep = true; }
    ~Utilities() override {
        Loader::inStep = false;
        fixRandom(-1);
    }

    void run(int ticks) {
        for (int i = 0; i < ticks; ++i) stage.tick();
    }

    // Must stand before the owner, which is built on its clock and has to be destroyed first.
    Stage stage;
    Owner owner{stage.clock};
    Quad quad{100, 50};
};

TEST_F(Utilities, RandomNumbersKeepToTheirRange) {
    seedRandom(1);
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) {
        seen.insert(Util::randomRangeInt(-1, 1));
        EXPECT_LT(Util::randomRangeNumber(2, 5), 5);
    }
    EXPECT_EQ(seen, (std::set{-1, 0, 1}));
    EXPECT_EQ(Util::rendomElement(std::vector<int>()), 0);
    fixRandom(0.5);
    // The middle between 950 and 800 is 875, so 876 also pins down how a reversed range is
    // rounded.
    EXPECT_EQ(Util::randomRangeInt(950, 800), 876) << "some ranges are given the wrong way round";
}

TEST_F(Utilities, Angles) {
    EXPECT_DOUBLE_EQ(Util::angle({0, 0}, {-1, 0}), std::numbers::pi);
    EXPECT_DOUBLE_EQ(Util::angle({0, 0}, {0, -1}), 1.5 * std::numbers::pi);
    EXPECT_DOUBLE_EQ(Util::angle({0, 0}, {0, -1}, false), -0.5 * std::numbers::pi);

    const Point target = Util::getMoveVector(100, -170);
    // From 170 to -170 degrees it is 20 across the half turn, not 340 back. The last argument caps
    // the turn: 30 lets all 20 through, 5 cuts it, and from -160 the cut turn is negative.
    EXPECT_NEAR(Util::getRotAngle({0, 0}, target, 170, 30), 20, 1e-9) << "the short way";
    EXPECT_NEAR(Util::getRotAngle({0, 0}, target, 170, 5), 5, 1e-9);
    EXPECT_NEAR(Util::getRotAngle({0, 0}, target, -160, 5), -5, 1e-9);

    const Point turned = Util::rotatePointDeg({20, 10}, {10, 10}, 90);
    EXPECT_NEAR(turned.x, 10, 1e-9);
    EXPECT_NEAR(turned.y, 0, 1e-9);
}

TEST_F(Utilities, ActorsGrowTowardThePlayer) {
    const std::pair<double, double> scales[] = {{600, 0.9}, {687, 0.9}, {769.5, 0.95}, {852, 1}, {900, 1}};
    for (const auto& [y, scale] : scales) EXPECT_DOUBLE_EQ(Util::getActorScaleYK(852, 687, y, 0.9, 1), scale);
}

TEST_F(Utilities, AJoltLeavesTheObjectWhereItIsPlaced) {
    quad.setScale(2);
    Point place{300, 200};
    quad.setPosition(place);
    Util::jolt(owner, quad, 3, 5, 20);
    double farthest = 0;
    for (int i = 0; i < 30; ++i) {
        // Moved in the middle of the jolt: the shaking must follow the new place and not bring
        // back the old one.
        if (i == 3) quad.setPosition(place = {-500, 100});
        stage.tick();
        farthest = std::max(farthest, distance(quad.toRoot({}), place));
    }
    EXPECT_GT(farthest, 4.9);
    EXPECT_LE(farthest, 20.001);
    EXPECT_EQ(quad.toRoot({}), place);
}

TEST_F(Utilities, ClicksArePressesUntilTheListenerHasEnough) {
    stage.root.add(&quad);
    int presses = 0;
    Util::setOnClick(quad, [&] { return ++presses == 2; });
    for (int i = 0; i < 3; ++i) {
        stage.pointerPressed(0, {10, 10});
        stage.tick();
        EXPECT_EQ(presses, std::min(i + 1, 2));
        stage.pointerReleased(0, {10, 10});
        stage.tick();
    }
}

TEST_F(Utilities, TheDistortionDriftsAsLongAsItIsShown) {
    const int textures = Texture::count();
    Quad other{10, 10};
    Util::addDistortionTo(owner, quad, 6, 6, 10);
    Util::addDistortionTo(owner, other);
    // Two distorted objects share one texture, and it goes one tick after the last filter is
    // dropped.
    EXPECT_EQ(Texture::count(), textures + 1);
    run(60);
    const auto* filter = dynamic_cast<DisplacementFilter*>(quad.filter.get());
    ASSERT_TRUE(filter);
    EXPECT_NEAR(filter->mapY, 10, 1e-9);
    quad.filter = other.filter = nullptr;
    run(1);
    EXPECT_EQ(Texture::count(), textures);
}

TEST_F(Utilities, AFilmComesWithItsFirstPictureAndClosesAtItsEnd) {
    const std::pair<std::string, std::size_t> films[] = {{TEST_FILES "../stage/film.mp4", 2}, {"no/such/film.mp4", 1}};
    for (const auto& [path, children] : films) {
        Container layer;
        layer.add(&quad);
        bool ended = false;
        // The callback reads film, which is set only when playVideo returns. So even for a path
        // that doesn't exist the end has to come in a later tick.
        Film* film = Util::playVideo(owner, layer, {10, 20}, path, [&] {
            ended = true;
            EXPECT_TRUE(film->closed());
        });
        for (int i = 0; i < 600 && !ended; ++i) stage.tick();
        EXPECT_TRUE(ended);
        EXPECT_EQ(layer.children().size(), children);
        EXPECT_EQ(layer.indexOf(&quad), static_cast<int>(children) - 1) << "the film lies behind";
        owner.release(film);
    }
}

}  // namespace
