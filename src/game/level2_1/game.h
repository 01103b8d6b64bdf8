#pragma once

#include "game/legacy/legacylevel.h"

class Floor;
class Greenhouse;
class HelpNotebook;
class Lab;
class LiftConsole;
class Rooms;
class SimpleLift;
class StillCutscene;

/// The research station: a professor wants a tomato from the greenhouse upstairs before he opens the way out.
class Game : public LegacyLevel {
public:
    Game();

private:
    void init() override;
    void createSecret(const std::string& name) override;
    void cheat(int key) override;

    // How the scene is built.
    void addFloors();
    void addLift();
    void addNotebook();

    // The story.
    stage::Story arrive();
    stage::Story comeNearer();
    stage::Story meetProfessor();
    void getNotebook();
    stage::Story pointAtNotebook();
    void hideArrows();
    void watchFilm();

    // The lift.
    bool heroIsInLift() const;
    Floor* floorAt(const std::string& station) const;  ///< null: there's none
    stage::Story ride();
    void putHeroUnder(const char* next);
    stage::Story changeFloor(Floor& from, Floor& to);

    Lab* lab;
    Greenhouse* greenhouse;
    Rooms* rooms;
    std::vector<Floor*> floors;  ///< from the lowest
    SimpleLift* lift;
    LiftConsole* liftConsole;
    StillCutscene* film;
    HelpNotebook* professorsNotebook;
    stage::Clip* notebookArrows;

    bool liftRuns = false;
};
