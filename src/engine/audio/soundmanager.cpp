/*
 * Holds the tree of volume groups and plain pointers to the sounds, listeners and definitions,
 * which register themselves here, and updates the sounds with the owner's ticks. The constructor
 * builds the groups before it hooks update into those ticks. Groups, listeners and definitions are
 * looked up by name, with null for an unknown one, while a missing asset is replaced by silence.
 */
#include "engine/audio/soundmanager.h"

#include "engine/audio/sounds.h"
#include "engine/audio/soundsdefinition.h"
#include "stage/log.h"

#include <algorithm>
#include <utility>

// Volumes multiply on the way to the root: with sound_group_main_music at 0.5,
// sound_group_level_music at 0.4 and the rest at 1, level music gets 0.2.
const SoundGroupTree SoundManager::levelGroups{
    {"sound_group_root", ""},
    {"sound_group_game", "sound_group_root"},
    {"sound_group_others", "sound_group_game"},
    {"sound_group_main_music", "sound_group_game"},
    {"sound_group_main_sounds", "sound_group_game"},
    {"sound_group_level_music", "sound_group_main_music"},
    {"sound_group_level_sounds", "sound_group_main_sounds"},
    {"sound_group_cutscene_music", "sound_group_main_music"},
    {"sound_group_cutscene_sounds", "sound_group_main_sounds"},
};

const SoundGroupTree SoundManager::menuGroups{
    {"sound_group_root", ""},
    {"sound_group_app", ""},
    {"sound_group_others", "sound_group_app"},
    {"sound_group_main_music", "sound_group_app"},
    {"sound_group_main_sounds", "sound_group_app"},
    {"sound_group_app_music", "sound_group_main_music"},
    {"sound_group_app_sounds", "sound_group_main_sounds"},
    {"sound_group_cutscene_music", "sound_group_main_music"},
    {"sound_group_cutscene_sounds", "sound_group_main_sounds"},
};

template <class List>
static auto findNamed(const List& list, const std::string& name) {
    const auto found = std::ranges::find_if(list, [&](const auto* item) { return item->name == name; });
    return found == list.end() ? nullptr : *found;
}

SoundManager::SoundManager(stage::Owner& owner, stage::Mixer& mixer, SignalsManager& signals, FindSound findSound,
                           const SoundGroupTree& groups)
    : owner_(owner), mixer_(mixer), signals_(signals), findSound_(std::move(findSound)) {
    silence_->length = silence_->rate;
    // A parent is looked up among the groups made so far, so it must stand before its children; ""
    // finds none and makes a root.
    for (const auto& [name, parent] : groups) addSoundGroup(name, getSoundGroup(parent));
    owner.everyTick([this] { update(); });
}

SoundManager::~SoundManager() {
    for (SingleSound* sound : sounds_) {
        sound->silence();
        // A sound may outlive the manager; with null here its destructor leaves the list alone.
        sound->manager_ = nullptr;
    }
}

SoundGroup* SoundManager::addSoundGroup(const std::string& name, SoundGroup* parent) {
    // A deque that grows at its end keeps its elements in place, so parent pointers and those
    // handed out stay valid.
    return &groups_.emplace_back(SoundGroup{name, parent});
}

SoundGroup* SoundManager::getSoundGroup(const std::string& name) {
    const auto found = std::ranges::find(groups_, name, &SoundGroup::name);
    return found == groups_.end() ? nullptr : &*found;
}

AudioListener* SoundManager::getAudioListener(const std::string& name) const {
    return findNamed(audioListeners_, name);
}

SoundsDefinition* SoundManager::getDefinition(const std::string& name) const {
    return findNamed(definitions_, name);
}

std::shared_ptr<stage::Sound> SoundManager::findSound(const std::string& key, const std::string& user) {
    if (auto sound = findSound_(key)) return sound;
    if (missing_.insert(key).second) stage::report("sound", stage::text(user, ": no sound \"", key, "\""));
    return silence_;
}

// What hears of the ends may make and destroy sounds; one that moves up meanwhile has its turn with the next tick.
void SoundManager::update() {
    for (std::size_t i = 0; i < sounds_.size(); ++i) sounds_[i]->update();
}

// Each destroy takes its sound off the list before listeners hear of it, so front is read anew
// every time; sounds that listeners make meanwhile go too.
void SoundManager::dispose() {
    while (!sounds_.empty()) sounds_.front()->destroy();
}
