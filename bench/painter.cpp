// A frame of 10,000 moving, turning pictures of one atlas: the display tree and its painter against the same pictures
// drawn through SDL's own renderer, each in a window, by the processor time of their thread. Upload and calls to the
// graphics driver are part of it.
#include "stage/painter.h"

#include "stage/window.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <numbers>
#include <vector>

using namespace stage;

static constexpr int count = 10000;
static constexpr int atlasSide = 64, pictureSide = 8;

// In seconds, and only while this thread runs, so time spent waiting isn't counted.
static double processorTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

static void movingPictures(benchmark::State& state) {
    Stage stage;
    // Opened before the atlas is made, because the Texture needs a current graphics context to
    // live in.
    const auto ourWindow =
        Window::open(stage, {.title = "", .width = 1920, .height = 1080, .hidden = true, .sound = false});
    if (!ourWindow) return state.SkipWithError("no window");
    // Kept because SDL's renderer, created below, makes its own context current; each frame has to
    // switch back to this one.
    SDL_Window* const current = SDL_GL_GetCurrentWindow();
    const SDL_GLContext context = SDL_GL_GetCurrentContext();
    // Four bytes for each pixel, all 255: opaque white. Both atlases are filled from it, so both
    // sides draw the same picture.
    const Bytes white(atlasSide * atlasSide * 4, 255);
    const auto atlas = std::make_shared<Texture>(Picture{atlasSide, atlasSide, white});
    std::vector<std::unique_ptr<Image>> images;
    for (int i = 0; i < count; ++i) {
        // Walks through the 8 by 8 cells of the atlas and starts again after 64. Picture 10 gets x
        // = 10 % 8 * 8 = 16 and y = 10 / 8 % 8 * 8 = 8.
        const Rect area{i % 8 * 8.0, i / 8 % 8 * 8.0, pictureSide, pictureSide};
        images.push_back(std::make_unique<Image>(Region{atlas, area, {0, 0, area.width, area.height}}));
        images.back()->centrePivot();
        stage.root.add(images.back().get());
    }

    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1920, 1080, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) return state.SkipWithError(SDL_GetError());
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, atlasSide, atlasSide);
    SDL_UpdateTexture(texture, nullptr, white.data(), atlasSide * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);

    // In seconds; the 1 is a start that a quicker frame replaces.
    double ours = 1, theirs = 1;  // the best frames: other programs disturb the rest
    int frame = 0;
    for ([[maybe_unused]] auto _ : state) {
        ++frame;
        // Moved before the clock is read, so it counts for neither side. In frame 5 picture 300
        // stands at x = 2105 % 1920 = 185 and y = 3905 % 1080 = 665.
        for (int i = 0; i < count; ++i) {
            images[static_cast<std::size_t>(i)]->setPosition((i * 7 + frame) % 1920, (i * 13 + frame) % 1080);
            images[static_cast<std::size_t>(i)]->rotation = (i + frame) * 0.01;
        }
        // Has to come before our painting, since the SDL half of the last frame left its own
        // context current. It stands outside the measured time.
        SDL_GL_MakeCurrent(current, context);
        const double start = processorTime();
        stage.painter.paint(stage.root, 1920, 1080, {0, 0, 1920, 1080});
        const double between = processorTime();
        for (const auto& image : images) {
            const Rect& area = image->region().area;
            const SDL_Rect from{static_cast<int>(area.x), static_cast<int>(area.y), pictureSide, pictureSide};
            // SDL wants the upper left corner, while x and y are where the pivot lies, so the
            // pivot is taken off. With a null centre SDL turns the picture around its middle, as
            // centrePivot() does for ours, and it wants degrees instead of radians.
            const SDL_FRect to{static_cast<float>(image->x - image->pivotX),
                               static_cast<float>(image->y - image->pivotY), pictureSide, pictureSide};
            SDL_RenderCopyExF(renderer, texture, &from, &to, image->rotation * 180 / std::numbers::pi, nullptr,
                              SDL_FLIP_NONE);
        }
        // With batching the copies are only queued; without this their cost would fall after the
        // end of the measurement.
        SDL_RenderFlush(renderer);
        const double end = processorTime();
        SDL_RenderPresent(renderer);
        ours = std::min(ours, between - start);
        theirs = std::min(theirs, end - between);
        // Only our share becomes the benchmark's time, which is why it's registered with
        // UseManualTime; SDL's appears in the counters alone.
        state.SetIterationTime(between - start);
    }
    state.counters["ours_ms"] = 1000 * ours;
    state.counters["SDL_ms"] = 1000 * theirs;
    state.counters["times_as_fast"] = theirs / ours;
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
}
BENCHMARK(movingPictures)->UseManualTime()->Unit(benchmark::kMillisecond);

int main(int argumentCount, char** arguments) {
    // A graphics driver without a card draws on the processor, which would count as SDL's time: this one skips it.
    setenv("GALLIUM_NOOP", "1", 0);
    // Both hints must be set before what reads them: the driver is chosen in SDL_Init, batching
    // when the renderer is created.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (SDL_Init(SDL_INIT_VIDEO)) return 1;
    benchmark::Initialize(&argumentCount, arguments);
    benchmark::RunSpecifiedBenchmarks();
    SDL_Quit();
}
