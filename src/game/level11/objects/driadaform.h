#pragma once

#include "stage/clip.h"
#include "stage/clock.h"
#include "stage/story.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

class Area;
class MagicBall;

namespace scene {
struct Target;
}

/// The dryad's magic form, which floats at the broken bridge. A tap on a target sends a magic ball there, or makes a
/// stone sound.
class DriadaForm : public stage::Container {
public:
    DriadaForm();

    /// Says of each target whether it can be aimed at now.
    std::function<bool(const std::string& target)> isOpen;
    /// Where a ball flies that's meant for a target, if not to the tap itself.
    std::map<std::string, std::function<stage::Point(stage::Point)>> aims;
    /// What a ball does where it lands. Mere scenery has no entry.
    std::map<std::string, std::function<void(stage::Point)>> onHit;
    /// Of what takes several balls: whether it needs more. One tap sends them all, unless the player aims elsewhere.
    std::map<std::string, std::function<bool()>> needsMore;
    /// How many of the newest taps on a target, or on the "stones", wait until she's ready; without an entry, one.
    /// A tap on another target drops them.
    std::map<std::string, std::size_t> mostWaiting;
    /// Touches a stone, 1 to 6.
    std::function<void(int)> onStone;

    /// Above the floor, below the ways that open later.
    void addTargets();
    /// Takes a target's marker away.
    void unmark(const std::string& target);
    void dropWaiting(const std::string& target);
    void appear();
    /// Comes down, and its light fades.
    stage::Story descend();
    void hide() { visible = shadow_->visible = false; }
    void turn(bool right);

    /// Something grows where the magic falls: "grass", "tree", "water" or "rune".
    static void enchant(const std::string& ground, stage::Point at);

private:
    struct Aim {
        std::string target;
        stage::Point at;
        int tap;  ///< its number
    };
    void aim(const std::string& target, stage::Point at);
    void follow(const Aim& aim);
    void getReady();
    stage::Story shoot(Aim aim);
    stage::Story cast();
    stage::Story touch(int stone);
    void hover(bool up);
    MagicBall* freeBall();

    stage::Clip *stay_, *cast_;
    stage::Container* light_;
    stage::Image* shadow_;
    std::vector<MagicBall*> balls_;
    std::vector<Area*> targets_;
    stage::TweenRef hover_, shadowHover_;
    std::deque<Aim> waiting_;  ///< until it's ready again
    int taps_ = 0;
    bool active_ = false;
    bool ready_ = true;
    bool right_ = true;
};
