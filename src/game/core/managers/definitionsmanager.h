#pragma once

#include "stage/clip.h"
#include "stage/display.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

/// Where the scene's drawing has an object. Its points are objects of which only the place counts.
struct SceneDefinition {
    double x = 0, y = 0;
    double pivotX = 0, pivotY = 0;
    std::optional<double> scaleX, scaleY;
    double rotation = 0;  ///< radians; for code that asks for it

    stage::Point point() const { return {x, y}; }
};

/// The placements of the scene by name, in named sets.
class DefinitionsManager {
public:
    /// `json` is a list of placements. One without a name is left out, a later one replaces an earlier of its name.
    void initDefinitions(const std::string& key, const std::string& json);
    /// The set that is meant when a call names none.
    void setDefaultKey(const std::string& key) { defaultKey_ = key; }

    const SceneDefinition* getDefinition(const std::string& name, const std::string& key = "default") const;
    /// Sets pivot, place and scale; the rotation stays.
    void setAsDefinition(stage::DisplayObject* object, const std::string& name,
                         const std::string& key = "default") const;
    stage::Point getDefinitionAsPoint(const std::string& name, const std::string& key = "default") const;
    /// The points name + first, ..., name + last.
    std::vector<stage::Point> getDefinitionsAsPoints(const std::string& name, int first, int last,
                                                     const std::string& key = "default") const;
    stage::Image* getDefinitionAsImage(const std::string& image, const std::string& atlas, const std::string& name,
                                       const std::string& key = "default") const;
    stage::Clip* getDefinitionAsGafMc(const std::string& gaf, const std::string& name,
                                      const std::string& key = "default") const;

private:
    const SceneDefinition& find(const std::string& name, const std::string& key) const;

    std::map<std::string, std::map<std::string, SceneDefinition>> definitions_;
    std::string defaultKey_ = "default";
};
