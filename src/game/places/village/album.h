#pragma once

#include "game/util/book/bookcloseup.h"

/// The farmer's photographs: what the village was like before the weeds came.
class Album : public BookCloseUp {
public:
    Album();
};
