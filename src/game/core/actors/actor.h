#pragma once

#include "game/core/actors/movement.h"
#include "stage/story.h"

/// How somebody keeps near another one.
struct Following {
    double farthest = 0, nearest = 0;  ///< sets off beyond the first and stops within the second
    const PathMap* way = nullptr;
    double above = 0;  ///< how much higher than the other one's feet, without a way
};

/// Who walks about in the scene: in one content while moving, in another while waiting, facing where the way goes.
/// "move_state" on its bus is "wait" or "move".
class Actor : public GameObject {
public:
    ComponentMovement move;  ///< under the key "move"
    const int footShiftY;    ///< from the position down to the feet
    stage::Point normalScale{1, 1};
    /// His own clips. What else lies in the actor stays when they are hidden.
    stage::Container* const contentContainer;

    double speed = 0;              ///< the own pace, pixels a second
    const PathMap* way = nullptr;  ///< on which goTo leads, with the feet; null: straight on

    /// Goes after somebody until stay() or goTo().
    void follow(const Actor* whom, const Following& following);
    /// No longer follows; a walk under way goes on.
    void stay() { move.pursuit(nullptr); }
    /// No longer follows, and walks there at the own pace.
    stage::Wait goTo(stage::Point target);

    /// A wait of a story for the end of a walk. If stop() or another walk comes between, the story ends there.
    stage::Wait walk(stage::Point target, const MoveData& data);

    bool moving() const { return signals.getState("move_state") == "move"; }

    virtual void turnLeft();
    virtual void turnRight();
    void turnTo(double x) { x < this->x ? turnLeft() : turnRight(); }

    void show();
    virtual void hide() { visible = false; }

    /// The contents for moving and waiting; they show at once if that's what the actor does.
    virtual void setWalkContentKey(const std::string& key);
    virtual void setStayContentKey(const std::string& key);
    /// Takes two clips as new contents for moving and waiting.
    void addWalkStayAnims(const std::string& gafWalkName, const std::string& walkKey, const std::string& gafStayName,
                          const std::string& stayKey, stage::Point pivotWalk, stage::Point pivotStay);

    /// Scales what the actor shows; the feet stay where they are.
    void setContentScale(double scale);
    double getContentScale() const { return contentContainer->scaleX; }

    /// Ends the making of every actor.
    void built();

protected:
    Actor(stage::Container* layer, int footShiftY);

    stage::Clip* addAnim(const std::string& key, const std::string& gafName);

    virtual void onWait() = 0;
    virtual void onMove() = 0;
    virtual void onShow() = 0;

    std::string walkContentKey = "walk";
    std::string stayContentKey = "stay";
};
