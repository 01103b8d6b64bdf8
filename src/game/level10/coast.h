#pragma once

#include "game/level10/game.h"

class FishermanPaper;

/// The coast by day. The fisherman lacks worms; who brings them may enter his house, and has fish when he comes back.
class Coast : public LakesidePlace {
public:
    explicit Coast(Game& game);

    /// The hero and the dryad come from the woods.
    stage::Story arrive();
    /// The fisherman isn't here any more.
    void prepareEndScene();
    void showPaper();
    /// As if the fisherman had told all and given his tin.
    void letDigWorms();

private:
    enum class Fisherman {
        sits,      ///< and can't fish without worms
        prepares,  ///< in his house
        fishes,    ///< on the lake
        isElsewhere
    };
    /// What he has told while he sits.
    enum class Told { nothing, badFishing, worms };

    void addActions();
    stage::Story goToVillage();
    stage::Story useHouse();
    stage::Story tryDoor();

    stage::Story talkToFisherman();
    stage::Story giveWorms();
    stage::Story goFishing();
    void talkAboutCatch();
    stage::Clip* fishermanDoes(const std::string& what);
    void sit();

    stage::Story takeBucket();
    stage::Story takeWater();
    stage::Story takeFish();
    stage::Story thinkOfPumpkin();

    /// The dryad waits where the ways for her end.
    stage::Story waitAtStone();

    Game& game;
    House* house;
    FishermanPaper* paper;
    SingleSound *humming, *fire, *magic;
    Area* door;  ///< of his house

    stage::Clip* his = nullptr;  ///< the part of the fisherman's day that is seen
    Fisherman fisherman = Fisherman::sits;
    Told told = Told::nothing;
    bool houseOpen = false;
    bool bucketThere = false, fishThere = false;
    bool atStone = false;     ///< the dryad is there or on her way
    bool praisedBig = false;  ///< what the fisherman has said last about his catch
};
