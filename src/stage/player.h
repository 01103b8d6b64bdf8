#pragma once

#include "stage/stage.h"

#include <functional>
#include <memory>
#include <string>

namespace stage {

class Window;

/// Plays the game in tests: taps like a player, waits in game time, as fast as the processor allows.
class Player {
public:
    /// With `sees` it opens a hidden window now. Pictures that were loaded before there was one can't be seen.
    explicit Player(Stage& stage, bool sees = false);
    ~Player();

    bool usesFinger = false;  ///< instead of the mouse

    /// Presses and releases at a point of the design area, two ticks apart.
    void tap(Point at);
    /// Taps the middle of an object of that name, which must be the one that takes the touch there; waits for that as
    /// long as `patience` says. False, after a log line, if it's missing, hidden or covered.
    bool tap(const char* name, double patience = 0);
    bool tap(DisplayObject& object);
    void move(Point to);
    void press(Point at);
    void release(Point at);
    void drag(Point from, Point to, int ticks = 20);
    void key(int keyCode, int charCode = 0, bool ctrl = false);

    void run(double seconds);
    /// Runs until the condition holds; false, after a log line with `what`, when the game time is over first.
    bool waitFor(const std::function<bool()>& condition, double seconds, const std::string& what);

    DisplayObject* find(const std::string& name) const;
    /// The display tree as text, a line each: type, name, place, size, state.
    std::string tree() const;
    /// Writes the current picture. Without a window it opens a hidden one.
    bool picture(const std::string& path, int width = 1920, int height = 1080);

private:
    bool open();
    int pointer() const { return usesFinger ? 1 : 0; }

    Stage& stage_;
    std::unique_ptr<Window> window_;
};

}  // namespace stage
