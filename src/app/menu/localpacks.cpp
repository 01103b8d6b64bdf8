/*
 * Copies a pack from one folder to another in a thread of its own and tells how far it has come.
 * fetch() starts the copy, progress() reads the atomic counters that the thread fills, and the
 * finished folder itself is the sign that a pack is here, even after a restart.
 */
#include "app/menu/localpacks.h"

#include "stage/log.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace menu {

static constexpr const char* unfinished = ".part";

PackSource::Progress LocalPacks::progress(const std::string& pack) {
    const auto found = copies_.find(pack);
    const bool copying = found != copies_.end() && !found->second.ended;
    Progress progress;
    if (found != copies_.end()) {
        progress.bytes = found->second.bytes;
        progress.totalBytes = found->second.totalBytes;
    }
    std::error_code error;
    progress.status = copying                           ? Status::coming
                      : fs::exists(folder(pack), error) ? Status::here
                      : found != copies_.end()          ? Status::failed
                                                        : Status::missing;
    return progress;
}

void LocalPacks::fetch(const std::string& pack) {
    // Erasing an earlier copy stops its thread and waits for it, so two never write the same .part
    // folder. The map doesn't move its entries, so the reference given to the thread stays valid.
    copies_.erase(pack);
    Copy& copy = copies_[pack];
    copy.thread = std::jthread([this, pack, &copy](const std::stop_token& stopped) {
        try {
            this->copy(pack, copy, stopped);
        } catch (const fs::filesystem_error& error) {
            stage::report("packs", error.what());
        }
        copy.ended = true;
    });
}

void LocalPacks::copy(const std::string& pack, Copy& copy, const std::stop_token& stopped) const {
    const fs::path from = fs::path(from_) / pack, part = folder(pack) + unfinished;
    double total = 0;
    for (const auto& entry : fs::recursive_directory_iterator(from))
        if (entry.is_regular_file()) total += static_cast<double>(entry.file_size());
    copy.totalBytes = total;

    fs::remove_all(part);
    fs::create_directories(part);
    for (const auto& entry : fs::recursive_directory_iterator(from)) {
        if (stopped.stop_requested()) return;
        const fs::path place = part / fs::relative(entry.path(), from);
        if (entry.is_directory()) {
            fs::create_directories(place);
        } else {
            fs::copy_file(entry.path(), place);
            copy.bytes = copy.bytes + static_cast<double>(entry.file_size());
        }
    }
    // Renamed only when everything is copied, since progress() takes the folder's existence for
    // success.
    fs::rename(part, folder(pack));
}

}  // namespace menu
