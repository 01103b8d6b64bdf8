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

/// The frame of a film that plays over the level, as often as it's asked for. A film's class puts what is seen into
/// layerContent.
class CutsceneBase : public stage::Container {
public:
    explicit CutsceneBase(stage::Container* layer);

    /// State "state": "none", "playing" or "complete".
    SignalsManager signals;

    /// Shows the film to its end, or until it's skipped. The screen is black before and after, and the level silent.
    stage::Story watched();
    /// The same in the middle of the game, which comes back afterwards.
    stage::Story interlude();

protected:
    /// Plays the film. When it's over or skipped it fades, and its story ends in the dark at the latest.
    virtual stage::Story film() = 0;
    /// For a film whose story has to hold something, like its music, while it fades: its last line awaits this.
    stage::Wait faded();

    stage::Container* layerContent;

private:
    ButtonSkip* buttonSkip_;
    bool over_ = false;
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
