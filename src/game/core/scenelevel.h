#pragma once

#include "game/core/basiclevel.h"

class Driada;

/// A level with the usual scene. From the back to the front, under "level":
///   "level_bg_3", "level_bg_2", "level_content", "level_over"
/// and under "level_content":
///   "level_content_bg", "level_content_cg", "layer_hero", "level_content_og", "level_areas", "level_minigames"
/// "level_content_bg", "_cg", "_og" and "level_over" let touches through.
class SceneLevel : public BasicLevel {
protected:
    using BasicLevel::BasicLevel;

    void init() override;

    /// The hero in "layer_hero", his steps on the surfaces of the scene sounds.
    void addHero(double x, double y);
    Driada* addDriada(double x, double y);
    /// The layers move against each other while the hero goes through the scene.
    void addParallax(double width = 2020, double height = 1080);

    stage::Container* layerLevelBg3;
    stage::Container* layerLevelBg2;
    stage::Container* layerLevelContent;
    stage::Container* layerLevelContentBg;
    stage::Container* layerLevelContentCg;
    stage::Container* layerHero;
    stage::Container* layerLevelContentOg;
    stage::Container* layerLevelAreas;
    stage::Container* layerLevelMinigames;
    stage::Container* layerLevelOver;
};
