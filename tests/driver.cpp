// Keeps the graphics driver loaded until the process ends, so that the leak checker knows whose memory it finds.

#include <SDL.h>
#include <gtest/gtest.h>

namespace {

struct Driver : testing::Environment {
    void SetUp() override {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
        SDL_GL_LoadLibrary(nullptr);
    }
};
const auto* const driver = testing::AddGlobalTestEnvironment(new Driver);

}  // namespace
