#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/movement.h"
#include "game/core/location.h"

#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

/// A floor: a tap sends the walkers to its point. While it's enabled, the cursor tells to which side they'd go.
class MoveArea : public Area {
public:
    MoveArea(stage::Container* layer, double x, double y);

    enum class Aim {
        point,  ///< the tap itself
        line    ///< the tap's x on the area's y
    };
    /// A tap less than this beside a walker doesn't send him.
    double leastDistance = 0;

    void addMoveObject(ComponentMovement& move, const MoveData& data, Aim aim = Aim::point);
    void removeMoveObject(const ComponentMovement& move);

protected:
    void update() override;
    /// All walkers, to a point of the stage.
    virtual void send(stage::Point tap);

private:
    friend class Floors;
    struct Walker {
        ComponentMovement* move;
        MoveData data;
        Aim aim;
    };
    std::vector<Walker> objects_;
};

/// Takes the taps that nothing else wants, and leads the hero to what was tapped. The last tap is his goal, and the
/// only one: the next press drops it, unless it only repeats it. A tap on a thing that can't take it yet counts as soon
/// as it can, until he has come and stood for a moment; so does one that comes some seconds before he's free. Where a
/// passage brings him nearer he takes it and goes on, but for one goal never twice, so he doesn't come back. A story
/// that takes him on his way ends it.
class Floors {
public:
    explicit Floors(stage::DisplayObject* behindAll);

    void add(MoveArea* floor) { floors_.push_back(floor); }
    /// Its taps too are for the floors.
    void addGround(stage::DisplayObject* ground);
    /// What he can do there is worth a walk. Where two overlap, the later one is meant.
    /// `usable` says whether he could use it if he were free and near.
    void addThing(Area* thing, std::function<bool()> usable, Passage passage = {});

    /// Gives the tap to a thing there that was enabled between press and release, if there's one.
    bool openedUnder(stage::Point tap);
    /// Takes the tap that this area can't take any more, if it's one of theirs.
    void closedUnder(const Area& area, const stage::Touch& touch);
    /// A floor has sent him to this point of the stage.
    void sent(stage::Point tap);
    /// A tap on a thing begins an action, unless that would lead him back.
    void begin(const Area* area, stage::Point tap, const std::function<stage::Story()>& action);
    /// Whether the player has tapped it again since; asking forgets it.
    bool repeated() { return goal_ && std::exchange(goal_->repeated, false); }
    /// The hero is still on his way to the passage: who taps elsewhere calls him back.
    void mayTurnBack(bool may) { mayTurnBack_ = may; }
    /// That action only lets him walk nearer: its tap is also meant for what he can use or reach then.
    void comesNearer();
    /// The player wants something else, unless it's the same again.
    void pressed(stage::Point at);
    /// Once a frame, after the areas: what he does for his goal.
    void follow();
    /// The hero has come or done what he was sent for, and the pointer still lies there: the boots would only hide him.
    bool heroCame() const { return heroCame_; }

private:
    struct Thing {
        Area* area;
        std::function<bool()> usable;
        Passage passage;
    };
    struct Goal {
        stage::Point at;  ///< in the scene
        const Location* location;
        int patience = 0, waited = 0;  ///< frames
        enum { waits, comes, uses } hero = waits;
        double missing = anywhere;                                   ///< from where the floors let him go
        std::vector<std::pair<const Thing*, stage::Point>> under{};  ///< what may still take the tap, and where
        std::vector<const Thing*> used{};
        bool repeated = false;
        stage::Point lastSeen{};  ///< the hero
    };

    /// Null when all are disabled.
    MoveArea* nearestFloor(stage::Point onStage) const;
    double missing(stage::Point onStage) const;
    void take(const stage::Touch& touch);
    /// The goal is this point from now on: a new one, if the press has dropped the last.
    Goal& aim(stage::Point tap);
    void lookUnder(Goal& goal) const;
    bool useWhatsThere();
    void goNearer();
    bool repeats(stage::Point tap) const;
    /// The same passage, there or back.
    static bool leadsThrough(const Thing& thing, const Thing& other) {
        return !thing.passage.name.empty() && thing.passage.name == other.passage.name;
    }
    /// He has come through there for this goal.
    bool leadsBack(const Thing& thing) const;
    /// Where he came from, a tap there meant the passage that he took: it only repeats the goal.
    bool meantWayTaken(stage::Point tap) const;
    static stage::Point inScene(stage::Point onStage);
    static stage::Point onStage(stage::Point inScene);

    std::vector<TouchableObject*> grounds_;
    std::vector<MoveArea*> floors_;
    std::deque<Thing> things_;  // stay in place
    std::optional<Goal> goal_;
    bool again_ = false;                      ///< the last press
    std::vector<const Thing*> passing_;       ///< all that leads through the passage that he's in, as he does
    std::vector<const Thing*> usableBefore_;  ///< when his last action began
    bool mayTurnBack_ = false;
    bool heroFree_ = false;                         ///< since before the areas looked
    stage::Point pointerThen_{anywhere, anywhere};  ///< when the player last pressed, or the hero was busy
    bool heroCame_ = false;
};
