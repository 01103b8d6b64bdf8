#pragma once

#include "stage/mixer.h"
#include "stage/owner.h"

#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class AudioListener;
class SignalsManager;
class SingleSound;
class SoundsDefinition;

/// A node of the tree through which all sounds are turned up and down. Volumes are free to be tweened.
struct SoundGroup {
    std::string name;
    SoundGroup* parentGroup = nullptr;
    double volume = 1;
    bool mute = false;

    double resultGroupVolume() const {
        if (mute) return 0;
        return parentGroup ? parentGroup->resultGroupVolume() * volume : volume;
    }
};

struct SoundGroupPlace {
    std::string name;
    std::string parent;  ///< an earlier one, or ""
};
using SoundGroupTree = std::vector<SoundGroupPlace>;

/// Knows all that sounds in a level or in the menu application. Made by the owner of its sounds, before them.
class SoundManager {
public:
    using FindSound = std::function<std::shared_ptr<stage::Sound>(const std::string& key)>;

    /// The sounds that every level brings along.
    static constexpr std::array<std::string_view, 16> SYS_AUDIO_NAMES{
        "sys_magnifier_work_loop",
        "cheat_mode_activate",
        "console_scifi_close",
        "console_scifi_open",
        "robo_move",
        "robo_stay",
        "sys_bonus_item_activate",
        "sys_click_forest",
        "sys_click_sci_fi",
        "sys_inv_item_add",
        "sys_inv_item_close",
        "sys_inv_item_open",
        "sys_magnifier_activate",
        "sys_magnifier_deactivate",
        "sys_notebook_close",
        "sys_notebook_open",
    };

    static const SoundGroupTree levelGroups, menuGroups;

    SoundManager(stage::Owner& owner, stage::Mixer& mixer, SignalsManager& signals, FindSound findSound,
                 const SoundGroupTree& groups);
    ~SoundManager();
    SoundManager(const SoundManager&) = delete;

    SoundGroup* addSoundGroup(const std::string& name, SoundGroup* parent = nullptr);
    // The first of that name, or null.
    SoundGroup* getSoundGroup(const std::string& name);
    AudioListener* getAudioListener(const std::string& name) const;
    SoundsDefinition* getDefinition(const std::string& name) const;

    void dispose();  ///< destroys all sounds

    stage::Owner& owner() const { return owner_; }
    SignalsManager& signals() const { return signals_; }

private:
    friend AudioListener;
    friend SingleSound;
    friend SoundsDefinition;

    /// Never null: whoever waits for the end of a missing sound goes on after a second of silence.
    std::shared_ptr<stage::Sound> findSound(const std::string& key, const std::string& user);
    void update();

    stage::Owner& owner_;
    stage::Mixer& mixer_;
    SignalsManager& signals_;
    FindSound findSound_;
    std::shared_ptr<stage::Sound> silence_ = std::make_shared<stage::Sound>();
    std::set<std::string> missing_;
    std::deque<SoundGroup> groups_;
    std::vector<SingleSound*> sounds_;
    std::vector<AudioListener*> audioListeners_;
    std::vector<SoundsDefinition*> definitions_;
};
