/*
 * Plays coroutine stories on a clock that the tests advance by hand, and compares what the stories
 * appended to a log. An owner starts a story, run() moves the clock tick by tick, and each wait
 * brings its story back when it is due. The later tests deal with stories that stop early: with
 * their owner, in a race that another one wins, or by a cancelled wait.
 */
#include "stage/owner.h"

#include <gtest/gtest.h>

using namespace stage;

struct StoryTest : testing::Test {
    Clock clock;
    Owner owner{clock};
    std::string log;

    void run(int ticks) {
        while (ticks-- > 0) clock.advance();
    }
    Story say(std::string word, int delay) {
        co_await ticks(delay);
        log += word + " ";
    }
    Story tell() {
        log += "begin ";
        co_await say("after one tick, long enough to need memory of its own", 1);
        co_await all(say("slow", 10), say("quick", 2), say("now", 0));
        // The flag lives in the coroutine's frame, so both lambdas may refer to it while the story
        // is suspended.
        bool open = false;
        owner.timer(100, [&open] { open = true; });
        co_await until([&open] { return open; });
        co_await seconds(0.5);
        log += "end";
    }
};

TEST_F(StoryTest, ReadsFromTopToBottom) {
    bool over = false;
    owner.play(tell(), [&] { over = true; });
    // At sixty ticks a second the waits add up to about 1 + 10 + 6 + 30 = 47 ticks, as all() takes
    // as long as its slowest part.
    run(60);
    EXPECT_EQ(log, "begin after one tick, long enough to need memory of its own now quick slow end");
    EXPECT_TRUE(over);
}

TEST_F(StoryTest, EndsWithItsOwnerAlsoFromWithin) {
    Owner level(clock);
    struct Guard {
        std::string& log;
        ~Guard() { log += "freed "; }
    };
    level.play([&]() -> Story {
        // Its destructor shows that the locals of a story are destroyed even though the body never
        // reaches its end.
        const Guard guard{log};
        co_await ticks(2);
        level.end();
        log += "still here ";  // the code on the stack runs on to its next wait
        co_await ticks(0);
        log += "never";
    });
    run(10);
    EXPECT_EQ(log, "still here freed ");
}

TEST_F(StoryTest, AResumeCountsOnceAndMayComeAtOnceOrTooLate) {
    std::function<void()> kept;
    {
        Owner level(clock);
        level.play([&]() -> Story {
            co_await Wait([&](Owner&, Resume resume) {
                // The second call must not count for the wait that follows, or "b" would come
                // without kept().
                resume();
                resume();
            });
            log += "a ";
            co_await Wait([&](Owner&, Resume resume) { kept = resume; });
            log += "b ";
            co_await ticks(5);
            log += "c ";
        });
        kept();
        kept();
        run(10);
        level.play([&]() -> Story { co_await Wait([&](Owner&, Resume resume) { kept = resume; }); });
    }
    run(1);
    // The owner is gone by now, so a late resume must do nothing.
    kept();
    EXPECT_EQ(log, "a b c ");
}

TEST_F(StoryTest, TheFirstToEndEndsTheOthersWithWhatTheyWaitFor) {
    std::vector<std::string> stopped;
    const auto walk = [&](std::string who) {
        // A wait that never resumes by itself; the second function tells that it was stopped.
        return Wait([](Owner&, Resume) {}, [&stopped, who] { stopped.push_back(who); });
    };
    const auto arrive = [&]() -> Story {
        co_await say("he comes", 5);
        co_await all(say("slow", 20), walk("hero"));
        log += "never ";
    };
    // Skipping at 0 wins before he comes on tick 5, so nobody walks yet. At 10 the walk is cut
    // off, and "slow", due on tick 25, stays unsaid. At 100 the film wins on tick 50.
    for (const int skipAt : {0, 10, 100}) {
        log.clear();
        stopped.clear();
        int ended = -1;
        owner.play([&]() -> Story {
            co_await first(ended, arrive(), ticks(skipAt), say("film", 50));
            log += "on";
        });
        run(200);
        EXPECT_EQ(ended, skipAt < 50 ? 1 : 2);
        EXPECT_EQ(log, skipAt == 0 ? "on" : skipAt == 10 ? "he comes on" : "he comes slow film on");
        EXPECT_EQ(stopped, skipAt == 0 ? std::vector<std::string>{} : std::vector<std::string>{"hero"});
    }
}

TEST_F(StoryTest, AStoryThatWaitsInVainEndsWithThoseThatAwaitIt) {
    std::vector<Resume> waits;
    bool atOnce = false;
    const auto wait = [&]() -> Story {
        co_await Wait([&](Owner&, Resume resume) { atOnce ? resume.cancel() : waits.push_back(resume); });
        log += "never ";
    };
    const auto tell = [&]() -> Story {
        co_await wait();
        log += "never ";
    };
    int over = 0;
    owner.play(tell(), [&] { ++over; });
    waits.front().cancel();
    EXPECT_EQ(over, 1);
    // A resume after the cancel is ignored.
    waits.front()();
    atOnce = true;
    owner.play(tell(), [&] { ++over; });
    EXPECT_EQ(over, 2);
    atOnce = false;
    owner.play(tell(), [&] { ++over; });
    clock.atEndOfTick([&] { waits.back().cancel(); });  // as something that goes may do
    run(3);
    EXPECT_EQ(over, 3);
    EXPECT_EQ(log, "");
}
