#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/movement.h"
#include "game/core/location.h"

#include <optional>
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

/// Takes the taps that nothing else wants: on things out of reach, and beside the floors. The walkers go as near as an
/// enabled floor lets them. A tap on a thing that can't take it yet counts as soon as it can, until the walker has come
/// and stood for a moment; so does one that comes some seconds before he's free. The next tap replaces it, and a story
/// that takes him drops it.
class Floors {
public:
    explicit Floors(stage::DisplayObject* behindAll);

    void add(MoveArea* floor) { floors_.push_back(floor); }
    /// Its taps too are for the floors.
    void addGround(stage::DisplayObject* ground);
    /// What he can do there is worth a walk. Where two overlap, the later one is meant.
    /// `usable` says whether he could use it if he were free and near.
    void addThing(Area* thing, std::function<bool()> usable) { things_.push_back({thing, std::move(usable)}); }

    /// Gives the tap to a thing there that was enabled between press and release, if there's one.
    bool openedUnder(stage::Point tap);
    /// A floor has sent him to this point of the stage.
    void sent(stage::Point tap);
    /// A tap on a thing begins an action.
    void begins(Area* thing, stage::Point tap) {
        begun_ = {thing, inScene(tap)};
        repeated_ = false;
    }
    /// Whether the player has tapped it again since; asking forgets it.
    bool repeated() { return std::exchange(repeated_, false); }
    /// That action only brings him nearer: its tap is also meant for what he can use then.
    void comesNearer() { sent(onStage(begun_.at)); }
    /// That action was a part of the way: he goes on to what was tapped, and uses it.
    void goOn();
    /// The player wants something else.
    void pressed(stage::Point at);
    /// The hero has come or done what he was sent for, and the pointer still lies there: the boots would only hide him.
    bool heroCame() const { return heroCame_; }

private:
    struct Thing {
        Area* area;
        std::function<bool()> usable;
        stage::Point hit{};  ///< where the tap was
    };
    struct Wish {
        std::vector<Thing> things;  ///< under the tap
        stage::Point at;            ///< in the scene
        const Location* location;
        bool sent;                ///< he's on his way; else he wasn't free
        int patience;             ///< frames
        stage::Point lastSeen{};  ///< the walker
    };

    /// Null when all are disabled.
    MoveArea* nearestFloor(stage::Point onStage) const;
    void take(const stage::Touch& touch);
    void wish(stage::Point tap, bool sent);
    void forget() { wish_.reset(); }
    void follow();
    bool fulfil();
    /// The tap is on what he's busy with.
    bool repeats(stage::Point tap) const;
    static stage::Point inScene(stage::Point onStage);
    static stage::Point onStage(stage::Point inScene);

    std::vector<TouchableObject*> grounds_;
    std::vector<MoveArea*> floors_;
    std::vector<Thing> things_;
    std::optional<Wish> wish_;
    stage::Point pointerThen_{anywhere, anywhere};  ///< when the player last pressed, or the hero was busy
    bool heroCame_ = false;
    bool repeated_ = false;
    struct {
        Area* thing = nullptr;
        stage::Point at{anywhere, anywhere};  ///< in the scene
    } begun_;                                 ///< the tap that began the last action
};
