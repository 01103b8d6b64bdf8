#pragma once

#include "stage/texture.h"

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

struct zip;

namespace stage {

/// A zip archive in memory. Several threads may read it.
class Archive {
public:
    /// Null, after a log line with `name`, for a broken archive.
    static std::unique_ptr<Archive> open(std::shared_ptr<const Bytes> file, const std::string& name);
    ~Archive();

    const std::vector<std::string>& entries() const { return entries_; }
    /// Nothing, after a log line, for an entry that is missing, broken or larger than any asset may be.
    std::optional<Bytes> read(const std::string& entry) const;

private:
    Archive() = default;

    std::shared_ptr<const Bytes> file_;
    std::string name_;
    ::zip* zip_ = nullptr;
    mutable std::mutex mutex_;
    std::vector<std::string> entries_;
};

}  // namespace stage
