#pragma once

#include "game/core/gui/cutscene.h"

/// The film that tells how Tobrin came to the capsule.
class Intro : public CutsceneBase {
public:
    explicit Intro(stage::Container* layer);

private:
    stage::Story film() override;
};
