/*
 * Builds a close-up of a book: the cover picture lies at the bottom, and a page-flipping container
 * on it gets the page textures, sounds and hand.
 */
#include "game/util/book/bookcloseup.h"

#include "game/core/level.h"
#include "game/util/book/pageflip.h"

static std::vector<stage::Region> pagesOf(const BookLook& look) {
    std::vector<stage::Region> pages;
    // With page "leaf" and 2 pages the keys are "leaf1" and "leaf2".
    for (int i = 1; i <= look.pages; ++i)
        pages.push_back(level().assetsManager.getTexture(look.page + std::to_string(i), look.atlas));
    return pages;
}

BookCloseUp::BookCloseUp(const BookLook& look, stage::Container* layer)
    : CloseUp({.place = look.place, .from = {.scale = look.hiddenScale}}, layer),
      book(make<PageFlipContainer>(pagesOf(look))) {
    add(getImage(look.cover, look.atlas))->centrePivot();
    add(book)->setPosition(look.pagesAt);
    book->name = "pages";
    book->setFlipSounds({"paper01", "paper02", "paper03"});
    auto* hand = getImage(look.hand, look.atlas);
    // The page container sets the hand's position to the lifted corner, so the hand's pivot must
    // be in its middle.
    hand->centrePivot();
    book->setHand(hand);
}
