#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/pathmap.h"
#include "game/core/level.h"

#include <vector>

class Album;
class ComponentDriadaTail;
class House;
struct HouseData;
class LakesidePlace;

/// Where one goes from the coast to the village: the last point inside the picture and one outside of it, and where the
/// dryad waits for her entrance.
struct Gate {
    stage::Point inside, outside, driadaOutside;
};

/// The ground of a place on the lake.
struct Ground {
    const PathMap& way;  ///< as all ways, under the feet
    const PathMap& driadaWay;
    const std::vector<stage::Rect>& floor;
    Gate gate;
    double farY = 0, nearY = 0;  ///< between these heights of an actor ...
    double farScale = 1;         ///< ... he grows from this size to his full one
    bool flowers = false;        ///< spring up around the dryad's feet
};

/// A level on the lake, with its coast and its village, by day or by night.
class LakesideLevel : public BasicLevel {
public:
    Driada* driada = nullptr;
    Album* album = nullptr;        ///< the farmer's photographs
    const House* house = nullptr;  ///< that the hero is in; null: he's outdoors

    /// She goes after the hero, on the ways of the place where they are.
    void driadaFollows();
    /// Goes near a part of the scene that lies so far from the middle of the screen; null: back.
    void lookNear(const stage::Point* view);

protected:
    using BasicLevel::BasicLevel;
    /// Hero, dryad, parallax, camera. The places come after it.
    void init() override;
    void updateScene() override;

private:
    LakesidePlace* place() const;

    ComponentDriadaTail* trail_ = nullptr;
};

/// The coast or the village.
class LakesidePlace : public Location {
public:
    LakesidePlace(LakesideLevel& game, std::string name, const Ground& ground, const LocationSounds& heard);

    /// Brings the hero and the dryad from here to the other place, over the edge of the picture.
    stage::Story goTo(LakesidePlace& place) { return goTo(place, place.ground.gate.inside); }
    /// The same, and walks in there as far as `arrival`.
    stage::Story goTo(LakesidePlace& place, stage::Point arrival);

    const Ground& ground;

protected:
    /// A house's door, from outside.
    template <class Action>
    Area* addWayIn(const char* house, const ActionSpot& spot, Action action,
                   std::function<bool()> condition = nullptr) {
        return addEntry(house, spot, std::move(action), whileOutdoors(std::move(condition)));
    }
    /// The way out of it, which leads also over a step beside the spot. Where the house is a single room, all around it
    /// leads out, too.
    template <class Action>
    Area* addWayOut(const char* house, const ActionSpot& spot, const stage::Rect& step, Action action,
                    std::function<bool()> condition, const stage::Rect* room = nullptr) {
        if (room) addWayAround(house, *room, action, condition);
        Area* area = addEntry(house, spot, std::move(action), std::move(condition));
        area->addPart(step);
        return area;
    }
    /// The hero is here and not in a house.
    bool outdoors() const;
    /// An action for which he must be outdoors.
    template <class Action>
    Area* addOutdoorAction(const ActionSpot& spot, Action action, std::function<bool()> condition = nullptr) {
        return addAction(spot, std::move(action), whileOutdoors(std::move(condition)));
    }

    /// A tap there leads to a point from which the hero hides nobody.
    Area* addDetour(const ActionSpot& spot, stage::Point to, std::function<bool()> condition = nullptr);

private:
    friend House;
    std::function<bool()> whileOutdoors(std::function<bool()> condition) const;

    LakesideLevel& game_;
};

/// A house that the hero can go into. Its room is a part of the scene's picture, behind a front that fades.
struct HouseData {
    stage::Point outside, inside;      ///< before the door and behind it
    stage::Point view;                 ///< how far the room lies from the middle of the screen
    std::vector<const char*> front{};  ///< things of the place that hide the room
    std::vector<const char*> room{};   ///< what is seen only while he's in: lights, the darkness around
    const char* sound = nullptr;       ///< heard in it over and over
    bool facesLeft = false;            ///< as he stands in it

    /// The same house with what a level has there besides.
    HouseData with(const std::vector<const char*>& moreFront, const std::vector<const char*>& moreRoom,
                   const char* itsSound = nullptr) const;
};

class House {
public:
    House(LakesideLevel& game, LakesidePlace& place, HouseData data);

    stage::Story enter();
    stage::Story leave();
    bool heroIn() const { return game_.house == this; }

    // What fades with the things that the data names.
    void addToFront(stage::DisplayObject* object) { front_.push_back(object); }
    void addToRoom(stage::DisplayObject* object);

private:
    stage::Wait walk(stage::Point to) const;
    void show(bool room);

    LakesideLevel& game_;
    LakesidePlace& place_;
    const HouseData data_;
    std::vector<stage::DisplayObject*> front_, room_;
    SingleSound* const sound_;
    bool followed_ = false;  ///< the dryad, before he went in
};
