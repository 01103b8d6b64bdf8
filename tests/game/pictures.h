#pragma once

#include "scene.h"
#include "stage/window.h"

/// A plain picture of an atlas made for a test.
struct Drawn {
    std::string name;
    int width, height;
    std::uint32_t color;
};

inline void addAtlas(Scene::Game& level, const std::string& key, const std::vector<Drawn>& pictures) {
    std::string xml = "<TextureAtlas>";
    stage::Picture all{0, 0, {}};
    for (const Drawn& drawn : pictures) {
        xml += stage::text("<SubTexture name='", drawn.name, "' x='0' y='", all.height, "' width='", drawn.width,
                           "' height='", drawn.height, "'/>");
        all.width = std::max(all.width, drawn.width);
        all.height += drawn.height;
    }
    xml += "</TextureAtlas>";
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

/// A scene that can be looked at.
struct SeenScene : Scene {
    SeenScene() : window(stage::Window::open(stage, {.title = "", .hidden = true, .sound = false})) {
        level.layersManager.getLayer("preloader")->removeFromParent();
    }
    void SetUp() override { ASSERT_TRUE(window); }

    std::unique_ptr<stage::Window> window;
};

/// The screen as it is now.
class Look {
public:
    explicit Look(stage::Stage& stage) : seen_(stage.painter.picture(stage.root, 1920, 1080)) {}
    std::uint32_t at(int x, int y) const {
        const std::uint8_t* p = &seen_.rgba.at(static_cast<std::size_t>(y * seen_.width + x) * 4);
        return static_cast<std::uint32_t>(p[0] << 16 | p[1] << 8 | p[2]);
    }

private:
    stage::Picture seen_;
};
