/*
 * Sets up the desktop that the player can browse on the professor's computer: picture albums, a
 * film and a folder that resists at first. The constructor registers the pictures, initialises the
 * system and then fills the desktop with folders, which refer to the pictures by their registered
 * names. Nothing runs until on() is called; it starts the system and later lets the cover react to
 * the hero's distance.
 */
#include "game/level2_1/objects/computer.h"

#include "game/core/level.h"
#include "game/util/os/osdesktop.h"
#include "game/util/os/osdirectory.h"
#include "game/util/os/ossplashscreen.h"
#include "game/util/os/tobrinos.h"

// Relative to the computer's own position; both the cover and the hero's distance are measured
// from it.
static constexpr stage::Point screenMiddle{1, -20};
static constexpr double screenWidth = 602, screenHeight = 383;
static constexpr double awayDistance = 500;
static constexpr double brightTime = 4.2;  // after it was switched on, wherever the hero is
static constexpr int errorsBeforeRestart = 3;

namespace {

const std::pair<const char*, const char*> clips[] = {
    {"mc_reboot", "gaf_os_reboot"},
    {"os_center_logo", "gaf_os_center_logo"},
    {"os_emotion_default", "gaf_os_emotion_1"},
    {"os_emotion_irritated", "gaf_os_emotion_4"},
};
const char* const pictures[] = {"selected_folder",       "window_simple_error_bg", "window_bg",
                                "window_button_close_1", "window_button_close_2",  "window_gallery_arrow"};

// One row makes a folder and its photos, numbered from 1: "dir_farm/photo_" with a count of 8
// gives photo_1 to photo_8. A count that is too high would ask for pictures that don't exist.
struct Album {
    const char* name;
    const char* icon;
    OSCell cell;
    const char* photos;  ///< their names without the number
    int count;
};
const Album albums[] = {
    {"photo", "icons/photo", {0, 0}, "dir_photos_1/photo_", 8},
    {"love", "icons/love", {1, 0}, "dir_photos_2/folder1_pic", 6},
    {"farm", "icons/farm", {2, 0}, "dir_farm/photo_", 8},
    {"catastrophe", "icons/catastrophe", {6, 0}, "dir_photos_3/folder4_pic", 12},
    {"lock_folder", "icons/lock_folder", {0, 1}, "dir_photos_5/folder_lock_pic", 5},
    {"recycle", "icons/recycle", {6, 4}, "dir_trash/trash_pic", 4},
};
constexpr OSCell filmCell{0, 3};

/// Refuses to open until the computer has had enough of it and starts anew.
class LockedFolder : public OsDirectoryImages {
public:
    using OsDirectoryImages::OsDirectoryImages;

    // The first three tries show an error and bring errors_ to 3. The fourth makes it 4 and
    // restarts the system, and from the fifth on the folder opens. The count is never reset, so it
    // stays open.
    void open() override {
        if (errors_ > errorsBeforeRestart) return OsDirectoryImages::open();
        if (++errors_ <= errorsBeforeRestart) return os.showError();
        os.restart();
        playSound("os_reboot");
    }

private:
    int errors_ = 0;
};

// A folder only on the desktop: opening it calls the callback instead of showing a directory.
class Film : public OSDirectory {
public:
    Film(TobrinOS& itsOs, std::function<void()> show)
        : OSDirectory(itsOs, "dir_install_arch", "icons/video"), show_(std::move(show)) {}

    void open() override { show_(); }

private:
    const std::function<void()> show_;
};

}  // namespace

Computer::Computer(stage::Container* layer, stage::Point at, std::function<void()> showFilm)
    : os_(make<TobrinOS>(this, OSConfig{.shade = 0.6, .errorSound = "os_error"})),
      cover_(make<OSSplashScreen>(this, screenMiddle, screenWidth, screenHeight)) {
    layer->add(this);
    setPosition(at);
    addAssets();
    os_->init();
    addFolders(std::move(showFilm));
    cover_->addClock(13, 13);
}

void Computer::addAssets() {
    // The name serves as key and as picture name, so addFolders can use the same strings.
    const auto addPicture = [this](const std::string& name) { os_->addAssetImage(name, name, "texture_atlas_os"); };
    for (const auto& [key, clip] : clips) os_->addAssetGafMovieClip(key, clip);
    for (const char* picture : pictures) addPicture(picture);
    addPicture("icons/video");
    for (const Album& album : albums) {
        addPicture(album.icon);
        for (int i = 1; i <= album.count; ++i) addPicture(album.photos + std::to_string(i));
    }
}

void Computer::addFolders(std::function<void()> showFilm) {
    for (const Album& album : albums) {
        // Compared as string_view, since == on two char pointers would compare addresses.
        const bool locked = album.name == std::string_view("lock_folder");
        OsDirectoryImages* folder = locked ? make<LockedFolder>(*os_, album.name, album.icon)
                                           : make<OsDirectoryImages>(*os_, album.name, album.icon);
        for (int i = 1; i <= album.count; ++i) folder->addDataImage(album.photos + std::to_string(i));
        os_->desktop->addShortcut(folder, album.cell);
    }
    os_->desktop->addShortcut(make<Film>(*os_, std::move(showFilm)), filmCell);
}

void Computer::on() {
    os_->on();
    // Until 4200 ms have passed the cover gets no condition from here, so distance doesn't matter.
    // Afterwards it counts the hero as away from 500 on.
    level().setTimer(
        [this] { cover_->away = [this] { return level().heroDistance(position() + screenMiddle) >= awayDistance; }; },
        1000 * brightTime);
}
