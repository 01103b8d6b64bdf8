#pragma once

#include "game/level2_1/floor.h"

class LabComputer;
class Professor;
class SingleSound;

/// The ground floor, where the professor works. He lets the hero out in return for a tomato.
class Lab : public Floor {
public:
    /// `showFilm` plays what the professor has on his computer.
    explicit Lab(std::function<void()> showFilm);

    stage::Story robotComes();
    stage::Story greet();
    stage::Story startWork();

    bool folderIsNeeded = false;  ///< the hero stands before the greenhouse and doesn't know its number

private:
    // The professor at his desk.
    stage::Story scanHero();
    stage::Story wakeStation();
    stage::Story turn(std::string fan, double degrees);
    void hint();
    stage::Story think(std::string bubble);
    bool thinking() const;

    // The way out.
    bool canGiveTomato() const;
    stage::Story giveTomato();
    stage::Story takeFright();
    stage::Story cook();
    stage::Story powerDoor();
    stage::Story sayGoodbye();
    stage::Story leave();

    Professor* professor;
    LabComputer* computer;
    SingleSound* workSound;

    enum class Work { none, waitsForTomato, hasTomato, done } work = Work::none;
};
