#pragma once

#include "connect/signals.h"
#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "stage/clip.h"
#include "stage/owner.h"
#include "stage/story.h"

#include <functional>
#include <string>
#include <utility>

// The words with which everything in a level is written. What also needs the level itself includes level.h.

class BasicLevel;

/// The running level, where the game's files lie, and the names of the sound groups.
struct GlobalParametrs {
    static constexpr int FPS = 60;
    static constexpr const char* AUDIO_G_ROOT = "sound_group_root";
    static constexpr const char* AUDIO_G_GAME = "sound_group_game";
    static constexpr const char* AUDIO_G_OTHERS = "sound_group_others";
    static constexpr const char* AUDIO_G_MAIN_SOUNDS = "sound_group_main_sounds";
    static constexpr const char* AUDIO_G_MAIN_MUSIC = "sound_group_main_music";
    static constexpr const char* AUDIO_G_LEVEL_SOUNDS = "sound_group_level_sounds";
    static constexpr const char* AUDIO_G_LEVEL_MUSIC = "sound_group_level_music";
    static constexpr const char* AUDIO_G_CUTSCENE_SOUNDS = "sound_group_cutscene_sounds";
    static constexpr const char* AUDIO_G_CUTSCENE_MUSIC = "sound_group_cutscene_music";

    static BasicLevel* level;  ///< the one whose construction began last
    static std::string assetsLocation;
};

/// Of all that lives as long as the running level.
stage::Owner& levelOwner();
/// Makes an object of the running level.
template <class T, class... Arguments>
T* make(Arguments&&... arguments) {
    return levelOwner().make<T>(std::forward<Arguments>(arguments)...);
}
/// Calls f once a frame, until the level's end.
void everyFrame(std::function<void()> f);

// Shorthands for the running level.
stage::Clip* getGafMovieClip(const std::string& key);
/// A picture of an atlas, such as "texture_atlas"; without one, a picture that is a file of its own.
stage::Image* getImage(const std::string& key, const std::string& atlasKey = "");
stage::TweenRef startTween(stage::DisplayObject* object, double seconds, const stage::TweenParams& params,
                           std::function<void()> then = nullptr);
/// Turns a picture's colour into another one.
stage::TweenRef tweenColor(stage::Image* image, double seconds, std::uint32_t color, stage::Ease style = ease::out);
/// Plays one of the level's sounds once.
PlayedSound playSound(const std::string& key, double delay = 0);
/// Plays a sound of the scene once, as the scene's file describes it.
PlayedSound playSceneSound(const std::string& sceneKey);
/// A sound of the scene for whoever plays it several times.
SingleSound* sceneSound(const std::string& sceneKey);
/// Plays a sound of the scene once, which comes from a point of it. It may be moved as long as it's heard.
RelativeSound* playSceneSoundAt(const std::string& sceneKey, stage::Point at);
/// Fades a sound and stops it.
void silence(PlayedSound sound, double seconds = 0.3);
void silence(SingleSound* sound, double seconds = 0.3);
/// Plays a sound over and over, which rises from silence to the volume.
void swell(SingleSound* sound, double seconds, double volume = 1);
/// Sounds for as long as the variable of a story that holds it: const SoundWhile music(playSceneSound("opening"));
class SoundWhile {
public:
    explicit SoundWhile(PlayedSound sound) : sound_(std::move(sound)) {}
    SoundWhile(const SoundWhile&) = delete;
    ~SoundWhile();

private:
    PlayedSound sound_;
};
// What the hero carries, by the names of its pictures.
void give(const std::string& item);
bool has(const std::string& item);
/// Takes it away from him, if he has it.
void takeAway(const std::string& item);

/// Lets the object shimmer, where the configuration allows it.
void addDistortionTo(stage::DisplayObject* object, double strengthX = 5, double strengthY = 5, double speed = 20);

/// Between the two, in seconds.
stage::Wait pause(double least, double most);
/// A wait of a story for a clip's frame, held to the clip's length. If something else takes the clip and the frame
/// doesn't come, the wait ends after a while.
stage::Wait frame(stage::Clip* clip, int frame);
/// Plays the clip from one frame to another, also an earlier one, or to its last, where it stops. The wait ends also
/// when the clip is needed elsewhere meanwhile.
stage::Wait played(stage::Clip* clip, int from = 1, int to = 0);
/// Shows a clip while it plays to its end.
stage::Story shown(stage::Clip* clip, int from = 1);
/// Shows what somebody thinks, with its sound if it has one, unless it's there already.
stage::Story thought(stage::Clip* bubble, std::string sceneSound);
/// Says no to a wrong answer: the panel glows red and shakes, with a sound of the scene.
stage::Story refuse(stage::DisplayObject* panel, std::string sceneSound);
/// Plays a part of the clip over and over until it's sent elsewhere or stopped.
stage::Story repeated(stage::Clip* clip, int from, int to);
/// A part of a clip, in frames.
struct ClipPart {
    int from, to = 0;  ///< 0: its last one
};
/// The same after another part, which is played once.
stage::Story repeatedAfter(stage::Clip* clip, ClipPart once, ClipPart again);
