#pragma once

#include "game/util/os/oswindow.h"
#include "stage/clip.h"

#include <array>

/// Installs the professor's program in four steps. On the second the player can refuse the adverts; the third runs by
/// itself. Closed before the end, it waits where it was.
class Installer : public OSBasicWindow {
public:
    explicit Installer(TobrinOS& os);

    bool isFinished() const { return finished_; }
    /// One of the four boxes is still ticked.
    bool withAdverts() const;
    /// For the debug mode: at once, without adverts.
    void skip();

private:
    void goTo(int step);
    stage::Story install();
    void addNext(int step, const char* picture);
    void addTick(std::size_t box);
    void leave();

    stage::Clip* pages_;
    std::array<stage::Container*, 4> steps_{};  ///< what can be pressed on each
    int step_ = 0;
    std::array<bool, 4> ticked_{true, true, true, true};
    bool finished_ = false;
};
