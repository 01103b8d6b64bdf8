#pragma once

#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "stage/log.h"
#include "stage/player.h"
#include "stage/random.h"

#include <gtest/gtest.h>
#include <map>

/// A running level with an empty scene, in which every chance falls in the middle.
struct Scene : testing::Test {
    struct Game : BasicLevel {
        Game() : BasicLevel("level4") {}
        using BasicLevel::addHero;
        using BasicLevel::addLayers;
        using BasicLevel::addParallax;
        using BasicLevel::addRobo;
        using BasicLevel::camera;
        using BasicLevel::createWatermark;
        using BasicLevel::layerLevel;
    };

    Scene() {
        stage::fixRandom(0.5);
        stage.root.add(level.root);
        for (const char* name : {"gaf_tobrin_walk", "gaf_driada_walk", "gaf_robo_walk"}) addClip(name, 24);
        for (const char* name : {"gaf_tobrin_stay", "gaf_driada_stay", "gaf_robo_stay"}) addClip(name, 900);
    }
    ~Scene() override { stage::fixRandom(-1); }

    void addClip(const std::string& key, int frames) {
        timelines[key] = {.id = key, .frames = frames, .rate = 30, .bounds = {0, 0, 100, 100}, .parts = {}};
        level.assetsManager.addAsset(key, {.gafTimeline = &timelines[key]});
    }

    /// Into the level's atlas, 10 x 10 pixels each.
    void addPictures(const std::vector<std::string>& names) {
        std::string xml = "<TextureAtlas>";
        for (const auto& name : names)
            xml += "<SubTexture name=\"" + name + R"(" x="0" y="0" width="10" height="10"/>)";
        xml += "</TextureAtlas>";
        const stage::Picture picture{10, 10, stage::Bytes(400)};
        const std::vector<std::uint8_t> bytes(xml.begin(), xml.end());
        level.assetsManager.addAsset("texture_atlas",
                                     {.textureAtlas = std::make_shared<stage::TextureAtlas>(
                                          std::make_shared<stage::Texture>(picture), bytes, "texture_atlas")});
    }

    stage::Stage stage;
    stage::Player player{stage};
    std::map<std::string, stage::Timeline> timelines;
    Game level;
};
