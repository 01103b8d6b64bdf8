#pragma once

#include "stage/display.h"
#include "stage/owner.h"

#include <memory>
#include <string>
#include <utility>

namespace menu {

/// Brings the levels that aren't installed with the game, in two packs.
class PackSource {
public:
    virtual ~PackSource() = default;

    enum class Status { missing, coming, here, failed };
    struct Progress {
        Status status = Status::missing;
        double bytes = 0, totalBytes = 0;
    };
    virtual Progress progress(const std::string& pack) = 0;
    virtual void fetch(const std::string& pack) = 0;
    /// The folder of a pack that is here.
    virtual std::string folder(const std::string& pack) const = 0;
};

/// Finds the levels' files, and has them fetched before a level needs them.
class PADManager {
public:
    /// Without a source the packs are folders beside the application's.
    explicit PADManager(std::unique_ptr<PackSource> source) : source_(std::move(source)) {}

    /// Waits until all packs are here, with a view of the progress over everything. The player may leave it before.
    stage::Story init();
    bool left() const { return left_; }
    /// The full path of a file or folder of the application or of a pack; "" if it's nowhere.
    std::string resolve(const std::string& path) const;

private:
    stage::Story bring(std::string pack);
    stage::Wait pause(double seconds);
    void makeView();
    void showProgress();

    std::unique_ptr<PackSource> source_;
    stage::Container* view_ = nullptr;
    stage::TextField* line_ = nullptr;
    bool left_ = false;
};

}  // namespace menu
