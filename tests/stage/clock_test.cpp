/*
 * Checks the clock with its timers, tweens and owners, and the clips that run on it. No real time
 * is waited for: the tests call advance() themselves, and 60 ticks make a second, so the expected
 * values can be worked out by hand. ClipTest adds a clip of 12 frames at 30 a second, which makes
 * two ticks for each frame.
 */
#include "allocations.h"
#include "stage/clip.h"
#include "stage/owner.h"

#include <gtest/gtest.h>
#include <numbers>

using namespace stage;

struct ClockTest : testing::Test {
    Clock clock;
    Owner owner{clock};

    void run(int ticks) {
        while (ticks-- > 0) clock.advance();
    }
};

TEST_F(ClockTest, RunsTimersTweensClipsAndCallbacksInOrder) {
    std::string order;
    Timeline timeline{.id = "t", .frames = 10, .rate = 60, .bounds = {}, .parts = {}};
    Clip& clip = *owner.make<Clip>(clock, &timeline);
    clip.play();
    run(1);
    // Frame 2 comes up in the second tick, so seeing it here proves that the clip moved before the
    // callback ran.
    owner.everyTick([&] { order += clip.currentFrame() == 2 ? "clip callback " : "callback "; });
    owner.tween(0).then([&] { order += "tween "; });
    owner.timer(0, [&] { order += "timer "; });
    clock.atEndOfTick([&] { order += "release "; });
    run(1);
    EXPECT_EQ(order, "tween clip callback release ");  // a timer never runs in the tick that set it
    run(1);
    EXPECT_EQ(order.substr(order.find("release") + 8), "timer callback ");
}

TEST_F(ClockTest, TimersFireAtTheFirstTickThatLiesFarEnoughAhead) {
    std::vector<std::pair<double, std::int64_t>> fired;
    for (const double delay : {200.0, 1000.0, 16.0, 17.0, 1500.0})
        owner.timer(delay, [&, delay] { fired.push_back({delay, clock.ticks()}); });
    run(100);
    // A tick lasts 16.67 ms: 16 is reached after one, 17 needs two, and 200 is exactly twelve.
    // They fire by their time, not in the order in which they were set.
    const std::vector<std::pair<double, std::int64_t>> expected{{16, 1}, {17, 2}, {200, 12}, {1000, 60}, {1500, 90}};
    EXPECT_EQ(fired, expected);
}

TEST_F(ClockTest, TweensReadTheirStartAfterTheDelayAndEndExactly) {
    double value = 5;
    owner.tween(0.5).to(value, 1).delay(0.5);
    run(29);
    value = 3;  // written before the tween moves anything
    // This tick ends the delay, and the tween reads 3 as its start, not 5. After 15 more it's
    // halfway from 3 to 1, at 2.
    run(1);
    EXPECT_DOUBLE_EQ(value, 3);
    run(15);
    EXPECT_DOUBLE_EQ(value, 2);
    run(15);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(clock.runningTweens(), 0);
}

TEST_F(ClockTest, OfTwoTweensOnOneNumberTheLaterWins) {
    double value = 0;
    owner.tween(1).to(value, 100);
    owner.tween(0.5).to(value, -60);
    run(15);
    // The first tween alone would make it positive. Once the second has ended at tick 30, the
    // first is left to bring the number to 100.
    EXPECT_LT(value, 0);
    run(45);
    EXPECT_EQ(value, 100);
}

TEST_F(ClockTest, TurnsTheShorterWay) {
    double angle = 3;
    // From 3 down to -3 it's 6, but upwards past pi only 0.283. So the angle ends near 3.283, and
    // the cosine is compared instead of the number.
    owner.tween(1).turn(angle, -3);
    run(30);
    EXPECT_NEAR(angle, std::numbers::pi, 1e-9);
    run(30);
    EXPECT_NEAR(std::cos(angle), std::cos(-3), 1e-9);
    EXPECT_GT(angle, 3);
}

TEST_F(ClockTest, CallbacksMayStopAddAndEndEverything) {
    int calls = 0;
    double a = 0, b = 0;
    Owner other(clock);
    TweenRef victim;
    // All three tweens of 0.1 are due at the same tick. This one's callback runs first, so the
    // others' 100 must never be added, and only the tween started in it counts.
    owner.tween(0.1).to(a, 1).then([&] {
        victim.stop();
        owner.tween(0).then([&] { ++calls; });
        other.end();
    });
    victim = owner.tween(0.1).to(b, 1).then([&] { calls += 100; });
    other.tween(0.1).then([&] { calls += 100; });
    other.timer(200, [&] { calls += 100; });
    other.everyTick([&] { EXPECT_FALSE(other.ended()); });
    run(30);
    EXPECT_EQ(calls, 1);
    EXPECT_LT(b, 1);
    victim.to(b, 5).stop();  // a kept name of an ended tween does nothing
}

TEST_F(ClockTest, AnOwnersEndFreesItsObjectsWhenTheTickIsOver) {
    struct Thing {
        int& alive;
        explicit Thing(int& a) : alive(a) { ++alive; }
        ~Thing() { --alive; }
    };
    int alive = 0;
    const std::size_t before = Owner::totalObjects();
    Owner level(clock);
    Thing* first = level.make<Thing>(alive);
    level.make<Thing>(alive);
    level.release(first);
    // A released object lives until the tick is over, so both are still there.
    EXPECT_EQ(alive, 2);
    run(1);
    EXPECT_EQ(alive, 1);
    level.timer(20, [&] {
        level.end();
        EXPECT_EQ(alive, 1);
    });
    run(3);
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(Owner::totalObjects(), before);
}

struct ClipTest : ClockTest {
    Timeline timeline{.id = "t", .frames = 12, .rate = 30, .bounds = {}, .parts = {}};
    Clip& clip = *owner.make<Clip>(clock, &timeline);

    std::string frames(int ticks) {
        std::string seen;
        while (ticks-- > 0) {
            clock.advance();
            seen += text(clip.currentFrame(), " ");
        }
        return seen;
    }
    template <class... Parts>
    static std::string text(const Parts&... parts) {
        std::ostringstream out;
        (out << ... << parts);
        return out.str();
    }
};

TEST_F(ClipTest, ShowsEveryFrameForItsTicks) {
    EXPECT_EQ(frames(2), "1 1 ");
    clip.play();
    EXPECT_EQ(frames(6), "1 1 2 2 3 3 ");
    owner.timer(1, [&] { clip.playFrom(11); });
    EXPECT_EQ(frames(8), "4 11 11 12 12 1 1 2 ");
    clip.loop = false;
    clip.playFrom(12);
    EXPECT_EQ(frames(3), "12 12 12 ");
    EXPECT_FALSE(clip.playing());
    clip.backwards = true;
    clip.playFrom(2);
    EXPECT_EQ(frames(6), "2 2 1 1 1 1 ");
    clip.backwards = false;
    // At 40 a second a frame lasts one and a half ticks, so frames stay for two ticks and for one
    // in turn.
    clip.rate = 40;
    clip.playFrom(1);
    EXPECT_EQ(frames(7), "1 1 2 3 3 4 5 ");
    clip.rate = 70;  // faster than the ticks: still no frame is left out
    clip.playFrom(1);
    EXPECT_EQ(frames(4), "1 2 3 4 ");
    clip.stopAt(100);
    EXPECT_EQ(clip.currentFrame(), 12);
}

TEST(Channel, GoesFromKeyToKeyByTheirCurves) {
    const Channel channel(
        {{10, 0, KeyCurve::linear}, {20, 10, KeyCurve::hold}, {30, 40, KeyCurve::smooth}, {34, 0, KeyCurve::linear}});
    // A key's curve holds up to the next key. Frame 31 is a quarter of the smooth way from 40 to
    // 0, where 3t^2 - 2t^3 is 0.15625, which leaves 33.75. Before the first key and after the last
    // the value stays as it is there.
    const std::pair<int, double> expected[] = {{1, 0},   {10, 0},     {15, 5},  {20, 10}, {29, 10},
                                               {30, 40}, {31, 33.75}, {32, 20}, {34, 0},  {99, 0}};
    for (const auto& [frame, value] : expected) EXPECT_DOUBLE_EQ(channel.at(frame), value) << frame;
}

TEST_F(ClipTest, ATickOfAQuietSceneTakesNoMemory) {
    double value = 0;
    int ticks = 0;
    owner.everyTick([&] { ++ticks; });
    owner.tween(100).to(value, 1);
    owner.timer(100'000, [] {});
    clip.play();
    // Whatever is taken on first use is taken before the count starts. The 100 ticks after it
    // include several rounds of the clip, at 24 ticks each.
    run(3);
    const int before = allocations();
    run(100);
    EXPECT_EQ(allocations(), before);
}
