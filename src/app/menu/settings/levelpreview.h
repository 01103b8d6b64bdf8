#pragma once

#include "app/core/gui/simplebutton.h"
#include "stage/clock.h"
#include "stage/display.h"

#include <array>
#include <string>
#include <vector>

namespace menu {

class SheetLevels;

/// The photo of the selected level. Bookmarks with the levels' numbers look out behind it, and a label with the play
/// button slides out below.
class LevelPreview : public stage::Container {
public:
    explicit LevelPreview(SheetLevels& sheetLevels);

    /// Everything is at rest.
    bool isWait() const;
    void setPreview(const std::string& levelName);     ///< at once
    void selectPreview(const std::string& levelName);  ///< slides the next photo in, after one that's on its way
    void hideSticker();
    void showSticker();

private:
    struct Bookmark {
        stage::Container* container;
        double hideX;
        stage::TweenRef slide{};
    };
    void makeSticker(SheetLevels& sheetLevels);
    void makeBookmarks();
    void makePhoto();
    void blinkSticker();
    void showBookmark(std::size_t level);

    stage::Container* sticker_;
    SimpleButton* buttonPlay_;
    stage::TweenRef stickerTween_;
    std::vector<Bookmark> bookmarks_;
    std::array<stage::Image*, 2> photos_;  ///< the present and the next one
    stage::TweenRef slide_;
    std::string shown_, wanted_;  ///< the levels of the photo that's there or comes, and of the one to show in the end
};

}  // namespace menu
