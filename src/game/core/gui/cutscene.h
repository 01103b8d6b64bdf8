#pragma once

#include "connect/signals.h"
#include "engine/audio/sounds.h"
#include "stage/clip.h"
#include "stage/story.h"

#include <string>

class ButtonSkip;

// What is heard: the music and sounds of the cutscenes or those of the level. The other ones fade.
void hearCutscene(double seconds = 1.5);
void hearLevel(double seconds = 1.5);
/// Plays one of the level's sounds once, as a cutscene's music.
PlayedSound playCutsceneMusic(const std::string& key);

/// Plays a film (mp4) of the level's folder on top of the layer, until it's over or the story ends; `repeated`: over
/// and over. It's as loud as the sounds of the cutscenes. One that can't be played is over at once.
stage::Story filmPlayed(stage::Container* layer, std::string file, bool repeated = false);

/// The frame of a film that plays over the level, as often as it's asked for. A film's class puts what is seen into
/// layerContent.
class CutsceneBase : public stage::Container {
public:
    explicit CutsceneBase(stage::Container* layer);

    /// State "state": "none", "playing" or "complete".
    SignalsManager signals;

    /// Shows the film to its end, or until it's skipped, and fades it. The screen is black before and after, and the
    /// level silent.
    stage::Story watched();
    /// Whether it was skipped when it was last watched.
    bool skipped() const { return skipped_; }
    /// The same in the middle of the game, which comes back afterwards.
    stage::Story interlude();

protected:
    /// Plays the film. When it's skipped it fades, and its story ends in the dark at the latest. When the story ends by
    /// itself, nothing is left to be seen, and it's dark at once.
    virtual stage::Story film() = 0;
    /// For a film that shall fade at its end, with what its story holds, like its music: its last line awaits this.
    stage::Wait faded();

    stage::Container* layerContent;

private:
    ButtonSkip* buttonSkip_;
    bool over_ = false, skipped_ = false;
};

struct StillCutsceneData {
    std::string background{};  ///< a picture that fills the screen
    std::string atlas{};       ///< none: the picture is a file of its own
    std::string clip{};
    std::string sound{};
    int end = 0;  ///< the frame at which it begins to fade; 0: the last
};

/// A clip with its music, on a still picture.
class StillCutscene : public CutsceneBase {
public:
    StillCutscene(stage::Container* layer, const StillCutsceneData& data);

private:
    stage::Story film() override;

    stage::Clip* mc_;
    const std::string sound_;
    const int end_;
};

/// A film (mp4) of the level's folder.
class FilmCutscene : public CutsceneBase {
public:
    FilmCutscene(stage::Container* layer, std::string file);

private:
    stage::Story film() override;

    const std::string file_;
};
