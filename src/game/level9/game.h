#pragma once

#include "game/core/level.h"

class LevelSecret;
class NightPlants;

/// The swamp's edge: a giant trunk whose far end is rotten. Tobrin falls into its hollow, finds a pitcher there, and
/// brings water to the dry sprout that leads on.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void createSecret(const std::string& secretName) override;
    void cheat(int key) override;
    void addNightPlants();
    void addActions();

    // What goes on by itself.
    void startIdling();
    stage::Story woodGivesWay();
    stage::Story ringsSpread();
    stage::Story bugFlees();
    stage::Story firstButterfly();
    stage::Story secondButterfly();
    stage::Story flyToWeb();

    // What the hero does.
    stage::Story arrive();
    stage::Story knock();
    stage::Story useSprout();
    stage::Story tryToClimb();
    stage::Story waterSprout();
    stage::Story climbOut();
    stage::Story fallInside();
    stage::Story jumpInside();
    stage::Story climbUp();
    stage::Story takePitcher();
    stage::Story takeWater();
    stage::Story waterBud();
    stage::Story useWeb();
    stage::Story touchWeb();
    stage::Story freeButterfly();

    /// Exactly there, along the way of the place where he is.
    stage::Wait goTo(stage::Point target);
    /// A part of a clip shows what he does, with its sound. He's at `end` afterwards, and gets there unseen in `time`.
    stage::Story does(std::string clipName, int from, int to, std::string sound);
    void moveUnseen(stage::Point end, double time);
    void appear(stage::Point at);
    void carryWater(bool carry);
    void enterHollow(double musicTime);
    void leaveHollow();
    void showHollow(bool show, double time);
    bool near(stage::Point place) const;
    bool onRottenWood() const;

    bool inHollow = false;
    bool hasWater = false;
    bool woodShakes = false;  ///< he can fall through it
    bool holeOpen = false;
    bool sproutGrown = false;
    bool budGrown = false;
    enum class Web { empty, caught, torn } web = Web::empty;

    Area *sprout, *bud;
    NightPlants *farPlants, *nearPlants;
    LevelSecret* secret = nullptr;
    stage::Clip* flower = nullptr;
    SingleSound *musicInside, *waterfall, *humInside;
    double musicVolume, waterfallVolume;
};
