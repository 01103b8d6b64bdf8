#pragma once

#include "game/core/scenething.h"
#include "stage/clip.h"
#include "stage/geometry.h"
#include "stage/story.h"

#include <functional>
#include <limits>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

class Actor;
class ActorStepsSurface;
class Area;
class Hero;
class LayersManager;
class MoveArea;
class PathMap;
struct MoveData;
class RandomSoundsSequence;
class SingleSound;
class SoundsDefinition;

inline constexpr double anywhere = std::numeric_limits<double>::infinity();

/// Where the hero can do something once he's near enough. The area around it takes the tap.
struct ActionSpot {
    const char* name;
    double width, height;
    stage::Point at;
    double reach = anywhere;  ///< from farther away it can't be tapped
    const char* cursor = "hand";
    std::optional<stage::Point> reachedFrom = {};  ///< the point from which reach counts; none: `at`
    std::optional<stage::Point> marker = {};       ///< where its marker stands; none: in its upper part
};

/// A part of a clip that the hero plays in, in frames.
struct Performance {
    int from = 1, to = 0;   ///< 0: its last one
    int rest = 0;           ///< where the clip stays in sight afterwards; 0: it's hidden
    Actor* with = nullptr;  ///< who is seen in the clip too, and so hidden like the hero
};

/// Where an action leads to another part of the scene. What leads there and back has the same name.
struct Passage {
    std::string name{};  ///< none: he stays where he is
    bool goesOn = true;  ///< from there to what was tapped; else that was the passage itself
};

/// What is heard only there. The level names the files in its LevelFiles: `locationSounds` and `music`.
struct LocationSounds {
    std::string sounds{};  ///< a file of scene sounds, with all that it holds
    std::string music{};   ///< a piece that any file of scene sounds lists
};

/// A place of the level: the things that are seen there and the areas that can be tapped. The level itself is one,
/// which is always shown. A level of several places derives a class for each from this:
///
///     struct Coast : Location {
///         Coast() : Location("coast", {"coast_sounds", "level10_background_1"}) {
///             addThings(scene::coast);
///             addAction(scene::boat, &Coast::takeBoat);
///         }
///         stage::Story takeBoat();
///     };
///
/// Each has a part of its own in every layer, so what the story hides or stops there stays so, whatever is shown.
class Location {
public:
    /// Made in the level's init() after the hero, by make<Coast>(), and hidden until it's entered.
    explicit Location(std::string name, const LocationSounds& heard = {});
    virtual ~Location() = default;
    Location(const Location&) = delete;

    const std::string name;

    /// Shows this place instead of the one before it, with its sounds, steps and music. The hero stays where he is on
    /// the screen: the story sets his new position.
    void enter();
    void show();
    void hide();
    bool here() const { return here_; }

    /// The place's part of one of the level's layers.
    stage::Container* layer(const std::string& key);

    /// Puts each thing on top of its layer. They take no touches.
    void addThings(const std::vector<SceneThing>& things);
    /// Hides a thing where only the notebook's magnifier shows it. The lens looks for it in a rectangle around its
    /// place, which is as large as the thing unless it's given.
    void hideThing(const SceneThing& row, double width = 0, double height = 0);
    stage::DisplayObject* thing(const std::string& name) const;
    stage::Clip* clip(const std::string& name) const;
    /// Shows a clip from its first frame.
    stage::Clip* start(const std::string& name) const;

    /// Hides the hero, and who else is seen in the clip, and plays it, where the table has put it, until cutBack shows
    /// them again.
    stage::Clip* cutTo(const std::string& clipName, Actor* with = nullptr);
    void cutBack(stage::Clip* clip);
    /// What the hero does in a clip, or in a part of it, with a sound of the scene.
    stage::Story perform(std::string clipName, std::string sound, Performance part = {});
    /// Keeps the clip of what he thinks at this place seen from the hero, or as near to it as the screen shows it whole
    /// while he's on it.
    void keepBesideHero(const std::string& thought, stage::Point shift);

    /// The area alone, for a wait: co_await lift->tapped().
    Area* addSpot(const ActionSpot& spot);
    /// A tap there begins the action if the hero is free and near and the condition holds. Otherwise the tap goes to
    /// what lies below. The action is a story of the place's class, or anything that returns one; what takes no time
    /// returns nothing.
    template <class Action>
    Area* addAction(const ActionSpot& spot, Action action, std::function<bool()> condition = nullptr) {
        return addActionArea(spot, storyOf(std::move(action)), std::move(condition));
    }
    /// An action that brings him only to the next part of a way, such as a ladder. From there he goes on by himself to
    /// what was tapped, and uses it. What leads there and back has the same passage: for one tap he takes it once.
    template <class Action>
    Area* addWay(const char* passage, const ActionSpot& spot, Action action,
                 std::function<bool()> condition = nullptr) {
        return addActionArea(spot, storyOf(std::move(action)), std::move(condition), {passage});
    }
    /// An action that is such a passage itself, as a door: he stays where it leads.
    template <class Action>
    Area* addEntry(const char* passage, const ActionSpot& spot, Action action,
                   std::function<bool()> condition = nullptr) {
        return addActionArea(spot, storyOf(std::move(action)), std::move(condition), {passage, false});
    }
    /// The way out of a room, from all around it. It's unmarked: the door has the marker.
    template <class Action>
    void addWayAround(const char* passage, const stage::Rect& room, Action action, std::function<bool()> condition) {
        addAround(*addWay(passage, around(room), std::move(action), std::move(condition)), room);
    }
    /// A tap there brings him first to this point of the way, and then as near as he can to what was tapped.
    Area* addApproach(const ActionSpot& spot, stage::Point to, const PathMap& way,
                      std::function<bool()> condition = nullptr);
    /// A floor: while the hero is free and in sight and the condition holds, a tap there sends him along the way.
    MoveArea* addFloor(const std::vector<stage::Rect>& floor, const PathMap& way,
                       std::function<bool()> condition = nullptr);
    /// A floor where he goes to the tap's x on the line walkY.
    MoveArea* addFloor(const stage::Rect& floor, double walkY, std::function<bool()> condition = nullptr);

protected:
    /// The level itself.
    Location(std::string name, LayersManager& layers, Hero* const& hero);

    static void play(stage::Story story);
    /// What takes no time, as a story.
    static stage::Story atOnce(std::function<void()> deed);
    stage::Wait walkTo(stage::Point target);
    /// With his feet on the way, as far as it leads.
    stage::Wait walkTo(stage::Point target, const PathMap& way);
    /// The same, and from the way's end to the target itself.
    stage::Wait walkExactlyTo(stage::Point target, const PathMap& way);
    /// His walk to a passage. A tap elsewhere ends the story there.
    static stage::Story approach(stage::Story walk);
    /// The hero and another one walk side by side, until both have come.
    stage::Wait walkTogether(stage::Point heroTo, Actor* other, stage::Point otherTo);
    MoveData heroOn(const PathMap& way) const;

    Hero* const& hero;  ///< null until the level has one

private:
    template <class Result, class Place>
    std::function<stage::Story()> storyOf(Result (Place::*action)()) {
        return storyOf([this, action] { return (static_cast<Place*>(this)->*action)(); });
    }
    template <class F>
    requires std::is_invocable_v<F&>
    static std::function<stage::Story()> storyOf(F action) {
        if constexpr (std::is_void_v<std::invoke_result_t<F&>>)
            return [action = std::move(action)] { return atOnce(action); };
        else
            return action;
    }

    void enableFloor(MoveArea& area, std::function<bool()> condition);
    Area* addActionArea(const ActionSpot& spot, std::function<stage::Story()> action, std::function<bool()> condition,
                        const Passage& passage = {});
    static ActionSpot around(const stage::Rect& room);
    static void addAround(Area& wayOut, const stage::Rect& room);
    void addStanding(stage::DisplayObject* object, stage::Container* layer, double foot);

    LayersManager& layers_;
    const bool everywhere_;
    bool here_;
    std::map<std::string, stage::Container*> parts_;  ///< by layer
    std::vector<stage::Container*> standing_;         ///< what the actors pass before and behind, each in its own
    std::map<std::string, stage::DisplayObject*> things_;
    Actor* cutWith_ = nullptr;  ///< who is hidden with the hero

    SoundsDefinition* sounds_ = nullptr;
    SingleSound* music_ = nullptr;
    double musicVolume_ = 1;
    std::vector<RandomSoundsSequence*> ambience_;
    std::vector<ActorStepsSurface*> surfaces_;
};
