/*
 * Loads a JSON file of sound entries once, then turns an entry into audio or into a text that
 * stands for it. Both ways work on a copy without "play", and the presence of "mood" decides
 * between music and effect.
 */
#include "workshop/fault.h"
#include "workshop/marks.h"
#include "workshop/sound/effect.h"
#include "workshop/sound/music.h"
#include "workshop/sound/sound.h"

#include <fstream>

namespace workshop::sound {

constexpr double musicVolume = 0.7;

static bool isMusic(const Json& entry) {
    return entry.contains("mood");
}

Sheet::Sheet(const std::string& path) : path_(path) {
    at(path, [&] {
        std::ifstream file(path);
        if (!file) throw Fault("can't be read");
        entries_ = Json::parse(file);
        if (!entries_.is_object()) throw Fault("must hold one object in braces");
    });
}

std::vector<std::string> Sheet::names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : entries_.items()) names.push_back(name);
    return names;
}

Json Sheet::entry(const std::string& name) const {
    const auto found = entries_.find(name);
    if (found == entries_.end()) throw Fault(path_ + ": " + name + ": there is no such entry");
    Json entry = *found;
    // Erasing a key from anything but an object would throw, hence the check.
    if (entry.is_object()) entry.erase("play");
    return entry;
}

Json Sheet::play(const std::string& name) const {
    const Json& entry = entries_.at(name);
    return entry.value("play", Json(isMusic(entry) ? musicVolume : 1));
}

Audio Sheet::render(const std::string& name) const {
    const Json entry = this->entry(name);
    return at(path_ + ": " + name, [&] { return isMusic(entry) ? makeMusic(entry, name) : makeEffect(entry, name); });
}

// Since "play" is already gone, a new volume leaves this text unchanged, while a change to another
// field of an effect alters it.
std::string Sheet::recipe(const std::string& name) const {
    const Json entry = this->entry(name);
    return at(path_ + ": " + name, [&] {
        return name + (isMusic(entry) ? marks::music + withMood(entry).dump() : marks::effects + entry.dump());
    });
}

}  // namespace workshop::sound
