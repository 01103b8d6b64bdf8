/*
 * Sets up a level with no scenery for tests of single mechanisms, with art generated in memory.
 * Scene joins the level's root to a stage, and its player drives that stage; the hero's and
 * robot's clips are registered before a test body runs, and addClip and addPictures supply more.
 * The fixed chance is kept outside the fixture, so the destructor has to release it for the next
 * test.
 */
#pragma once

#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "stage/log.h"
#include "stage/player.h"
#include "stage/random.h"

#include <gtest/gtest.h>
#include <map>

/// A plain picture of an atlas made for a test.
struct Drawn {
    std::string name;
    int width, height;
    std::uint32_t color;
};

// Stacks the pictures in one column and enters each in the XML at the height reached so far.
// Pictures of 10 x 10 and 20 x 5 give a sheet of 20 x 15, the second at y 10, with 300 pixels or
// 1200 bytes.
inline void addAtlas(BasicLevel& level, const std::string& key, const std::vector<Drawn>& pictures) {
    std::string xml = "<TextureAtlas>";
    stage::Picture all{0, 0, {}};
    for (const Drawn& drawn : pictures) {
        xml += stage::text("<SubTexture name='", drawn.name, "' x='0' y='", all.height, "' width='", drawn.width,
                           "' height='", drawn.height, "'/>");
        all.width = std::max(all.width, drawn.width);
        all.height += drawn.height;
    }
    xml += "</TextureAtlas>";
    // A second pass is needed, since a row is as wide as the widest picture, known only now.
    for (const Drawn& drawn : pictures)
        for (int i = 0; i < drawn.height * all.width; ++i)
            for (const int shift : {16, 8, 0}) {
                all.rgba.push_back(static_cast<std::uint8_t>(drawn.color >> shift));
                if (!shift) all.rgba.push_back(255);
            }
    const std::vector<std::uint8_t> bytes(xml.begin(), xml.end());
    level.assetsManager.addAsset(key, {.textureAtlas = std::make_shared<stage::TextureAtlas>(
                                           std::make_shared<stage::Texture>(all), bytes, key)});
}

/// A running level with an empty scene, in which every chance falls in the middle.
struct Scene : testing::Test {
    struct Game : BasicLevel {
        Game() : BasicLevel("level4") {}
        using BasicLevel::addHero;
        using BasicLevel::addLayers;
        using BasicLevel::addParallax;
        using BasicLevel::addRobo;
        using BasicLevel::approach;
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
        std::vector<Drawn> pictures;
        for (const auto& name : names) pictures.push_back({name, 10, 10, 0});
        addAtlas(level, "texture_atlas", pictures);
    }

    stage::Stage stage;
    stage::Player player{stage};
    // The level's assets hold pointers into this map. Its nodes stay put when clips are added, and
    // being declared before level it outlives it.
    std::map<std::string, stage::Timeline> timelines;
    Game level;
};
