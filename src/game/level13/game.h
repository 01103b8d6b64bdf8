#pragma once

#include "game/places/river/riverlevel.h"

class ComponentDriadaTail;

/// The river at peace: its stones make themselves a bridge, the herbalist is at work, a bear sits in the bush.
class Game : public RiverLevel {
public:
    Game();

private:
    void init() override;
    void createSecret(const std::string& secretName) override;
    void addBushes();
    void update();

    // What goes on by itself.
    stage::Story fly(stage::Clip* butterfly);
    stage::Story sleepLightly();
    stage::Story peek();

    // What the hero does.
    stage::Story arrive();
    stage::Story wakeBridge();
    stage::Story listen();

    ComponentDriadaTail* flowers;
    bool bridgeSet = false;
    bool heardHerbalist = false;
};
