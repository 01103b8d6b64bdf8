#pragma once

#include "game/core/gui/closeup.h"

#include <string>

class PageFlipContainer;

struct BookLook {
    std::string atlas;
    std::string cover;               ///< the picture under the pages
    std::string page;                ///< the pages are called so, with numbers from 1
    int pages;                       ///< an even number
    std::string hand = "page_hand";  ///< shows how to turn them
    stage::Point place{960, 500};
    stage::Point pagesAt;      ///< upper left corner of the open pages, seen from the cover's middle
    double hiddenScale = 0.7;  ///< as it comes and goes
};

/// A book that the player leafs through: co_await book->used(). It opens where it was left. Its level has the sounds
/// of art/shared/sounds.json.
class BookCloseUp : public CloseUp {
public:
    explicit BookCloseUp(const BookLook& look, stage::Container* layer = nullptr);

    PageFlipContainer* const book;
};
