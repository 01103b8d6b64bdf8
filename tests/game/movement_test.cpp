/*
 * Checks how an object finds its way and walks it: first the path search alone on small graphs,
 * then whole moves in a scene whose time the test lets pass. The fixture writes the signals
 * new_move, move_start and move_end, and the callbacks made by say, into one text log, so a single
 * comparison proves both what happened and in what order. A typical test starts a move, runs the
 * player for some seconds and takes the log. The last test leaves movement aside and checks the
 * frame listeners of a GameObject.
 */
#include "scene.h"

#include "game/core/actors/movement.h"
#include "game/core/actors/pathmap.h"

using stage::Point;

namespace {

// 1 - 2 - 3 - 4 on the floor, 5 above 2 and 3, and 6 - 7 apart from all.
const PathMap floorMap({{200, 900}, {700, 900}, {1200, 900}, {1700, 900}, {950, 760}, {100, 300}, {200, 300}},
                       {{0, 1}, {1, 2}, {2, 3}, {1, 4}, {4, 2}, {5, 6}});

// By way of point 5 the stretch from x = 700 to 1200 would be about 573 long instead of 500, so
// the direct edge wins.
TEST(PathMapTest, TheShortestWayLeadsOverTheEdgesBetweenTheNearestPoints) {
    // A U on its side: {300, 0} is nearer to the dead end {0, 0}, but the way to {100, 200} leads
    // round by x = 900. The edge {2, 1} is walked from 1 to 2, so edges count in both directions.
    const PathMap bend({{0, 0}, {900, 0}, {900, 200}, {0, 200}}, {{0, 1}, {2, 1}, {2, 3}});
    const struct {
        const char* what;
        const PathMap& map;
        Point from, to;
        // Whether the way ends on the target itself or on its nearest place on an edge: {1300,
        // 950} stays as it is or becomes {1300, 900}.
        bool exactly;
        std::vector<Point> way;
    } cases[] = {
        {"past the detour",
         floorMap,
         {300, 900},
         {1300, 950},
         false,
         {{300, 900}, {700, 900}, {1200, 900}, {1300, 900}}},
        {"to the target itself", floorMap, {800, 900}, {1300, 950}, true, {{800, 900}, {1200, 900}, {1300, 950}}},
        {"on one edge", floorMap, {300, 950}, {500, 910}, false, {{300, 900}, {500, 900}}},
        {"on one edge to the target itself", floorMap, {300, 950}, {500, 910}, true, {{500, 910}}},
        {"not back to the nearer end", bend, {300, 0}, {100, 200}, false, {{300, 0}, {900, 0}, {900, 200}, {100, 200}}},
        {"no way", floorMap, {200, 900}, {150, 310}, false, {}},
    };
    for (const auto& c : cases) {
        const auto way = c.map.getPathBetweenPoints(c.from, c.to, c.exactly);
        std::string points;
        for (const Point p : way) points += stage::text(p.x, ",", p.y, " ");
        EXPECT_EQ(way, c.way) << c.what << ": " << points;
    }
}

struct MovementTest : Scene {
    MovementTest() : object(make<GameObject>(level.layerLevel)) {
        object->setPosition(200, 840);
        move.init("move", *object);
        move.signals.addSignalListener("new_move",
                                       [this](Point p) { log += stage::text("leg ", p.x, ",", p.y, "; "); });
        move.signals.addSignalListener("move_start", [this] { log += "start; "; });
        move.signals.addSignalListener("move_end", [this] { log += "end; "; });
    }
    auto say(const std::string& word) {
        return [this, word] { log += word + "; "; };
    }
    // Empties the log as well, so each check sees only what came since the one before.
    std::string taken() { return std::exchange(log, ""); }

    GameObject* object;
    ComponentMovement move;
    std::string log;
    // The object stands 60 above the floor of the map: a map height of 900 becomes 840 in the
    // legs.
    const MoveData onMap{.speed = 250, .pathMap = &floorMap, .shiftY = -60};
};

TEST_F(MovementTest, AWalkGoesLegByLegAndEndsBeforeItsCallback) {
    move.to({1200, 930}, onMap, say("done"));
    EXPECT_EQ(taken(), "leg 700,840; start; ");
    EXPECT_EQ(move.signals.getState("state"), "move");
    // A way of 1000 at a speed of 250 takes 4 seconds, so 3.9 end on the second leg and 4.05 are
    // past the end.
    player.run(3.9);
    EXPECT_EQ(taken(), "leg 1200,840; ");
    player.run(0.15);
    EXPECT_EQ(taken(), "end; done; ");
    EXPECT_EQ(object->position(), (Point{1200, 840}));
    EXPECT_EQ(move.signals.getState("state"), "wait");
}

TEST_F(MovementTest, ALineIsWalkedPointByPointToTheTargetsPlaceOnIt) {
    const MoveData onLine{.speed = 250, .path = {{200, 2040}, {600, 2040}, {1200, 1980}, {1700, 1980}}, .shiftY = -60};
    object->setPosition(1700, 1920);
    // At x = 900 the line is halfway between 2040 and 1980, that's 2010, and the shift makes it
    // 1950. The way is about 801 long and takes 3.21 seconds.
    move.to({900, 2000}, onLine, say("done"));
    player.run(3.25);
    EXPECT_EQ(taken(), "leg 1200,1920; start; leg 900,1950; end; done; ");
    move.to({100, 2000}, onLine, say("done"));
    player.run(4);
    EXPECT_EQ(taken(), "leg 600,1980; start; leg 200,1980; end; done; ") << "the line ends before the target";
    MoveData exactly = onLine;
    // An exact target is the object's own place: shiftY isn't added to it, so the leg goes to 1990
    // and not to 1930.
    exactly.exactly = true;
    move.to({300, 1990}, exactly, say("done"));
    player.run(1);
    EXPECT_EQ(taken(), "leg 300,1990; start; end; done; ");
    object->setPosition(1800, 1920);
    move.to({1900, 1900}, onLine, say("done"));
    EXPECT_EQ(taken(), "done; ") << "nothing to walk on";
}

TEST_F(MovementTest, ANewMoveEndsTheOldOneWithoutItsCallback) {
    move.stop();
    EXPECT_EQ(taken(), "") << "it has never moved";
    move.to({200, 1000}, {.speed = 100}, say("first"));
    player.run(0.5);
    // Only 50 of the 160 are done by now. The log has no end between the two starts: a replaced
    // move signals no end, and its callback is dropped.
    move.to({300, 890}, {.speed = 100}, say("second"));
    player.run(3);
    EXPECT_EQ(taken(), "leg 200,1000; start; leg 300,890; start; end; second; ");

    object->setPosition(200, 840);
    move.to({700, 900}, onMap, say("third"));
    player.run(0.5);
    // The target is nearest to the separate piece 6 - 7. The walk under way stops with its end
    // signal, and the new callback is called although nothing was reached.
    move.to({150, 310}, onMap, say("no way"));
    EXPECT_EQ(taken(), "leg 700,840; start; end; no way; ") << "it stands before the callback";
    const Point here = object->position();
    player.run(3);
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(object->position(), here);

    // The callback starts a move on the same component, so the finished one has to be put away
    // before it's called.
    move.to({200, 840}, {.speed = 100}, [this] { move.to({210, 840}, {.speed = 100}, say("chained")); });
    player.run(3);
    EXPECT_EQ(taken(), "leg 200,840; start; end; leg 210,840; start; end; chained; ");
}

TEST_F(MovementTest, APursuerKeepsItsDistance) {
    auto* target = level.layerLevel->add(make<stage::Container>());
    target->setPosition(1200, 840);
    // The pursuer comes as near as minDistance, so to x = 1200 - 70 = 1130 or a little further.
    move.pursuit(target, {.speed = 250, .pathMap = &floorMap, .shiftY = -60, .maxDistance = 130, .minDistance = 70});
    player.run(6);
    EXPECT_GE(object->x, 1130);
    EXPECT_LE(object->x, 1176);
    EXPECT_EQ(move.signals.getState("state"), "wait");
    move.pursuit(nullptr);
    target->x = 200;
    const double x = object->x;
    player.run(1);
    EXPECT_EQ(object->x, x);
}

TEST_F(MovementTest, AGameObjectTellsWhenItsContentComesToAFrame) {
    for (const char* key : {"a", "b"}) {
        addClip(key, 40);
        object->addContent(key, level.assetsManager.getGafMovieClip(key), *key == 'a');
    }
    // With false the listener stays; without it, it's heard once. 80 frames are two rounds of the
    // 40, so frame 10 passes twice.
    object->addOnFrameListener("a", 10, say("ten"), false);
    object->addOnFrameListener("a", 10, say("once"));
    object->addOnFrameListener("b", 10, say("b"));
    object->gotoAndPlay(1);
    player.run(80.0 / 30);
    EXPECT_EQ(taken(), "ten; once; ten; ");
    object->switchContent("b");
    // Stopping on a frame tells its listeners too, but only those of the content that's switched
    // on.
    object->gotoAndStop(10);
    player.run(0.2);
    object->switchContent("a");
    EXPECT_FALSE(object->getContent("b")->visible);
    object->gotoAndStop(10);
    player.run(0.2);
    EXPECT_EQ(taken(), "b; ten; ");
    EXPECT_TRUE(object->getContent("a")->visible);
}

}  // namespace
