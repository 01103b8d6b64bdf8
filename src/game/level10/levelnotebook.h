#pragma once

#include "game/core/gui/helpnotebook.h"

/// Two pages side by side: one for the favours, one for the soup and the stone.
class LevelNotebook : public HelpNotebook {
public:
    LevelNotebook();
};
