#pragma once

#include "connect/level.h"

/// What a level's main.cpp consists of: LEVEL_MODULE(Game)
#define LEVEL_MODULE(Game)                                              \
    extern "C" [[gnu::visibility("default")]] IConnector* connector() { \
        static struct : IConnector {                                    \
            ILevel* getLevel() override { return new Game; }            \
        } connector;                                                    \
        return &connector;                                              \
    }
