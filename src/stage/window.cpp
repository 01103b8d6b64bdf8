/*
 * Opens an SDL window with an OpenGL context, then turns real time into stage ticks, pictures and
 * input. Window::open gives up with a message when the display, the context or the OpenGL version
 * falls short, and Native's destructor clears away what exists by then. run() takes input,
 * advances the stage by the ticks that are due and paints after them. Painting and input both go
 * through viewport(), so a click lands on what is drawn there.
 */
#include "stage/window.h"

#include "stage/card.h"
#include "stage/loader.h"
#include "stage/log.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace stage {

static constexpr int samples = 4;
// Major version times ten plus the minor one, the form in which epoxy_gl_version() answers.
static constexpr int oldestOpenGl = 33;
static constexpr int mostTicksAtOnce = 4;
static constexpr int picturesAfterInput = 15;  // while the game stands still
static constexpr int longestRest = 100;        // milliseconds
static constexpr double tick = 1.0 / ticksPerSecond;

struct Window::Native {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    SDL_Cursor* arrow = nullptr;
    SDL_Cursor* hand = nullptr;
    bool hidden = false;
    // What the window really does; the stage holds the wish, and followStage() compares the two.
    bool fullScreen = false;
    SDL_Rect windowed{};                  ///< where it was before it filled the screen
    std::map<SDL_FingerID, int> fingers;  ///< those that are down, with their touches' ids
    int lastFinger = 0;
    bool video = false;

    ~Native() {
        // The order matters: the card code is told while its context still exists, and the context
        // goes before the window, the window before the video subsystem.
        if (context) {
            card::windowClosed();
            SDL_GL_DeleteContext(context);
        }
        SDL_FreeCursor(arrow);
        SDL_FreeCursor(hand);
        if (window) SDL_DestroyWindow(window);
        if (video) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    bool open(const Options& options, int sampleCount) {
        // SDL reads these attributes when it creates the window, so another sample count needs a
        // new window and not just a new context.
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, sampleCount > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, sampleCount);
        const Uint32 kind =
            SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (options.hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE);
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                                  options.height, kind);
        if (window) context = SDL_GL_CreateContext(window);
        // The exchange also empties the pointer, so a second attempt starts afresh and the
        // destructor doesn't destroy this window again.
        if (!context && window) SDL_DestroyWindow(std::exchange(window, nullptr));
        return context;
    }

    /// The window itself takes the screen's size too: where no window manager runs, nobody else would give it that.
    bool changeFullScreen(bool full) {
        if (!full) {
            if (SDL_SetWindowFullscreen(window, 0)) return false;
            SDL_SetWindowSize(window, windowed.w, windowed.h);
            SDL_SetWindowPosition(window, windowed.x, windowed.y);
            return true;
        }
        // Saved before anything moves, since the lines below change both place and size.
        SDL_GetWindowPosition(window, &windowed.x, &windowed.y);
        SDL_GetWindowSize(window, &windowed.w, &windowed.h);
        SDL_Rect screen;
        if (SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &screen) == 0) {
            SDL_SetWindowPosition(window, screen.x, screen.y);
            SDL_SetWindowSize(window, screen.w, screen.h);
        }
        return SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP) == 0;
    }
};

static void setIcon(SDL_Window* window, const std::string& path) {
    const auto file = readFile(path);
    if (!file) return report("window", path + ": no icon there");
    const auto picture = readPicture(*file, path);
    if (!picture) return;
    // The surface only borrows these bytes, so they must live until it is freed.
    Bytes rgba = straightColors(*picture);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(rgba.data(), picture->width, picture->height, 32,
                                                              4 * picture->width, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

std::unique_ptr<Window> Window::open(Stage& stage, const Options& options) {
    const auto refuse = [&](const std::string& reason) {
        report("window", reason);
        if (!options.hidden)
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, options.title.c_str(), reason.c_str(), nullptr);
        return nullptr;
    };
    if (card::window()) return refuse("there's a window already");
    auto native = std::make_unique<Native>();
    native->hidden = options.hidden;
    // SDL picks its driver during initialisation, so the hint has to stand before that call and is
    // reset right after it.
    if (options.hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    // With both off, one press doesn't reach the stage twice, as a finger and as a mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    native->video = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (options.hidden) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    // Left to itself SDL falls back to drivers that nobody sees.
    const bool unseen = native->video && !options.hidden && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
                        !SDL_strstr("x11 wayland KMSDRM", SDL_GetCurrentVideoDriver());
    // SDL counts such a fallback as a success and leaves no reason, so this puts one where
    // SDL_GetError() finds it.
    if (unseen) SDL_SetError("neither X11 nor Wayland answers");
    if (!native->video || unseen)
        return refuse(text("The game found no display to open its window on (", SDL_GetError(), ")."));

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, oldestOpenGl / 10);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, oldestOpenGl % 10);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    if (!native->open(options, samples) && !native->open(options, 0))
        return refuse(text("The game needs a graphics card with OpenGL 3.3 (", SDL_GetError(), ")."));
    if (epoxy_gl_version() < oldestOpenGl)
        return refuse(text("The game needs OpenGL 3.3; this graphics card offers ", epoxy_gl_version() / 10, ".",
                           epoxy_gl_version() % 10, "."));
    // With 1 the swap waits for the display, which helps to pace run(); a hidden window doesn't
    // wait.
    SDL_GL_SetSwapInterval(options.hidden ? 0 : 1);
    if (!options.icon.empty()) setIcon(native->window, options.icon);
    native->arrow = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW);
    native->hand = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
    card::windowOpened();

    // This only states the wish; followStage() below carries it out before the first picture.
    if (options.fullScreen) stage.fullScreen = true;
    if (options.sound) stage.mixer.open();
    std::unique_ptr<Window> window(new Window(stage, std::move(native)));
    window->followStage();
    return window;
}

Window::Window(Stage& stage, std::unique_ptr<Native> native) : stage_(stage), native_(std::move(native)) {}

Window::~Window() {
    // The body runs before native_ is destroyed, so the mixer closes first. The stage is held by
    // reference and must outlive the window.
    stage_.mixer.close();
}

Rect Window::viewport(int width, int height) {
    // One side fills the window and the other follows from the design's proportions; what remains
    // is halved into equal bars.
    const double w = std::min<double>(width, height * designWidth / designHeight);
    const double h = std::min<double>(height, width * designHeight / designWidth);
    return {(width - w) / 2, (height - h) / 2, w, h};
}

int Window::ticksFor(double passedSeconds, double& rest) {
    rest += std::max(passedSeconds, 0.0);
    // At 60 ticks a second 0.04 s are 2.4 ticks: 2 are due and about 0.0067 s stay in `rest`. The
    // small addend saves a tick that rounding left just short of whole; `rest` can then fall a
    // hair below zero, hence the max further down.
    const double due = std::floor(rest / tick + 1e-6);
    if (due > mostTicksAtOnce) {
        // Six ticks due become four, and the fraction goes too, or the backlog would keep growing
        // on a slow machine.
        rest = 0;
        return mostTicksAtOnce;
    }
    rest = std::max(rest - due * tick, 0.0);
    return static_cast<int>(due);
}

/// On a display with about 60 pictures a second each shows one tick, though their times waver. What was rounded off is
/// made up for when it amounts to a tick.
static double steadied(double passed, double& roundedOff) {
    // At 60 ticks a second, times from 12.5 to about 20.8 ms count as one tick; others pass
    // unchanged and leave the sum alone.
    if (std::abs(passed - tick) > tick / 4) return passed;
    roundedOff += passed - tick;
    // Pictures of 16.9 ms are 0.23 ms too long each; the 72nd brings the sum above 16.67 ms and
    // yields two ticks' worth. With pictures that are too short the sum turns negative, and in the
    // end one yields about nothing.
    return std::abs(roundedOff) < tick ? tick : tick + std::exchange(roundedOff, 0);
}

void Window::run() {
    const auto now = [] {
        return static_cast<double>(SDL_GetPerformanceCounter()) / static_cast<double>(SDL_GetPerformanceFrequency());
    };
    double last = now(), rest = 0, roundedOff = 0;
    int picturesDue = 0;
    while (!stage_.quit) {
        // takeInput() stands first so that the queue is emptied even while the game runs. Once
        // paused, the count runs down unless input sets it again.
        if (takeInput() || !stage_.paused) picturesDue = picturesAfterInput;
        const double time = now();
        const int ticks = ticksFor(steadied(time - std::exchange(last, time), roundedOff), rest);
        for (int i = 0; i < ticks && !stage_.quit; ++i) stage_.tick();
        if (picturesDue == 0) {
            // Nothing is left to draw, so it sleeps until an event comes or the time is up. The
            // null leaves the event in the queue for takeInput().
            SDL_WaitEventTimeout(nullptr, longestRest);
        } else if (ticks) {
            --picturesDue;
            followStage();
            paint();
        } else {
            SDL_Delay(1);
        }
    }
}

void Window::paint() {
    int width = 0, height = 0;
    // These are real pixels, which can outnumber window units on a dense display; takeInput()
    // works in window units, as SDL's mouse events do.
    SDL_GL_GetDrawableSize(native_->window, &width, &height);
    stage_.painter.paint(stage_.root, width, height, viewport(width, height));
    SDL_GL_SwapWindow(native_->window);
}

void Window::followStage() {
    if (native_->hidden) return;
    if (stage_.fullScreen != native_->fullScreen) {
        if (!native_->changeFullScreen(stage_.fullScreen)) {
            report("window", text("can't change to or from full screen: ", SDL_GetError()));
            // Takes the wish back, or the attempt and its message would repeat at every picture.
            stage_.fullScreen = native_->fullScreen;
        }
        native_->fullScreen = stage_.fullScreen;
    }
    SDL_ShowCursor(stage_.pointerVisible ? SDL_ENABLE : SDL_DISABLE);
    SDL_Cursor* cursor = stage_.pointerShape == Stage::PointerShape::hand ? native_->hand : native_->arrow;
    if (cursor != SDL_GetCursor()) SDL_SetCursor(cursor);
}

static KeyEvent keyEvent(const SDL_Keysym& pressed) {
    const auto code = [](SDL_Keycode letter) { return letter >= 'a' && letter <= 'z' ? letter - 'a' + 'A' : letter; };
    SDL_Keycode letter = pressed.sym;
    // A keyboard for another script has the Latin letters at their usual places.
    if (letter > 0x7F && pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z)
        letter = 'a' + pressed.scancode - SDL_SCANCODE_A;

    KeyEvent event{0, 0, (pressed.mod & KMOD_ALT) != 0, (pressed.mod & KMOD_SHIFT) != 0,
                   (pressed.mod & KMOD_CTRL) != 0};
    switch (letter) {
        // These keys carry SDL's scancode bit instead of a character and need cases of their own;
        // Escape and space arrive as 27 and 32 and pass through the default.
        case SDLK_END:
            event.keyCode = key::end;
            break;
        case SDLK_LEFT:
            event.keyCode = key::left;
            break;
        case SDLK_UP:
            event.keyCode = key::up;
            break;
        case SDLK_RIGHT:
            event.keyCode = key::right;
            break;
        case SDLK_DOWN:
            event.keyCode = key::down;
            break;
        default:
            if (letter & SDLK_SCANCODE_MASK) break;
            event.keyCode = code(letter);
            // Shift and Caps Lock cancel each other: the A key gives 65 with one of them and 97
            // with both or neither, while keyCode stays 65.
            event.charCode = event.shift != ((pressed.mod & KMOD_CAPS) != 0) ? code(letter) : letter;
    }
    return event;
}

bool Window::takeInput() {
    int width = 0, height = 0;
    SDL_GetWindowSize(native_->window, &width, &height);
    const Rect area = viewport(width, height);
    // The reverse of viewport(): it takes off the bar, then scales back. Points on the bars come
    // out beyond the design area.
    const auto onStage = [&](double x, double y) {
        return Point{(x - area.x) * designWidth / area.width, (y - area.y) * designHeight / area.height};
    };
    auto& fingers = native_->fingers;
    SDL_Event event;
    bool any = false;
    // SDL gives a finger's place as a share of the window, from 0 to 1.
    const auto touched = [&] { return onStage(event.tfinger.x * width, event.tfinger.y * height); };
    while (SDL_PollEvent(&event)) {
        any = true;
        const SDL_FingerID finger = event.tfinger.fingerId;  // of touch events only
        switch (event.type) {
            case SDL_QUIT:
                stage_.quit = true;
                break;
            case SDL_MOUSEMOTION:
                stage_.pointerMoved(0, onStage(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    stage_.pointerPressed(0, onStage(event.button.x, event.button.y));
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    stage_.pointerReleased(0, onStage(event.button.x, event.button.y));
                break;
            case SDL_FINGERDOWN:
                // Each touch gets a new id, counted from 1 because 0 is the mouse.
                stage_.pointerPressed(fingers[finger] = ++native_->lastFinger, touched());
                break;
            case SDL_FINGERMOTION:
                // Without this check operator[] would add an unknown finger with id 0, and its
                // moves would pass for the mouse's.
                if (fingers.contains(finger)) stage_.pointerMoved(fingers[finger], touched());
                break;
            case SDL_FINGERUP:
                if (fingers.contains(finger)) stage_.pointerReleased(fingers[finger], touched());
                fingers.erase(finger);
                break;
            case SDL_MOUSEWHEEL: {
                const bool flipped = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED;
                stage_.wheelTurned(flipped ? -event.wheel.preciseY : event.wheel.preciseY);
                break;
            }
            case SDL_KEYDOWN:
                if (!event.key.repeat) stage_.keyPressed(keyEvent(event.key.keysym));
                break;
            case SDL_KEYUP:
                stage_.keyReleased(keyEvent(event.key.keysym));
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) stage_.activated(true);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) stage_.activated(false);
                break;
            default:
                break;
        }
    }
    return any;
}

}  // namespace stage
