/*
 * Checks the window's arithmetic for viewport and ticks, and then real but hidden SDL windows.
 * Events are pushed into SDL's queue first; run() takes them out, passes them to the stage's
 * signals and returns once the stage is to quit. Tests that call run() therefore need something
 * that ends it, here a timer of the owner or one of SDL.
 */
#include "stage/window.h"

#include "stage/log.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace stage;

namespace {

TEST(Window, FitsTheDesignAreaIntoTheMiddle) {
    // The design area is 16:9, so a width of 1000 gives a height of 562.5 and leaves (1000 -
    // 562.5) / 2 = 218.75 above and below.
    EXPECT_EQ(Window::viewport(1000, 1000), (Rect{0, 218.75, 1000, 562.5}));
    EXPECT_EQ(Window::viewport(3840, 1080), (Rect{960, 0, 1920, 1080}));
}

TEST(Window, RunsSixtyTicksASecond) {
    const auto ticksIn = [](double picturesPerSecond) {
        // Carries the time that made no whole tick over to the next picture; at 25 pictures a
        // second each one is worth 2.4 ticks.
        double rest = 0;
        int ticks = 0;
        for (int i = 0; i < picturesPerSecond * 10; ++i) ticks += Window::ticksFor(1 / picturesPerSecond, rest);
        return ticks;
    };
    EXPECT_NEAR(ticksIn(60), 600, 1);
    EXPECT_NEAR(ticksIn(144), 600, 1);
    EXPECT_NEAR(ticksIn(25), 600, 2);
    // A picture would be worth 12 ticks but gets at most 4, so 50 pictures give 200.
    EXPECT_EQ(ticksIn(5), 200);  // the game slows down rather than jump

    double rest = 0;
    EXPECT_EQ(Window::ticksFor(3600, rest), 4);
    // The time beyond the limit is dropped, or the game would race to catch up.
    EXPECT_EQ(rest, 0);
    EXPECT_EQ(Window::ticksFor(0.01, rest), 0);
    // Together 20 ms, which is more than a tick of 16.7 ms.
    EXPECT_EQ(Window::ticksFor(0.01, rest), 1);
    EXPECT_EQ(Window::ticksFor(-5, rest), 0);
}

TEST(Window, PassesInputOnInDesignCoordinates) {
    Stage stage;
    const auto window = Window::open(stage, {.title = "", .width = 960, .height = 640, .hidden = true, .sound = false});
    ASSERT_TRUE(window);
    // Only one window can be open at a time.
    EXPECT_EQ(Window::open(stage, {.title = "", .hidden = true}), nullptr);

    Owner owner(stage.clock);
    std::vector<KeyEvent> keys;
    std::vector<Touch> touches;
    double wheel = 0;
    std::vector<bool> active;
    stage.onKeyDown.add(owner, [&](const KeyEvent& key) { keys.push_back(key); });
    stage.onTouch.add(owner, [&](const Touch& touch) { touches.push_back(touch); });
    stage.onWheel.add(owner, [&](double steps) { wheel += steps; });
    stage.onActive.add(owner, [&](bool is) { active.push_back(is); });

    const auto push = [](auto fill) {
        SDL_Event event{};
        fill(event);
        // SDL copies the event into its queue, so the local one may go.
        SDL_PushEvent(&event);
    };
    const auto pushKey = [&](SDL_Keycode letter, SDL_Scancode place, int held) {
        push([&](SDL_Event& e) {
            e.type = SDL_KEYDOWN;
            e.key.keysym = {place, letter, static_cast<Uint16>(held), 0};
        });
    };
    pushKey('q', SDL_SCANCODE_Q, KMOD_LCTRL);
    pushKey('q', SDL_SCANCODE_Q, KMOD_LSHIFT);
    // A Cyrillic letter on the place of Q: the codes then follow the place and not the letter.
    pushKey(0x439, SDL_SCANCODE_Q, 0);
    pushKey(SDLK_ESCAPE, SDL_SCANCODE_ESCAPE, 0);
    pushKey(SDLK_END, SDL_SCANCODE_END, 0);
    push([](SDL_Event& e) {
        e.type = SDL_MOUSEBUTTONDOWN;
        e.button.button = SDL_BUTTON_LEFT;
        // The area is 960 x 540 here, half the design size, so x becomes 480 * 2 = 960 and y
        // becomes (50 - 50) * 2 = 0.
        e.button.x = 480;
        e.button.y = 50;  // the bar above is 50 high
    });
    push([](SDL_Event& e) {
        e.type = SDL_FINGERDOWN;
        e.tfinger.fingerId = 77;
        // Fingers come as fractions of the window: 0.25 * 960 * 2 = 480 across, and (0.5 * 640 -
        // 50) * 2 = 540 down.
        e.tfinger.x = 0.25F;
        e.tfinger.y = 0.5F;
    });
    push([](SDL_Event& e) {
        e.type = SDL_MOUSEWHEEL;
        e.wheel.preciseY = -1;
    });
    push([](SDL_Event& e) {
        e.type = SDL_WINDOWEVENT;
        e.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    });
    owner.timer(100, [&] { stage.quit = true; });
    window->run();

    ASSERT_EQ(keys.size(), 5U);
    EXPECT_TRUE(keys[0].ctrl);
    const std::pair<int, int> codes[] = {{'Q', 'q'}, {'Q', 'Q'}, {'Q', 'q'}, {27, 27}, {35, 0}};
    for (std::size_t i = 0; i < keys.size(); ++i)
        EXPECT_EQ(std::pair(keys[i].keyCode, keys[i].charCode), codes[i]) << i;
    ASSERT_EQ(touches.size(), 2U);
    EXPECT_EQ(touches[0].id, 0);
    EXPECT_EQ(touches[0].at, (Point{960, 0}));
    // The mouse has id 0, so a finger must get another one.
    EXPECT_NE(touches[1].id, 0);
    EXPECT_EQ(touches[1].at, (Point{480, 540}));
    EXPECT_EQ(wheel, -1);
    EXPECT_FALSE(active.empty() || active.back());
}

TEST(Window, OpensWithItsIconAndWithoutOne) {
    const std::string icon = testing::TempDir() + "icon.png";
    ASSERT_TRUE(writePng(icon, {2, 1, {60, 30, 0, 60, 0, 0, 0, 0}}));
    const std::pair<std::string, std::size_t> files[] = {{icon, 0}, {icon + ".gone", 1}};
    for (const auto& [path, troublesThen] : files) {
        clearTroubles();
        Stage stage;
        // The window isn't kept, so it is closed before the next round opens its own.
        EXPECT_TRUE(Window::open(stage, {.title = "", .hidden = true, .sound = false, .icon = path}));
        EXPECT_EQ(troubles().size(), troublesThen);
    }
}

TEST(Window, RestsWhileTheGameStandsStill) {
    struct Counted : Quad {
        Counted() : Quad(10, 10) {}
        int pictures = 0;
        void draw(Painter&) override { ++pictures; }
    } counted;
    Stage stage;
    stage.root.add(&counted);
    const auto window = Window::open(stage, {.title = "", .hidden = true, .sound = false});
    ASSERT_TRUE(window);
    const auto runFor = [&](Uint32 milliseconds) {
        // SDL calls this on a thread of its own, where pushing an event is allowed; returning 0
        // keeps the timer from repeating.
        const auto quit = [](Uint32, void*) -> Uint32 {
            SDL_Event event{};
            event.type = SDL_QUIT;
            SDL_PushEvent(&event);
            return 0;
        };
        SDL_AddTimer(milliseconds, quit, nullptr);
        counted.pictures = 0;
        // Still set from the run before, which it ended.
        stage.quit = false;
        window->run();
        return counted.pictures;
    };
    runFor(50);  // takes the events of its opening
    stage.paused = true;
    // Sixty pictures a second would make about 60.
    EXPECT_LE(runFor(1000), 20);
}

}  // namespace
