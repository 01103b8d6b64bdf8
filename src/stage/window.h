#pragma once

#include "stage/stage.h"

#include <memory>
#include <string>

namespace stage {

/// Shows the stage, feeds it with input and keeps its clock at 60 ticks a second.
class Window {
public:
    struct Options {
        std::string title;
        int width = 1280, height = 720;
        bool fullScreen = false;
        bool hidden = false;  ///< no display server needed: for tests that look at pictures
        bool sound = true;
        std::string icon{};  ///< a PNG file
    };
    /// Null, after a clear message, where there's no display or no OpenGL 3.3.
    static std::unique_ptr<Window> open(Stage& stage, const Options& options);
    ~Window();

    /// Runs until the stage wants to quit or the player closes the window.
    void run();
    /// Draws the stage as it stands.
    void paint();

    /// The design area scaled into the window: as large as fits, in the middle.
    static Rect viewport(int width, int height);
    /// Ticks to run for a time that has passed. What is left of it stays in `rest`; what a slow machine can't catch up
    /// with is dropped, and the game slows down.
    static int ticksFor(double passedSeconds, double& rest);

private:
    struct Native;
    Window(Stage& stage, std::unique_ptr<Native> native);
    bool takeInput();  ///< false when there was none
    void followStage();

    Stage& stage_;
    std::unique_ptr<Native> native_;
};

}  // namespace stage
