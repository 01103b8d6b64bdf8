#pragma once

#include "game/core/words.h"
#include "game/util/os/osdesktop.h"
#include "game/util/os/osdirectory.h"
#include "game/util/os/tobrinos.h"

#include <functional>
#include <string>
#include <vector>

/// A folder of pictures on a computer's desktop.
struct AlbumData {
    const char* name;
    const char* icon;  ///< among the computer's own pictures
    OSCell cell;
    const char* pictures;  ///< their names without the number, which begins with 1
    int count;
};

struct ComputerData {
    std::vector<AlbumData> albums{};
    std::string atlas = "texture_atlas";  ///< of its own pictures
    std::string prefix = "os/";           ///< of their names there
    std::string albumAtlas = "texture_atlas";
    const char* logo = "gaf_os_center";
    double windowWidth = 570, windowHeight = 364;
    OSConfig os{.at = {-2, 19}};
};

/// A desktop computer with its folders, which data describe. It comes on with on(). Its origin is the middle of its
/// screen, which is 602 x 384.
class Computer : public stage::Container {
public:
    Computer(stage::Container* layer, stage::Point at, ComputerData data);

    /// Takes four seconds. Until then the screen is empty.
    void on() { os->on(); }

    /// Makes a picture of its atlas known, by its name without the prefix.
    void addPicture(const std::string& name);
    /// A folder that behaves in its own way derives from OsDirectoryImages.
    template <class Folder = OsDirectoryImages>
    void addAlbum(const AlbumData& album) {
        fill(make<Folder>(*os, album.name, album.icon, data_.windowWidth, data_.windowHeight), album);
    }

    TobrinOS* const os;
    std::function<bool()> available{};  ///< whether it can be used; without it always

private:
    void fill(OsDirectoryImages* folder, const AlbumData& album);

    const ComputerData data_;
};
