/*
 * Builds a computer whose desktop offers picture albums, one folder that first answers with
 * errors, and a shortcut that calls the film callback. A splash screen with a clock lies over the
 * display. Switching on starts a timer, and when it fires the cover is handed a test of the hero's
 * distance, so that distance first plays a part after that delay.
 */
#include "game/level2_1/objects/labcomputer.h"

#include "game/core/level.h"
#include "game/util/os/ossplashscreen.h"

static constexpr stage::Point screenMiddle{1, -20};
static constexpr double screenWidth = 602, screenHeight = 383;
// Measured from the middle of the screen, and exactly 500 already counts as away.
static constexpr double awayDistance = 500;
static constexpr double brightTime = 4.2;  // after it was switched on, wherever the hero is
static constexpr int errorsBeforeRestart = 3;

namespace {

const std::vector<AlbumData> albums = {
    {"photo", "icons/photo", {0, 0}, "dir_photos_1/photo_", 8},
    {"love", "icons/love", {1, 0}, "dir_photos_2/folder1_pic", 6},
    {"farm", "icons/farm", {2, 0}, "dir_farm/photo_", 8},
    {"catastrophe", "icons/catastrophe", {6, 0}, "dir_photos_3/folder4_pic", 12},
    {"recycle", "icons/recycle", {6, 4}, "dir_trash/trash_pic", 4},
};
constexpr AlbumData lockedAlbum{"lock_folder", "icons/lock_folder", {0, 1}, "dir_photos_5/folder_lock_pic", 5};
constexpr OSCell filmCell{0, 3};

/// Refuses to open until the computer has had enough of it and starts anew.
class LockedFolder : public OsDirectoryImages {
public:
    using OsDirectoryImages::OsDirectoryImages;

    // Openings one to three raise the count to 3 and show an error. The fourth raises it to 4 and
    // restarts the system, and from the fifth on 4 > 3 holds, so the folder opens like a normal
    // one.
    void open() override {
        if (errors_ > errorsBeforeRestart) return OsDirectoryImages::open();
        if (++errors_ <= errorsBeforeRestart) return os.showError();
        os.restart();
        playSound("os_reboot");
    }

private:
    int errors_ = 0;
};

}  // namespace

LabComputer::LabComputer(stage::Container* layer, stage::Point at, std::function<void()> showFilm)
    : Computer(layer, at,
               {.albums = albums,
                .atlas = "texture_atlas_os",
                .prefix = "",
                .albumAtlas = "texture_atlas_os",
                .logo = "gaf_os_center_logo",
                .windowWidth = 492,
                .windowHeight = 362,
                .os = {.shade = 0.6, .errorSound = "os_error"}}),
      cover_(make<OSSplashScreen>(this, screenMiddle, screenWidth, screenHeight)) {
    addAlbum<LockedFolder>(lockedAlbum);
    addPicture("icons/video");
    os->desktop->addShortcut(make<OSProgram>(*os, "dir_install_arch", "icons/video", std::move(showFilm)), filmCell);
    cover_->addClock(19, 13);
}

void LabComputer::on() {
    Computer::on();
    // The delay is given in milliseconds, so 4.2 seconds become 4200.
    level().setTimer(
        [this] { cover_->away = [this] { return level().heroDistance(position() + screenMiddle) >= awayDistance; }; },
        1000 * brightTime);
}
