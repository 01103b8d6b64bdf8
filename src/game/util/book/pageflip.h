#pragma once

#include "game/util/book/pagecurl.h"
#include "stage/display.h"

#include <string>
#include <vector>

/// An open book whose pages the player turns by their lower outer corners. Its origin is its upper left corner.
class PageFlipContainer : public stage::Container {
public:
    /// An even number of pages of one size, all in one atlas. The first one lies alone on the right.
    explicit PageFlipContainer(std::vector<stage::Region> pages);

    /// One of them is heard now and then while a page is dragged.
    void setFlipSounds(std::vector<std::string> keys) { flipSounds_ = std::move(keys); }
    /// It's seen at the corner that a tap has lifted.
    void setHand(stage::DisplayObject* hand);
    /// The open page on the left, or on the right where there's none.
    int pageNumber() const { return left_ >= 0 ? left_ : 0; }

private:
    void takeTouch(const stage::Touch& touch);
    void begin(const stage::Touch& touch);
    void drag(stage::Point place);
    void settle(bool toRight, int ticksUp);
    void playFlipSound();
    void draw();
    void addSheet(int page, stage::Point corner);
    void addPiece(int page, const PageCurl::Piece& piece, bool onRight, bool isFlap = false,
                  std::uint32_t color = 0xFFFFFF);
    stage::Point place(const stage::Touch& touch) const;

    const std::vector<stage::Region> pages_;
    const double width_, height_;  ///< of a page
    std::vector<std::string> flipSounds_;
    stage::QuadBatch* batch_;
    stage::DisplayObject* hand_ = nullptr;

    int left_ = -1;      ///< the page on the left, -1 for none; the next one lies on the right
    int held_ = -1;      ///< the page that is turned, seen from where it lay; -1 for none
    int dragging_ = -1;  ///< the finger
    int taking_ = 0;     ///< counts how often a sheet was taken
    // Places go from -1 to 1 across the open book and down it.
    stage::Point taken_;       ///< where the sheet was taken
    stage::Point corner_;      ///< of the page that is turned
    stage::Point soundPlace_;  ///< where the last sound was heard
};
