#include "workshop/fault.h"
#include "workshop/sound/effect.h"
#include "workshop/sound/music.h"
#include "workshop/sound/sound.h"

#include <fstream>

namespace workshop::sound {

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

Audio Sheet::render(const std::string& name) const {
    return at(path_ + ": " + name, [&] {
        const auto entry = entries_.find(name);
        if (entry == entries_.end()) throw Fault("there is no such entry");
        return entry->contains("mood") ? makeMusic(*entry, name) : makeEffect(*entry, name);
    });
}

}  // namespace workshop::sound
