/*
 * Renders a scene through a hidden, silent window so that tests can check single pixels.
 */
#pragma once

#include "scene.h"
#include "stage/window.h"

/// A scene that can be looked at.
struct SeenScene : Scene {
    SeenScene() : window(stage::Window::open(stage, {.title = "", .hidden = true, .sound = false})) {
        level.layersManager.getLayer("preloader")->removeFromParent();
    }
    // A failed ASSERT here keeps the test's body from running without a window.
    void SetUp() override { ASSERT_TRUE(window); }

    std::unique_ptr<stage::Window> window;
};

/// The screen as it is now.
class Look {
public:
    explicit Look(stage::Stage& stage) : seen_(stage.painter.picture(stage.root, 1920, 1080)) {}
    std::uint32_t at(int x, int y) const {
        // Four bytes a pixel, row by row; the result is 0xRRGGBB without alpha.
        const std::uint8_t* p = &seen_.rgba.at(static_cast<std::size_t>(y * seen_.width + x) * 4);
        return static_cast<std::uint32_t>(p[0] << 16 | p[1] << 8 | p[2]);
    }

private:
    stage::Picture seen_;
};
