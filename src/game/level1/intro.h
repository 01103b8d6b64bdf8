#pragma once

#include "game/core/gui/cutscene.h"

namespace stage {
class Film;
}

/// The film that tells how Tobrin came to the capsule.
class Intro : public CutsceneBase {
public:
    using CutsceneBase::CutsceneBase;
    void play(std::function<void()> then = nullptr) override;

protected:
    void playComplete() override;

private:
    stage::Film* film_ = nullptr;
};
