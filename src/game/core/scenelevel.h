#pragma once

#include "game/core/basiclevel.h"

class Driada;
class Robo;

/// How far the layers go to the left while the hero goes from the left end of the scene to the right.
struct ParallaxShifts {
    double bg2 = 50, content = 80, over = 100;
};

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
    Robo* addRobo(double x, double y);
    void addParallax(const ParallaxShifts& shifts = {}, double width = 2020, double height = 1080);

    // Areas in "level_areas".
    template <class Game>
    Area* addAction(const ActionSpot& spot, stage::Story (Game::*action)(), std::function<bool()> condition = nullptr) {
        const auto begin = [this, action] { return (static_cast<Game*>(this)->*action)(); };
        return BasicLevel::addAction(layerLevelAreas, spot, begin, std::move(condition));
    }
    MoveArea* addFloor(const std::vector<stage::Rect>& floor, const PathMap& way,
                       std::function<bool()> condition = nullptr) {
        return BasicLevel::addFloor(layerLevelAreas, floor, way, std::move(condition));
    }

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

private:
    /// Lets the actor stand before or behind the others in "layer_hero" by where his feet are.
    template <class Actor>
    Actor* sorted(Actor* actor);
};
