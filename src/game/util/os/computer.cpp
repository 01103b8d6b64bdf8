/*
 * Sets up a desktop computer from data. Pictures and clips are first made known to the system
 * under keys, and then each album becomes a folder with a shortcut that finds its icon by such a
 * key.
 */
#include "game/util/os/computer.h"

static constexpr const char* pictures[] = {"selected_folder",       "window_simple_error_bg", "window_bg",
                                           "window_button_close_1", "window_button_close_2",  "window_gallery_arrow"};

// os is declared before data_, so data.os is read before data is moved away.
Computer::Computer(stage::Container* layer, stage::Point at, ComputerData data)
    : os(make<TobrinOS>(this, data.os)), data_(std::move(data)) {
    layer->add(this);
    setPosition(at);
    os->addAssetGafMovieClip("mc_reboot", "gaf_os_reboot");
    os->addAssetGafMovieClip("os_center_logo", data_.logo);
    os->addAssetGafMovieClip("os_emotion_default", "gaf_os_emotion_1");
    os->addAssetGafMovieClip("os_emotion_irritated", "gaf_os_emotion_4");
    for (const char* picture : pictures) addPicture(picture);
    os->init();
    for (const AlbumData& album : data_.albums) addAlbum(album);
    // Asked anew in each frame, so a changed answer takes effect without a call.
    everyFrame([this] { touchable = !available || available(); });
}

void Computer::addPicture(const std::string& name) {
    os->addAssetImage(name, data_.prefix + name, data_.atlas);
}

void Computer::fill(OsDirectoryImages* folder, const AlbumData& album) {
    // Must come before addShortcut, as the shortcut looks its icon up at once.
    addPicture(album.icon);
    for (int i = 1; i <= album.count; ++i) {
        const std::string picture = album.pictures + std::to_string(i);
        os->addAssetImage(picture, picture, data_.albumAtlas);
        folder->addDataImage(picture);
    }
    os->desktop->addShortcut(folder, album.cell);
}
