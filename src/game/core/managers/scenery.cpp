/*
 * Turns the rows of a scene's table into display objects on their layers and keeps them findable
 * by name. A row's key decides between clip and picture, its look flags set the first state, and
 * the finished object goes into one map. Lookups read that map and answer a miss with a
 * substitute.
 */
#include "game/core/managers/scenery.h"

#include "game/core/level.h"
#include "game/core/managers/layersmanager.h"
#include "stage/log.h"

static constexpr std::string_view clipPrefix = "gaf_";

void Scenery::add(const std::vector<SceneThing>& things) {
    for (const SceneThing& row : things) {
        std::string name = row.key;
        stage::DisplayObject* object;
        if (name.starts_with(clipPrefix)) {
            auto* clip = getGafMovieClip(name);
            clip->loop = !(row.look & look::once);
            if (row.look & look::playing) clip->play();
            object = clip;
            name.erase(0, clipPrefix.size());
        } else {
            object = getImage(name, "texture_atlas");
        }
        // By now a clip's name has lost its prefix, so "gaf_owl" is entered as "owl" unless the
        // row gives a name.
        object->name = row.name ? row.name : name;
        object->setPosition(row.x, row.y);
        if (row.look & look::centred) object->centrePivot();
        if (row.look & look::quarter) object->setScale(4);
        object->visible = !(row.look & look::hidden);
        object->touchable = false;
        // A later thing of the same name takes over the entry; the earlier one stays on its layer,
        // but thing() no longer finds it.
        things_[object->name] = layers_.getLayer(row.layer)->add(object);
    }
}

stage::DisplayObject* Scenery::thing(const std::string& name) const {
    const auto thing = things_.find(name);
    if (thing != things_.end()) return thing->second;
    stage::report("scene", "there's no \"" + name + "\"");
    return getImage("");
}

stage::Clip* Scenery::clip(const std::string& name) const {
    if (auto* clip = dynamic_cast<stage::Clip*>(thing(name))) return clip;
    // The substitute joins neither the map nor a layer. The prefix goes back on, so "owl" asks for
    // "gaf_owl".
    return getGafMovieClip(clipPrefix.data() + name);
}
