/*
 * Reads named sets of placements from JSON and applies them to display objects or hands them out
 * as points. All lookups end in getDefinition; the ones that need a result go through find, which
 * reports a missing name and supplies an empty placement, so that callers carry on. Sets have to
 * be loaded before they are asked for.
 */
#include "game/core/managers/definitionsmanager.h"

#include "game/core/level.h"
#include "stage/log.h"

void DefinitionsManager::initDefinitions(const std::string& key, const std::string& json) {
    auto& set = definitions_[key];
    // Cleared before parsing, so text that can't be read leaves an empty set and not the old one.
    set.clear();
    // With exceptions off, bad JSON gives a discarded value, which isn't an array and so is
    // reported below.
    const auto list = nlohmann::json::parse(json, nullptr, false);
    if (!list.is_array()) return stage::report("definition", "the set \"" + key + "\" can't be read");
    const auto number = [](const nlohmann::json& entry, const char* field) {
        // A missing field is allowed, but one that is there must be a number: get throws on a
        // string.
        return entry.contains(field) ? std::optional(entry[field].get<double>()) : std::nullopt;
    };
    for (const auto& entry : list) {
        const auto name = entry.find("name");
        if (name == entry.end() || !name->is_string() || name->get_ref<const std::string&>().empty()) continue;
        // Scales stay optional, since a missing one means "leave the object's own". An entry with
        // just a name and x = 10 gives the point (10, 0), pivot (0, 0) and no scale.
        set[*name] = {
            number(entry, "x").value_or(0),       number(entry, "y").value_or(0), number(entry, "pivotX").value_or(0),
            number(entry, "pivotY").value_or(0),  number(entry, "scaleX"),        number(entry, "scaleY"),
            number(entry, "rotation").value_or(0)};
    }
}

const SceneDefinition* DefinitionsManager::getDefinition(const std::string& name, const std::string& key) const {
    // "default" is an alias: after setDefaultKey("night") it means the set "night".
    const auto set = definitions_.find(key == "default" ? defaultKey_ : key);
    if (set == definitions_.end()) return nullptr;
    const auto definition = set->second.find(name);
    return definition == set->second.end() ? nullptr : &definition->second;
}

const SceneDefinition& DefinitionsManager::find(const std::string& name, const std::string& key) const {
    // Static, because a reference to it is returned.
    static const SceneDefinition none;
    if (const auto* definition = getDefinition(name, key)) return *definition;
    stage::report("definition", "\"" + name + "\" isn't in the set \"" + key + "\"");
    return none;
}

void DefinitionsManager::setAsDefinition(stage::DisplayObject* object, const std::string& name,
                                         const std::string& key) const {
    const SceneDefinition& definition = find(name, key);
    object->setPivot(definition.pivotX, definition.pivotY);
    object->setPosition(definition.point());
    // An object already scaled to 0.5 keeps that where the placement names no scale.
    object->scaleX = definition.scaleX.value_or(object->scaleX);
    object->scaleY = definition.scaleY.value_or(object->scaleY);
}

stage::Point DefinitionsManager::getDefinitionAsPoint(const std::string& name, const std::string& key) const {
    return find(name, key).point();
}

std::vector<stage::Point> DefinitionsManager::getDefinitionsAsPoints(const std::string& name, int first, int last,
                                                                     const std::string& key) const {
    std::vector<stage::Point> points;
    // "p", 1, 3 gives p1, p2 and p3. A missing one is reported and comes out as (0, 0), so the
    // later points keep their indices; a last below first gives an empty list.
    for (int n = first; n <= last; ++n) points.push_back(getDefinitionAsPoint(name + std::to_string(n), key));
    return points;
}

stage::Image* DefinitionsManager::getDefinitionAsImage(const std::string& image, const std::string& atlas,
                                                       const std::string& name, const std::string& key) const {
    // The object is made even when the placement is missing; it then lies at (0, 0) with its own
    // scale.
    auto* object = getImage(image, atlas);
    setAsDefinition(object, name, key);
    return object;
}

stage::Clip* DefinitionsManager::getDefinitionAsGafMc(const std::string& gaf, const std::string& name,
                                                      const std::string& key) const {
    auto* object = getGafMovieClip(gaf);
    setAsDefinition(object, name, key);
    return object;
}
