#pragma once

#include "stage/clip.h"
#include "stage/display.h"
#include "stage/story.h"

#include <map>
#include <string>
#include <vector>

class OSBasicWindow;
class OSDesktop;
class OSMark;
class OSWindowSimpleError;

/// What may differ from one computer to another.
struct OSConfig {
    stage::Point at{};    ///< the middle of its screen in its layer
    double shade = 0.75;  ///< how dark everything below the front window is
    std::string errorSound = "os_window_open_normal";
};

/// A small desktop computer on a screen in a level. The level tells it its pictures and clips, calls init(), gives the
/// desktop its folders and switches it on:
///
///     os = make<TobrinOS>(layer, OSConfig{.at = {-2, 19}});
///     os->addAssetImage("icon_trash", "os/icons/recycle", "texture_atlas");
///     ...
///     os->init();
///     auto* trash = make<OsDirectoryImages>(*os, "trash", "icon_trash");
///     trash->addDataImage("trash_slide_1");
///     os->desktop->addShortcut(trash, {6, 4});
///     os->on();
///
/// It asks for the clips "mc_reboot", "os_center_logo", "os_emotion_default" and "os_emotion_irritated", and for the
/// pictures "selected_folder", "window_bg", "window_simple_error_bg", "window_button_close_1" (of windows),
/// "window_button_close_2" (of the gallery) and "window_gallery_arrow".
class TobrinOS : public stage::Container {
public:
    explicit TobrinOS(stage::Container* layer, OSConfig config = {});

    void addAssetImage(const std::string& key, const std::string& name, const std::string& atlas);
    void addAssetGafMovieClip(const std::string& key, const std::string& name);
    stage::Image* getAssetImage(const std::string& key) const;
    stage::Clip* getAssetGafMovieClip(const std::string& key) const;

    void init();
    /// Takes four seconds, after which it can be touched.
    void on();
    /// Goes off, shows how it starts, and comes on again.
    void restart();
    /// Says that something can't be done.
    void showError();

    const OSConfig config;
    OSDesktop* desktop = nullptr;
    OSMark* osMark = nullptr;

private:
    friend OSBasicWindow;
    struct Asset {
        std::string name, atlas;
    };

    Asset asset(const std::string& key) const;
    stage::Story starting();
    stage::Story restarting();
    void opened(OSBasicWindow& window);
    void closed(OSBasicWindow& window);
    /// Only the window in front can be touched, or the desktop when there's none.
    void refocus();

    std::map<std::string, Asset> assets_;
    stage::Container* layerWindows_;
    std::vector<OSBasicWindow*> open_;  ///< the last one is in front
    OSWindowSimpleError* error_ = nullptr;
    stage::Clip* mcReboot_ = nullptr;
};

/// The sign in the middle of the screen, and its face.
class OSMark : public stage::Container {
public:
    explicit OSMark(const TobrinOS& os);

    void addEmotion(const std::string& key, stage::Clip* clip);
    /// Once; then the "default" one is seen again.
    void showEmotion(const std::string& key);

private:
    void show(const std::string& key);

    std::map<std::string, stage::Clip*> emotions_;
    stage::Clip* emotion_ = nullptr;
};
