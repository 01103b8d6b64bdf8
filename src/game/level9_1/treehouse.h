#pragma once

#include "game/level9_1/game.h"

#include <vector>

class BookCloseUp;
class Chandelier;
class ChestLock;
class TeaTable;

/// The room of the man of the forest. He's ill; the right tea heals him, and then they drink one together until night.
class TreeHouse : public Location {
public:
    explicit TreeHouse(Game& game);

    // The door to the clearing.
    stage::Story goIn();
    stage::Story goOut();

    bool manNeedsHerbs() const { return man == Man::ill; }
    stage::Story sleepTillNight();
    /// The hero has its key.
    void openBackDoor();
    void turnToNight();
    void openBook();  ///< for trials

private:
    enum class Man { ill, drinks, makesTea, waits, asleep };

    void addActions();

    stage::Story passDoor(stage::Point to);
    void fadeRoom(double alpha, double delay);
    void darkenOutside(double darkness);
    void listen();
    stage::Story showOutside();

    stage::Story useChest();
    stage::Story takeBundle();
    stage::Story readBook();
    stage::Story tryAxe();
    stage::Story tryBroom();
    stage::Story tryOut(stage::Point from, std::string clipName);

    stage::Story useBackDoor();
    stage::Story leaveForGood();

    // The man and his tea.
    void manIsIll();
    stage::Story manHasFever();
    stage::Story hideFever();
    stage::Story useTable();
    stage::Story askForHerbs();
    stage::Story brewTea();
    stage::Story takeWater();
    stage::Story heatPot();
    stage::Story manDrinks(bool heals);
    stage::Story manMakesTea();
    stage::Story tellOfKey();
    stage::Story drinkTogether();

    Game& game;
    ChestLock* lock;
    TeaTable* tea;
    BookCloseUp* book;
    SingleSound *music, *fire, *snoresInChair, *snoresInBed;
    std::vector<Chandelier*> chandeliers;
    Area* backDoor;

    Man man = Man::ill;
    bool visited = false;
    bool barrelOpen = false;
};
