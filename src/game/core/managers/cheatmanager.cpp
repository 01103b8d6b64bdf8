/*
 * Routes the level's keys by one state. While it is "off", typed characters are matched against a
 * word; once it is "on", keys toggle sound groups and statistics and are passed on as a signal.
 * The state changes when the word is complete, or at the level's start if its data says so, in
 * which case there is neither an "activate" signal nor a sound.
 */
#include "game/core/managers/cheatmanager.h"

#include "engine/audio/soundmanager.h"
#include "engine/statistics.h"
#include "game/core/level.h"

#include <cctype>

static constexpr std::string_view activateSequence = "MOSS";
static constexpr int statisticsKey = 'T';

struct MuteKey {
    int keyCode;
    std::vector<const char*> groups;
};
static const MuteKey muteKeys[] = {
    {'Z', {GlobalParametrs::AUDIO_G_LEVEL_MUSIC, GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC}},
    {'X', {GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS}},
    {'C', {GlobalParametrs::AUDIO_G_GAME}},
};

CheatManager::CheatManager(BasicLevel& level) : level_(level) {
    signals.setState("state", "off");
    level.signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) { takeKey(key); });
    level.signals.addSignalListener("level_start", [this](const LevelData& data) {
        if (data.cheatsActivate) signals.setState("state", "on");
    });
}

void CheatManager::takeKey(const stage::KeyEvent& key) {
    // The letter that completes the word returns here too, so it doesn't go out as a cheat key.
    if (signals.getState("state") == "off") return takeLetter(std::toupper(key.charCode));
    for (const MuteKey& muteKey : muteKeys)
        if (muteKey.keyCode == key.keyCode)
            for (const char* name : muteKey.groups) {
                SoundGroup* group = level_.soundManager->getSoundGroup(name);
                // Each group flips by itself, so two groups of one key that differ beforehand
                // still differ afterwards.
                group->mute = !group->mute;
            }
    // A host has this key for itself.
    if (key.keyCode == statisticsKey && level_.levelData.runType == "solo") toggleStatistics(level_.owner);
    signals.dispatchSignal("cheat_key_down", key);
}

void CheatManager::takeLetter(int letter) {
    if (!level_.levelData.cheatsAvaiable) return;
    // M, O, S count to 3, and a wrong letter then sets 0 without counting as a new first one. At 4
    // the state goes "on" and takeKey stops calling this, which keeps the index within the word.
    lettersTyped_ = letter == activateSequence[lettersTyped_] ? lettersTyped_ + 1 : 0;
    if (lettersTyped_ < activateSequence.size()) return;
    signals.setState("state", "on");
    signals.dispatchSignal("activate");
    playSound("cheat_mode_activate");
}
