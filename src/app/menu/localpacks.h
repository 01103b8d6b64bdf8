#pragma once

#include "app/menu/padmanager.h"

#include <atomic>
#include <map>
#include <thread>

namespace menu {

/// Takes the packs from a folder of this computer or its network, and copies them where the game keeps them.
class LocalPacks : public PackSource {
public:
    LocalPacks(std::string from, std::string to) : from_(std::move(from)), to_(std::move(to)) {}

    Progress progress(const std::string& pack) override;
    void fetch(const std::string& pack) override;
    std::string folder(const std::string& pack) const override { return to_ + "/" + pack; }

private:
    struct Copy {
        std::atomic<double> bytes = 0, totalBytes = 0;
        std::atomic<bool> ended = false;
        std::jthread thread{};
    };
    void copy(const std::string& pack, Copy& copy, const std::stop_token& stopped) const;

    std::string from_, to_;
    std::map<std::string, Copy> copies_;
};

}  // namespace menu
