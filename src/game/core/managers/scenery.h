#pragma once

#include "stage/clip.h"

#include <map>
#include <string>
#include <vector>

class LayersManager;

/// How a thing of the scene stands there at first; several join with |.
namespace look {
inline constexpr unsigned plain = 0;
inline constexpr unsigned hidden = 1;
inline constexpr unsigned playing = 2;   ///< over and over
inline constexpr unsigned once = 4;      ///< when it plays, it stops on its last frame
inline constexpr unsigned centred = 8;   ///< its place is that of its middle, not of its corner
inline constexpr unsigned quarter = 16;  ///< drawn at a quarter of its size
}  // namespace look

/// One row of a scene's table.
struct SceneThing {
    const char* layer;
    const char* key;  ///< of a clip if it begins with "gaf_", else of a picture in "texture_atlas"
    double x = 0, y = 0;
    unsigned look = look::plain;
    const char* name = nullptr;  ///< null: the key, a clip's without "gaf_"
};

/// The pictures and clips of which a scene consists, by name. They take no touches.
class Scenery {
public:
    explicit Scenery(const LayersManager& layers) : layers_(layers) {}

    /// Puts each thing on top of its layer.
    void add(const std::vector<SceneThing>& things);
    stage::DisplayObject* thing(const std::string& name) const;
    stage::Clip* clip(const std::string& name) const;

private:
    const LayersManager& layers_;
    std::map<std::string, stage::DisplayObject*> things_;
};
