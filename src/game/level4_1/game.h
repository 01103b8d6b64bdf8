#pragma once

#include "game/legacy/legacylevel.h"

class ButtonSkip;
class DoorConsole;
class MagnetCrane;
class MinigameMagnet;
class PopUp;
class Robo;

/// The yard before the locked gate: Tobrin raises the alarm, an owl steals the guard's card, and with the magnet crane
/// he gets it.
class Game : public LegacyLevel {
public:
    Game();

private:
    void init() override;
    void addActions();
    void addHelp();

    // What goes on by itself.
    stage::Story opening();
    stage::Story moveGate(bool open);
    stage::Story serveGate();
    stage::Story sweep(bool accepted);
    void setSiren(bool on);
    stage::Story silenceSiren();
    stage::Story loseCard();
    stage::Story blink(stage::Point at);
    stage::Story fetchBomb();

    // What the hero does.
    stage::Story arrive();
    stage::Story enterBooth();
    stage::Story leaveBooth();
    stage::Story driveCrane();
    stage::Story missCard();
    stage::Story lookAtMagnet();
    stage::Story takeCard(stage::Point at);
    stage::Story useConsole();
    stage::Story insertCard();
    stage::Story openConsole();
    stage::Story tryGate();
    stage::Story flee();
    stage::Story hide();
    stage::Story leave();

    void passBehindRail(bool behind);
    MoveData robotOn(const PathMap& way) const;
    void robotFollows();
    void sendRobot(stage::Point to);

    Robo* robot;
    MagnetCrane* crane;
    MinigameMagnet* craneConsole;
    DoorConsole* gateConsole;
    Area* console;  ///< opens it
    PopUp* help;
    ButtonSkip* skip;
    SingleSound* alarm;

    bool inBooth = false;
    bool seated = false;  ///< at the crane's console
    /// The guard has the card until the first alarm.
    enum class Card { withGuard, withOwl, lies, withHero, inSlot } card = Card::withGuard;
    int gateUsers = 0;  ///< who wants the gate open
    bool gateOpen = false;
    bool admitted = false;  ///< the gate has accepted the card
};
