#pragma once

#include "game/level14/floor.h"

class Turrets;
class UniDoor;

/// The hall before the lift, the laboratory, and the professor's study behind a wall of glass.
class UpperFloor : public Floor {
public:
    explicit UpperFloor(Game& base);

    /// From the hall only while the entrance is open.
    bool laboratorySeen() const;
    void wakeTurrets();
    /// Once he has given his paper away he sits down, while nobody sees it.
    void professorSitsDown();

private:
    void addDoors();
    void addActions();

    // The professor.
    stage::Story professorWaits();
    stage::Story greetEachOther();
    stage::Story professorGoesToStudy();
    stage::Story speakToProfessor();
    stage::Story takeProfessorsPaper();

    stage::Story useHologram();
    stage::Story nextHologram();

    // The animal in the cage.
    stage::Story visitAnimal();
    stage::Story refuse();
    stage::Story trade();

    /// Of the door to the study, or so far to its left.
    bool heroLeftOfStudyDoor(double distance = 0) const;

    UniDoor *entrance, *studyDoor;
    Turrets* turrets;
    Hum reactor{"obelisk_reactor_loop"}, studyHum{"mad_professor_room_loop"};

    enum { onHisWay, hasAdvice, hasPaper, hasNothing, works } professor = onHisWay;
    std::size_t hologram = 0;
    bool traded = false;  ///< a berry for half the number
};
