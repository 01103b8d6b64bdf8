#pragma once

#include "game/core/location.h"

class Game;
class PipeDoor;
class Poster;
class Robo;
class SpeechBubble;

/// The pump house. Its way out lies behind water that the robot fears, and the pump lacks its valve. Somebody who is
/// never seen leaves things on a table, whenever Tobrin isn't there, and wants a drink for them.
class PumpHouse : public Location {
public:
    explicit PumpHouse(Game& game);

    /// The hero and the robot walk in.
    stage::Story arrive();
    bool isUpLeft() const { return room == Room::upLeft; }

private:
    enum class Room { below, upLeft, upRight };
    /// How the trade with the neighbour goes.
    enum class Trade {
        unknown,
        visited,        ///< the hero has seen the neighbour's room
        bottleOffered,  ///< it stands on the table
        bottleTaken,
        bottleFilled,
        bottleGiven,
        valveOffered,
        valveTaken,
        valveUsed
    };

    void addFloors();
    void addActions();

    void robotFollows();
    stage::Story fearWater();

    // The stairs.
    stage::Story climbUp();
    stage::Story climbDown();

    // The neighbour's room.
    stage::Story crawlUp();
    stage::Story crawlDown();
    bool neighbourHides() const { return trade == Trade::unknown || trade == Trade::visited; }
    stage::Story watchHero();
    stage::Story knock();
    bool trades() const;  ///< the table is where it happens
    stage::Story duck();
    stage::Story listen();
    void offerBottle();
    void offerValve();
    stage::Story tryBattery();
    stage::Story useTable();
    stage::Story takeBottle();
    stage::Story giveBottle();
    stage::Story takeValve();
    stage::Story take(stage::Point from, std::string clipName);

    // The water.
    void runWater();
    stage::Story fillBottle();
    stage::Story usePump();
    stage::Story useValve();
    stage::Story drain();
    void setWaterSteps(bool wet);

    // The way out.
    stage::Story useExit();
    stage::Story openExit();
    stage::Story leave();

    Game& game;
    Robo* const robot;
    PipeDoor *pipeBelow, *pipeAbove;
    Poster *cookPoster, *portrait;
    SpeechBubble *fearOfWater, *needOfValve, *wishToBeAlone;
    SpeechBubble *bottleWaits, *valveWaits;  ///< in the neighbour's room
    SingleSound *waterSound, *pumpSound;
    const double waterVolume;
    stage::Quad* darkness;  ///< over the neighbour's room
    Area *exit, *hatch;

    Room room = Room::below;
    Trade trade = Trade::unknown;
    bool robotAtWater = false;   ///< it has stopped there, and can lift the hero
    bool heroIsWatched = false;  ///< through the hatch, as long as he stays in the room
    bool drained = false;
    bool exitOpen = false;
};
