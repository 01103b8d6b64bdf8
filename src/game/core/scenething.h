#pragma once

#include <optional>

/// How a thing of the scene stands there at first; several join with |.
namespace look {
inline constexpr unsigned plain = 0;
inline constexpr unsigned hidden = 1;
inline constexpr unsigned playing = 2;    ///< over and over
inline constexpr unsigned once = 4;       ///< when it plays, it stops on its last frame
inline constexpr unsigned centred = 8;    ///< its place is that of its middle, not of its corner
inline constexpr unsigned quarter = 16;   ///< drawn at a quarter of its size
inline constexpr unsigned mirrored = 32;  ///< about its place
}  // namespace look

/// One row of a scene's table. What a few rows need is added to them:
///
///     SceneThing{"level_content_bg", "gaf_owl", 350, 600}.scaled(0.8).pivot(275, 200),
struct SceneThing {
    const char* layer;
    const char* key;  ///< of a clip if it begins with "gaf_", else of a picture
    double x = 0, y = 0;
    unsigned look = look::plain;
    const char* name = nullptr;  ///< null: the key, a clip's without "gaf_"

    const char* atlas = "texture_atlas";
    double scaleX = 1, scaleY = 1;
    double pivotX = 0, pivotY = 0;
    double turn = 0;                  ///< degrees
    std::optional<double> foot = {};  ///< from y down to where it stands

    constexpr SceneThing from(const char* itsAtlas) const { return with(&SceneThing::atlas, itsAtlas); }
    constexpr SceneThing scaled(double scale) const { return scaled(scale, scale); }
    constexpr SceneThing scaled(double x, double y) const {
        return with(&SceneThing::scaleX, x).with(&SceneThing::scaleY, y);
    }
    constexpr SceneThing pivot(double x, double y) const {
        return with(&SceneThing::pivotX, x).with(&SceneThing::pivotY, y);
    }
    constexpr SceneThing turned(double degrees) const { return with(&SceneThing::turn, degrees); }
    /// The actors of its layer pass before and behind it.
    constexpr SceneThing standing(double shiftY) const { return with(&SceneThing::foot, std::optional(shiftY)); }

private:
    template <class T>
    constexpr SceneThing with(T SceneThing::*field, T value) const {
        SceneThing thing = *this;
        thing.*field = value;
        return thing;
    }
};
