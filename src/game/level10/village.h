#pragma once

#include "game/level10/game.h"

class Area;
class Loft;

/// The village by day. The crone's soup lacks a pumpkin, a fish and salt. The pumpkin needs water and a garden without
/// a monster, which flees only from the herbalist's brew, for which the farmer has the flask; the chief sleeps beside
/// his salt. The soup is for the old stone.
class Village : public LakesidePlace {
public:
    explicit Village(Game& game);
    /// As if the crone had all but the salt.
    void letOpenChiefsHouse();

private:
    void addFloors();
    void addActions();
    void addInsects();
    stage::Story goToCoast();
    stage::Story lampsGlow();

    // The farmer: villagers.cpp, as the others.
    stage::Story enterFarmersHouse();
    stage::Story leaveFarmersHouse();
    bool farmerTalks() const;
    stage::Story talkToFarmer();
    stage::Story getFlask();
    stage::Story getShovel();
    stage::Story farmerGoesToField();
    void farmerSits();

    // The herbalist.
    stage::Story knock();
    stage::Story giveFlask();
    stage::Story getBrew();
    stage::Story brew();

    // The crone.
    bool croneListens() const;
    stage::Story talkToCrone();
    stage::Story giveToCrone(Game::Load ingredient);
    stage::Story croneAdds(int from, int to);
    stage::Story croneScolds();
    void croneCheers();
    stage::Story croneCalls(int from, int to);
    void croneCooks();

    // The chief.
    stage::Story useChiefsDoor();
    stage::Story tryChiefsDoor();
    stage::Story openChiefsDoor();
    void listenToChief();
    stage::Story takeSalt();

    // The garden: garden.cpp.
    stage::Story useGarden();
    stage::Story fleeFromMonster();
    stage::Story cleanGarden();
    stage::Story monsterGoes();
    void monsterLurks();
    stage::Story useWormsBed();
    stage::Story usePumpkinBed();
    stage::Story waterPumpkin();
    stage::Story takePumpkin();
    stage::Story useThing(Area* thing, stage::Point from, stage::Point driadaFrom, std::string sound);

    // The old stone: ending.cpp.
    stage::Story leaveChiefsHouse();
    stage::Story warnOfStone();
    void gatherAtStone();
    stage::Story feedStone();
    stage::Story leaveLevel();

    enum class Farmer { sits, runs, works };
    /// What he has told while he sits.
    enum class Told { nothing, monster, flask };
    enum class Herbalist { idle, brews, hasBrew };
    enum class Crone {
        cooks,
        calls,  ///< scolds or cheers
        adds    ///< to the soup, and isn't to be disturbed until the pot has it
    };
    enum class Door { locked, canOpen, open };
    enum class Pumpkin { thirsty, ripe, taken };

    Game& game;
    House *farmersHouse, *chiefsHouse;
    Loft* loft;
    Area *chiefsDoor, *axe, *barrow;
    SingleSound *farmerHums, *potBubbles, *stoneHums;

    Farmer farmer = Farmer::sits;
    Told told = Told::nothing;
    Herbalist herbalist = Herbalist::idle;
    Crone crone = Crone::cooks;
    Door door = Door::locked;  ///< of the chief's house
    Pumpkin pumpkin = Pumpkin::thirsty;
    bool gardenClean = false, wormsTaken = false;
    bool potHasPumpkin = false, potHasFish = false;
    bool chiefDreamsOfStone = false;
    bool warned = false;    ///< the stone has thundered for the salt
    bool gathered = false;  ///< all are at the stone
    bool stoneFed = false;  ///< and the way on is open
};
