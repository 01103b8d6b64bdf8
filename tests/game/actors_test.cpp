/*
 * Drives the hero, his two companions and tappable areas through simulated input and time, then
 * checks positions, signals, sounds and cursors. The fixture builds the layers, camera, parallax
 * and hero; each test adds the floor, areas or companions it needs. A tap goes in as a screen
 * point, player.run lets seconds pass, and the parallax is updated along with the level, so the
 * content layer shifts as the hero walks. Stories started through level.owner run in between and
 * hand their findings back through captured locals.
 */
#include "scene.h"

#include "engine/audio/steps.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/pathmap.h"
#include "game/core/actors/robo.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/parallax.h"

using stage::Point;

namespace {

// Points come first, then links as pairs of their indices: {1, 4} and {4, 2} make a detour over
// (950, 760) beside the straight link {1, 2}.
const PathMap floorMap({{200, 900}, {700, 900}, {1200, 900}, {1700, 900}, {950, 760}},
                       {{0, 1}, {1, 2}, {2, 3}, {1, 4}, {4, 2}});

/// Two floors of a house behind a camera, with a hero on the upper one.
struct ActorsTest : Scene {
    ActorsTest()
        : content(level.layersManager.add("level_content", "level")),
          layerHero(level.layersManager.add("layer_hero", "level_content")),
          areas(level.layersManager.add("level_areas", "level_content")),
          camera(level.layerLevel, 0, 0, 1920, 2160),
          hero(Hero::create(layerHero, 200, 840)) {
        camera.addTarget("up", 960, 540);
        camera.addTarget("down", 960, 1620);
        camera.setToTarget("up");
        // While the hero goes from x 0 to 2020 this layer slides from 0 to -100, so with him at
        // 1200 it stands at -100 * 1200 / 2020 = -59.41.
        parallax.addLayer(content, 0, 0, -100, 0);
        parallax.setTarget(hero);
        level.addForUpdate([this] { parallax.update(); });
        level.heroSprite = hero;
        level.signals.setState("gameplay_phase", "game");
        for (const char* signal : {"move_start", "move_end", "turn_left", "turn_right"})
            hero->signals.addSignalListener(signal, [this, signal] { log += std::string(signal) + "; "; });
    }
    // Hands out the signals logged so far and empties the log, so the next check sees only what
    // came after this one.
    std::string taken() { return std::exchange(log, ""); }
    // Holds only for the moment of the call, since parallax and zoom move the content; convert
    // again after the hero has walked.
    Point onScreen(Point scene) const { return content->toRoot(scene); }

    // Members are initialised in this order, not in that of the constructor's list: the layers
    // must stay above the hero, who is created inside layerHero.
    stage::Container* content;
    stage::Container* layerHero;
    stage::Container* areas;
    Camera camera;
    Parallax parallax{0, 0, 2020, 2160};
    Hero* hero;
    std::string log;
    // The shift lifts the hero's origin above the path: on the floor line at y 900 he stands at
    // 840.
    const MoveData onMap{.speed = 250, .pathMap = &floorMap, .shiftY = -60};
};

TEST_F(ActorsTest, ATapOnTheFloorSendsTheHeroWhoWalksTurnsAndStands) {
    auto* floor = make<MoveArea>(areas, 960, 910);
    floor->addAreaRect(1840, 140, 0, 0);
    floor->addMoveObject(hero->move, onMap);
    const auto* stay = static_cast<stage::Clip*>(hero->getContent("stay"));
    const auto* walk = static_cast<stage::Clip*>(hero->getContent("walk"));
    EXPECT_EQ(stay->currentFrame(), 485);

    player.move(onScreen({1500, 910}));
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "walk_right");
    player.move(onScreen({100, 910}));
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "walk_left");

    // The tap lies at y 930, yet he ends at 840, because he walks the path and not to the tapped
    // point. The way of 1000 at speed 250 takes 4 s, and 1 + 3.2 s are run.
    player.tap(onScreen({1200, 930}));
    player.run(1);
    EXPECT_TRUE(walk->visible && walk->playing() && !stay->visible);
    player.run(3.2);
    EXPECT_EQ(taken(), "move_start; move_end; ");
    EXPECT_NEAR(hero->x, 1200, 0.5);
    EXPECT_EQ(hero->y, 840);
    EXPECT_TRUE(stay->visible && stay->playing() && !walk->visible);
    EXPECT_NEAR(content->x, -59.41, 0.05);

    // The second tap comes while he is still walking left. It redirects the same walk, so the log
    // has a turn but no second move_start, and just one move_end.
    player.tap(onScreen({200, 930}));
    player.run(0.5);
    player.tap(onScreen({1700, 930}));
    player.run(4);
    EXPECT_EQ(taken(), "turn_left; move_start; turn_right; move_end; ");
    EXPECT_GT(hero->scaleX, 0);
}

TEST_F(ActorsTest, AWalkThatAStoryWaitsForIsntTakenOver) {
    auto* floor = make<MoveArea>(areas, 960, 910);
    floor->addAreaRect(1840, 140, 0, 0);
    floor->addMoveObject(hero->move, onMap);
    auto* friendFarAway = make<stage::Container>();
    friendFarAway->setPosition(1700, 840);
    // The friend is 1500 away, far over maxDistance, so this pursuit would pull the hero along at
    // once if the story's walk didn't come first.
    hero->move.pursuit(friendFarAway, {.speed = 250, .maxDistance = 300, .minDistance = 100});
    double arrivedAt = 0;
    level.owner.play([&]() -> stage::Story {
        co_await hero->walk({300, 840}, {.speed = 250});
        arrivedAt = hero->x;
    });
    // The walk to 300 needs 0.4 s and is still under way here. Were the tap obeyed, the story
    // wouldn't find him at exactly 300.
    player.tap(onScreen({1200, 930}));
    player.run(4);
    EXPECT_EQ(arrivedAt, 300);
    EXPECT_GT(hero->x, 300) << "then the friend counts again";
}

TEST_F(ActorsTest, HisStepsSoundWhileHeIsSeen) {
    auto click = std::make_shared<stage::Sound>();
    click->length = 4410;
    click->samples.resize(8820);
    click->ready = click->length;
    level.assetsManager.addAsset("step", {.sound = click});
    auto& sounds = *level.soundManager;
    auto* ears = make<AudioListener>(sounds, "ears");
    auto* wood = make<ActorStepsSurface>(sounds, "wood", std::vector<SurfaceShape>{{{600, 900}, {1000, 40}, {}}},
                                         std::vector<StepSoundVariant>{{100, {1, 1}, {.key = "step"}, {}, ""}});
    hero->initSteps(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, ears, {wood});
    // Counts the frames in which more sounds play than before. A step is missed if another sound
    // ends in the same frame, so the sample has to be short against the gap between steps.
    const auto steps = [this](double seconds) {
        int count = 0;
        for (int i = 0; i < seconds * 60; ++i) {
            const int before = stage.mixer.playingCount();
            player.run(1.0 / 60);
            count += stage.mixer.playingCount() > before;
        }
        return count;
    };
    hero->move.to({900, 840}, {.speed = 175});
    EXPECT_EQ(steps(3.9), 10) << "two in each 0.8 seconds";
    hero->hide();
    // He is at about 882 now and needs 3.3 s to reach 300, so he walks during all 3 s counted
    // below; the silence comes from being hidden, not from standing.
    hero->move.to({300, 840}, {.speed = 175});
    EXPECT_EQ(steps(3), 0);
}

TEST_F(ActorsTest, AStoryFindsTheHeroStandingWhereItSentHim) {
    std::string found;
    level.owner.play([&]() -> stage::Story {
        co_await hero->walk({300, 840}, {.speed = 100});
        // Reads content and place at the moment the wait ends: the walk must have put him on 300
        // and switched back to "stay" before the story goes on.
        found = hero->getContentKey() + stage::text(" ", hero->x);
    });
    player.run(1.1);
    EXPECT_EQ(found, "stay 300");
}

TEST_F(ActorsTest, CompanionsFollowAndTheDryadLeavesFlowers) {
    auto* driada = Driada::create(layerHero, 150, 840);
    auto* robo = Robo::create(layerHero, 100, 773);
    for (int i = 1; i <= 4; ++i) addClip(stage::text("gaf_driada_walk_flower", i), 20);
    auto* meadow = layerHero->add(make<stage::Container>());
    driada->tail = ComponentDriadaTail::create("tail", driada, meadow, DriadaTailType::level12);
    driada->move.pursuit(hero,
                         {.speed = 237.5, .pathMap = &floorMap, .shiftY = -60, .maxDistance = 130, .minDistance = 70});
    robo->move.pursuit(hero,
                       {.speed = 201, .pathMap = &floorMap, .shiftY = -127, .maxDistance = 250, .minDistance = 150});
    hero->move.to({1200, 900}, onMap);
    player.run(8);
    // The lower bound is the hero's 1200 less her minDistance of 70. The robot likewise has to
    // come nearer than his 150, which is x 1050.
    EXPECT_GE(driada->x, 1130);
    EXPECT_LE(driada->x, 1174);
    EXPECT_GE(robo->x, 1065);
    EXPECT_LE(robo->x, 1103);
    EXPECT_EQ(meadow->children().size(), 13u);
    // She has come about 1000, so flowers this close to her feet, 60 below her origin, mean that
    // the older ones are gone.
    for (const auto* flower : meadow->children())
        EXPECT_LE(distance(flower->position(), {driada->x, driada->y + 60}), 150);
    // Switched off before the jump, so that the jump lays no flowers while those already there
    // fade out.
    driada->tail->enable = false;
    driada->setPosition(200, 840);
    player.run(1.5);
    EXPECT_EQ(meadow->children().size(), 0u);
}

TEST_F(ActorsTest, OnlyTheRobotsPresentContentHumsAndOnlyWhileItIsSeen) {
    auto* robo = Robo::create(layerHero, 100, 773);
    const auto add = [&](const std::string& key, bool walk) {
        auto* sound = RelativeSound::create(*level.soundManager, {.key = key}, {});
        auto* clip = level.assetsManager.getGafMovieClip("gaf_robo_stay");
        walk ? robo->addWalkContent(key, clip, sound, true) : robo->addStayContent(key, clip, sound, true);
        return sound;
    };
    auto* barrel = add("stay_barrel", false);
    auto* roll = add("walk_barrel", true);
    robo->hide();
    // Content added last becomes the present one, so the barrel falls silent. As the robot is
    // hidden, the new hum plays muted, and show() merely unmutes it.
    auto* stick = add("stay_stick", false);
    EXPECT_TRUE(!barrel->playing() && stick->playing() && stick->mute);
    robo->show();
    EXPECT_TRUE(stick->playing() && !stick->mute);
    // The way of 200 takes 2 s: after 1 s the walking hum plays and follows his x, and after 2.1 s
    // the standing one is back.
    robo->move.to({300, 773}, {.speed = 100});
    player.run(1);
    EXPECT_TRUE(!stick->playing() && roll->playing() && !roll->mute);
    EXPECT_EQ(roll->x, robo->x);
    player.run(1.1);
    EXPECT_TRUE(stick->playing() && !roll->playing());
}

TEST_F(ActorsTest, AnAreaIsTappedThroughZoomCameraAndParallaxWhileItsCheckAllows) {
    addClip("gaf_active_area", 30);
    int taps = 0;
    auto* area = Area::createRectArea(areas, 80, 80, 1200, 600, "hand", [&] { ++taps; });
    area->setCheckEnableFunction([&] { return std::abs(hero->x - 1200) < 300; });
    const auto* markers = area->children().front();
    player.run(0.6);
    player.tap(onScreen({1200, 600}));
    player.run(0.1);
    EXPECT_EQ(taps, 0) << "the hero is far";
    hero->x = 1200;
    player.run(0.6);
    EXPECT_EQ(markers->alpha, 1);

    stage.wheelTurned(1);
    player.run(0.6);
    const Point at = onScreen({1200, 600});
    EXPECT_NEAR(at.x, 984.7, 0.1);
    EXPECT_NEAR(at.y, 504, 0.1);
    // Half the area's width is 40, which the zoom of 1.2 turns into 48 on the screen: 47 from the
    // middle still hits, 49 misses.
    player.move({at.x - 47, at.y});
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "hand");
    player.tap({at.x + 47, at.y});
    player.tap({at.x + 49, at.y});
    player.run(0.1);
    EXPECT_EQ(taps, 1);
    // The check goes first, so that setEnable alone decides whether the area is on.
    area->setCheckEnableFunction(nullptr);
    area->setEnable(false);
    player.run(0.6);
    EXPECT_EQ(markers->alpha, 0);
    EXPECT_EQ(level.cursor->cursorName(), "default");
}

TEST_F(ActorsTest, AStoryWaitsForATapOfItsOwnEachTime) {
    auto* area = Area::createRectArea(areas, 80, 80, 1200, 600);
    int taps = 0;
    level.owner.play([&]() -> stage::Story {
        while (taps < 3) {
            co_await area->tapped();
            ++taps;
        }
    });
    for (int i = 1; i < 5; ++i) {
        // No time is run between a tap and its check, so the story must have counted it and be
        // waiting again when tap returns. The fourth tap finds nobody waiting.
        player.tap(onScreen({1200, 600}));
        EXPECT_EQ(taps, std::min(i, 3));
    }
}

TEST_F(ActorsTest, AnAreaIsOffAgainWhenNobodyWaitsForItsTapAnyMore) {
    auto* taken = Area::createRectArea(areas, 80, 80, 1200, 600);
    auto* left = Area::createRectArea(areas, 80, 80, 1400, 600);
    int winner = -1;
    // The winner is the position in the argument list, so 1 is the area named taken, which hides
    // the fixture's method of that name. Waiting switches an area on; losing the race must switch
    // it off.
    level.owner.play([&]() -> stage::Story { co_await first(winner, left->tapped(), taken->tapped()); });
    EXPECT_TRUE(left->getEnable());
    player.tap(onScreen({1200, 600}));
    EXPECT_EQ(winner, 1);
    EXPECT_FALSE(left->getEnable());
}

}  // namespace
