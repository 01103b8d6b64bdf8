/*
 * Offers the tests of level4_1 its places, the strokes of the crane's console and the steps that
 * use them. fetchCard() and leave() make up the whole way through the level; leave() relies on the
 * card that fetchCard() has brought.
 */
#pragma once

#include "../levelplay.h"
#include "game/level4_1/objects/minigamemagnet.h"

struct Level4_1Play : LevelPlay {
    static constexpr const char* level = "level4_1";
    static constexpr stage::Point atGate{1600, 800}, atBooth{540, 800}, atLeftHeap{900, 900}, atRightHeap{1400, 900},
        overTheYard{1235, 800};
    static constexpr double rideTime = 3.5, workTime = 2;  // of the crane, with its energy back
    // Each digit is the number of a dot, in the order in which the stroke passes them.
    static constexpr const char *unlock = "630485", *right = "157", *left = "137", *lift = "315", *drop = "375";

    explicit Level4_1Play(stage::Player& player) : LevelPlay(player, 30) {}

    void walk(stage::Point to) {
        waitForFloor({"yard"});
        player.run(1);
        player.tap(to);
        player.run(8);
    }
    void raiseAlarm() {
        walk(atGate);
        act("console");
        act("scan");
        act("scan");
        player.run(3);
    }
    void sitDown() {
        walk(atBooth);
        act("booth_in");
        act("stool");
        // ASSERT_TRUE leaves only this method when it fails; the caller goes on.
        ASSERT_TRUE(player.waitFor([&] { return player.find("crane_console")->touchable; }, patience, "the console"));
    }
    void comeDown() {
        act("beside_crane_console");
        act("booth_out");
    }
    /// Draws over the dots of the crane's console, and waits.
    void draw(const std::string& dots, double wait) {
        auto* console = player.find("crane_console");
        // Turns the digit into its number, '6' into 6, and the place on the console into one in
        // the root's coordinates.
        const auto place = [&](char dot) { return console->toRoot(MinigameMagnet::dotPlace(dot - '0')); };
        player.press(place(dots.front()));
        // The first dot is visited twice, by the press and by the first move. Every dot takes 0.1
        // s, so unlock with its six needs 0.6 s before the wait begins.
        for (const char dot : dots) {
            player.move(place(dot));
            player.run(0.1);
        }
        player.release(place(dots.back()));
        player.run(wait);
    }
    double craneX() { return player.find("crane")->x; }
    void takeCard(stage::Point from) {
        walk(from);  // the card lies there
    }
    void leave() {
        walk(atGate);
        act("console");  // the card goes in
        act("console");
        act("scan");
        act("exit");
    }

    void fetchCard() {
        raiseAlarm();
        sitDown();
        act("crane_help");
        EXPECT_TRUE(player.find("crane_console")->touchable) << "he can look at the strokes without getting up";
        draw(right, 1);
        draw(unlock, 7);
        draw(left, rideTime);
        draw(lift, workTime);
        draw(drop, workTime);
        comeDown();
        takeCard(atLeftHeap);
    }

    void play() {
        fetchCard();
        leave();
    }
};
