/*
 * Checks the scenery that lives by itself or reacts to the hero: bird, lamp, fog, fish, insects,
 * snail and glowing plants. Each test registers the clips or pictures, builds the object, and
 * samples it just before and after the moments when it should change. The times add up over a
 * test, so altering one player.run moves every later check in it. Where the hero matters, a bare
 * container takes his place through level.heroSprite, and moving it is enough to trigger a
 * reaction.
 */
#include "scene.h"

#include "game/ambient/flyinganimal.h"
#include "game/ambient/insects.h"
#include "game/ambient/lakefishs.h"
#include "game/ambient/lamplight.h"
#include "game/ambient/levelfog.h"
#include "game/ambient/nightplants.h"
#include "game/ambient/snail.h"

using stage::Point;

namespace {

struct AmbientTest : Scene {
    // Goes by the order of adding to the layer, so whatever a test adds earlier shifts the index.
    stage::DisplayObject& child(std::size_t i) { return *level.layerLevel->children().at(i); }
    stage::Container hero;
};

TEST_F(AmbientTest, ABirdCrossesTheSkyAndComesBackUntilItIsStopped) {
    FlyingAnimalData data = FlyingAnimalData::level10Bird;
    // The first flight starts between 5.45 and 5.55 s, at the middle of these two delays. It lasts
    // about 3.5 s, from x 2020 to -100.
    data.minDelay = 3000, data.maxDelay = 8000;
    addClip(data.clip, 20);
    auto* bird = make<FlyingAnimalBg>(level.layerLevel, data);
    auto& seen = child(0);
    player.run(5.45);
    EXPECT_FALSE(seen.visible);
    player.run(0.1);
    EXPECT_TRUE(seen.visible);
    EXPECT_EQ(seen.scaleX, -1);
    EXPECT_NEAR(seen.x, 2020, 60);
    EXPECT_NEAR(seen.y, 400, 6);
    player.run(3.45);
    EXPECT_TRUE(seen.visible);
    EXPECT_NEAR(seen.x, -100, 60);
    EXPECT_NEAR(seen.y, 200, 6);
    player.run(0.1);
    EXPECT_FALSE(seen.visible);
    player.run(6);
    EXPECT_TRUE(seen.visible);
    bird->stop();
    player.run(12);
    EXPECT_FALSE(seen.visible);
}

TEST_F(AmbientTest, ALampBreathes) {
    addPictures({LampLightData::level6.image});
    make<LampLight>(level.layerLevel, Point{100, 100}, LampLightData::level6);
    // The exact comparisons work because the lamp rests at its ends: it is at 0.8 both at 2.42 s
    // and at 3.12 s, and at 1.2 by 5.64 s.
    player.run(2.42);
    EXPECT_DOUBLE_EQ(child(0).scaleX, 0.8);
    player.run(0.7);
    EXPECT_DOUBLE_EQ(child(0).scaleX, 0.8);
    player.run(2.52);
    EXPECT_DOUBLE_EQ(child(0).scaleY, 1.2);
}

TEST_F(AmbientTest, FogDriftsAndReturnsFromTheNearEdge) {
    addPictures(LevelFogData::level10.images);
    make<LevelFog>(level.layerLevel, LevelFogData::level10);
    player.run(10);
    for (std::size_t i = 0; i < 4; ++i) {
        // The clouds start 580 apart from -200 on and drift 15 a second, so 10 s add 150.
        EXPECT_NEAR(child(i).x, -200 + 580.0 * static_cast<double>(i) + 150, 0.3);
        EXPECT_EQ(child(i).y, 175);
    }
    // Put close to the far edge by hand, as the last cloud, now at 1690, would need over 15 s
    // more. It vanishes first and then shows again near x 0.
    child(3).x = 1924.9;
    player.run(0.5);
    EXPECT_FALSE(child(3).visible);
    player.run(0.5);
    EXPECT_TRUE(child(3).visible);
    EXPECT_LT(child(3).x, 10);
}

TEST_F(AmbientTest, FishJumpInBursts) {
    LakeFishsData data = LakeFishsData::level10;
    data.sound = "";
    addClip(data.clip, 139);
    make<LakeFishs>(level.layerLevel, data);
    const auto jumping = [this] {
        return std::ranges::count_if(level.layerLevel->children(), [](const auto* fish) { return fish->visible; });
    };
    player.run(4.95);
    EXPECT_EQ(jumping(), 0);
    player.run(0.1);
    EXPECT_EQ(jumping(), 2);
    EXPECT_EQ(child(0).position(), (Point{960, 760}));
    EXPECT_DOUBLE_EQ(child(0).scaleX, 0.58);
    player.run(4.65);
    EXPECT_EQ(jumping(), 0);
    // The next burst is due at 45 + 5 = 50 s; 9.7 s have already been run, and 0.05 s lead just
    // past it.
    player.run(45 + 5 - 9.7 + 0.05);
    EXPECT_EQ(jumping(), 2);
}

TEST_F(AmbientTest, InsectsMindTheHero) {
    addClip("butterfly", 40);
    addClip("dragonfly", 60);
    auto* butterfly = level.layerLevel->add(level.assetsManager.getGafMovieClip("butterfly"));
    auto* dragonfly = level.layerLevel->add(level.assetsManager.getGafMovieClip("dragonfly"));
    make<Butterfly>(butterfly, ButterflyData{20, 150}, Point{1000, 760});
    make<Dragonfly>(dragonfly, DragonflyData{20, 40, 150, 300}, Point{1400, 760});
    player.run(2);
    EXPECT_LE(std::max(butterfly->currentFrame(), dragonfly->currentFrame()), 20);
    level.heroSprite = &hero;
    const struct {
        double x;
        int butterflyFrom, butterflyTo, dragonflyFrom, dragonflyTo;
    } cases[] = {{1000, 21, 40, 1, 20}, {1300, 1, 20, 40, 40}, {1150, 1, 20, 40, 40}, {1000, 21, 40, 41, 60}};
    // The order matters, as each case starts from the state the last one left. At 1150 the hero is
    // 250 from the dragonfly, between its 150 and 300, so it holds frame 40; at 1000 he is 400
    // away and it plays 41 to 60. The butterfly already rests when he is exactly 150 off.
    for (const auto& c : cases) {
        hero.setPosition(c.x, 760);
        player.run(c.x == 1300 ? 1.5 : 0.4);
        EXPECT_TRUE(butterfly->currentFrame() >= c.butterflyFrom && butterfly->currentFrame() <= c.butterflyTo)
            << c.x << ": " << butterfly->currentFrame();
        EXPECT_TRUE(dragonfly->currentFrame() >= c.dragonflyFrom && dragonfly->currentFrame() <= c.dragonflyTo)
            << c.x << ": " << dragonfly->currentFrame();
    }
    player.run(2);
    EXPECT_LE(dragonfly->currentFrame(), 20) << "it sits again";
}

TEST_F(AmbientTest, ASnailHidesFromTheHeroAndCrawlsOn) {
    addClip("snail", 145);
    level.heroSprite = &hero;
    const SnailData wall{.from = {1000, 500}, .to = {1300, 500}, .clip = "snail"};
    make<Snail>(level.layerLevel, wall);
    const auto& snail = dynamic_cast<stage::Clip&>(child(0));
    const auto frameIn = [&](int from, int to) {
        EXPECT_TRUE(snail.currentFrame() >= from && snail.currentFrame() <= to) << snail.currentFrame();
    };
    // It starts in the middle of its wall, and the hero at (0, 0) is too far away to scare it.
    EXPECT_DOUBLE_EQ(snail.x, 1150);
    player.run(0.3);
    frameIn(122, 145);
    player.run(2);
    frameIn(1, 48);
    EXPECT_EQ(snail.scaleX, -1);
    EXPECT_GT(snail.x, 1155);

    hero.setPosition(1000, 700);
    player.run(1.5);
    frameIn(83, 83);
    // Hiding and coming out again, frames 84 to 121, must not move the snail; only crawling,
    // frames 1 to 48, does.
    const double hiddenAt = snail.x;
    hero.setPosition(0, 0);
    player.run(0.5);
    frameIn(84, 121);
    EXPECT_EQ(snail.x, hiddenAt);
    player.run(2);
    frameIn(1, 48);
    EXPECT_GT(snail.x, hiddenAt);

    for (int i = 0; i < 100; ++i) {
        player.run(1);
        ASSERT_TRUE(snail.x >= wall.from.x && snail.x <= wall.to.x) << snail.x;
    }
}

TEST_F(AmbientTest, PlantsGlowByThemselvesOrForTheHero) {
    addPictures({"night_plant_1", "night_plant_5", "night_plant_1_2_3_light", "night_plant_5_light"});
    NightPlants plants;
    level.layerLevel->add(plants.plants);
    level.layerLevel->add(plants.lights);
    plants.add("passive", "plant1", {0, 0});
    plants.add("active", "plant5", {1150, 778});
    level.heroSprite = &hero;
    player.run(1.0 / 60);
    // Lights lie in the order of adding: 0 is the passive plant, 1 the active one.
    const auto alpha = [&](std::size_t i) { return plants.lights->pieces().at(i).alpha; };
    EXPECT_NEAR(alpha(0), 0.4455, 0.02);
    EXPECT_EQ(alpha(1), 0);
    hero.setPosition(1200, 740);
    player.run(1.5);
    EXPECT_EQ(alpha(0), 0);
    EXPECT_GT(alpha(1), 0.5);
    player.run(1.82);
    EXPECT_DOUBLE_EQ(alpha(1), 0.99);
    // Takes off the 1.8 s run in the step before, so the passive light is back at its full 0.99
    // about 4.8 s after it was found dark.
    player.run(1.5 + 3.3 - 1.8);
    EXPECT_DOUBLE_EQ(alpha(0), 0.99);
    hero.x = 1000;
    player.run(3.35);
    EXPECT_EQ(alpha(1), 0);
}

}  // namespace
