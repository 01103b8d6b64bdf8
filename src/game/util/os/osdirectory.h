#pragma once

#include "game/util/os/oswindow.h"

#include <functional>
#include <string>
#include <vector>

/// What a shortcut on the desktop stands for.
class OSDirectory {
public:
    OSDirectory(TobrinOS& itsOs, std::string itsName, std::string icon)
        : name(std::move(itsName)), iconKey(std::move(icon)), os(itsOs) {}
    virtual ~OSDirectory() = default;

    const std::string name;
    const std::string iconKey;

    virtual void open() = 0;

protected:
    TobrinOS& os;
};

/// Does something of its own when it's opened.
class OSProgram : public OSDirectory {
public:
    OSProgram(TobrinOS& itsOs, std::string itsName, std::string icon, std::function<void()> action)
        : OSDirectory(itsOs, std::move(itsName), std::move(icon)), action_(std::move(action)) {}

    void open() override { action_(); }

private:
    const std::function<void()> action_;
};

/// A folder of pictures. Its window shows up to twelve of them small, a tap there one of them large.
class OsDirectoryImages : public OSDirectory {
public:
    OsDirectoryImages(TobrinOS& os, std::string name, std::string icon, double windowWidth = 492,
                      double windowHeight = 362);

    /// `key` as the computer knows the picture. All are added before the folder is first opened.
    void addDataImage(const std::string& key) { pictures_.push_back(key); }
    void open() override;

private:
    const double windowWidth_, windowHeight_;
    std::vector<std::string> pictures_;
    OSBasicWindow* window_ = nullptr;
};
