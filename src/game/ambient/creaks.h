#pragma once

#include "engine/audio/sounds.h"
#include "stage/story.h"

#include <vector>

/// Wood that gives way: one of the sounds after the other, until the story is given up.
stage::Story creak(std::vector<SingleSound*> creaks);
