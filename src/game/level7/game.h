#pragma once

#include "game/core/level.h"

class Minigame;
class MinigameFlyRobots;
class MoveArea;
class Robo;

/// The passage of pipes: the robot lifts Tobrin onto a platform, where he finds a rod that opens the pipe. What is at
/// its other end lets them through only once the block of electricity on the road has blown up.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void createSecret(const std::string& secretName) override;
    void addRobot();
    void addActions();
    void cheat(int key) override;

    // What goes on by itself.
    stage::Story hover(stage::Clip* fireflies, double least, double most);
    stage::Story showLock();
    stage::Story holdLift();
    stage::Story feast(PlayedSound music);
    stage::Story smoke();
    stage::Story fight();

    // What the hero does.
    stage::Story arrive();
    stage::Story rideUp();
    stage::Story rideDown();
    stage::Story pushBox();
    stage::Story throwStick();
    stage::Story fetchStick();
    stage::Story usePipe();
    stage::Story robotForcesDoor(const char* sound, int from, int to);
    stage::Story tryDoor();
    stage::Story openDoor();
    stage::Story enterPipe();
    stage::Story watchFeast();
    stage::Story leavePipe();
    stage::Story shakeHead();
    stage::Story useLock();
    stage::Story blowUp();
    stage::Story escape();

    /// A part of a clip shows what he does, and he is at its end afterwards; unseen he gets there in `time`.
    stage::Story does(stage::Clip* clip, int from, int to, stage::Point end, double time);
    /// The music fades with the view.
    stage::Story goDark(const char* music);
    stage::Story lookAt(double x, const char* music);
    void robotFollows();
    void setRobotsStick(bool with);
    void setDoorOpen(bool open);
    void dropStick();
    void skipFeast();

    Robo* robot;
    Minigame* ringLock;
    MinigameFlyRobots* lights = nullptr;
    MoveArea* platformFloor;
    Area* pipe;
    SingleSound *blockHum, *feastMusic, *liftIdle;

    enum class Place { road, platform, pipeEnd } place = Place::road;
    enum class Stick { above, below, withRobot, used } stick = Stick::above;
    bool boxPushed = false;
    bool robotHoldsLift = false;
    bool doorOpen = false;
    bool feastSeen = false;  ///< the ring lock works from then on
    bool blockBroken = false;
    bool noteLies = false;  ///< the fly-robots have lost it
};
