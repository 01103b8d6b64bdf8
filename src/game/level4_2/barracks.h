#pragma once

#include "game/level4_2/floor.h"

class DoorSensor;
class LockerCodeHelpBig;
class Lockers;

/// The floor of the way in and the way out: a lockers room, and behind it the barracks, with a hatch in their ceiling.
class Barracks : public Floor {
public:
    explicit Barracks(Game& base);

    void showLockers();

    // What is seen from other floors.
    /// Somebody looks into the barracks, and hears them, from now on.
    void reveal();
    void conceal();
    stage::Story openExit();
    bool exitIsOpen() const { return exitOpen; }

    /// He sits there with a card that opens doors.
    enum class Guard { awake, asleep, robbed, gone } guard = Guard::awake;
    /// What would let him sleep.
    stage::Story guardWishes();
    /// He says it now and then while he's awake.
    stage::Story guardMutters();
    stage::Story guardFallsAsleep();
    void guardIsRobbed();
    /// The card is missed: all run out.
    stage::Story alarm();

private:
    void addDarkness();
    void addActions();

    stage::Story useReader();
    stage::Story openLockersRoom();
    stage::Story useLockers();
    void lookAtPoster();
    stage::Story leave();
    stage::Story throwOutMushrooms();

    DoorSensor* reader;
    Lockers* lockers;
    LockerCodeHelpBig* poster;

    bool revealed = false;
    bool readerKnowsHero = false;
    bool lockersRoomSeen = false, lockersRoomOpen = false;
    bool exitOpen = false;
};
