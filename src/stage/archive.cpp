/*
 * Reads entries of a zip archive held in memory through libzip. open() lists the names once, and
 * read() then unpacks one entry at a time under a lock; failures are logged and give an empty
 * result.
 */
#include "stage/archive.h"

#include "stage/log.h"

#include <zip.h>

namespace stage {

static constexpr zip_uint64_t largestEntry = 256u << 20;

std::unique_ptr<Archive> Archive::open(std::shared_ptr<const Bytes> file, const std::string& name) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(file->data(), file->size(), 0, &error);
    zip_t* zip = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (!zip) {
        report("file", text(name, ": not a readable archive: ", zip_error_strerror(&error)));
        // The source passes to the archive only if opening succeeds, so here it must still be
        // freed.
        zip_source_free(source);
        zip_error_fini(&error);
        return nullptr;
    }
    std::unique_ptr<Archive> archive(new Archive);
    // libzip reads straight from these bytes without a copy, so they must live as long as zip_.
    archive->file_ = std::move(file);
    archive->name_ = name;
    archive->zip_ = zip;
    for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); ++i)
        if (const char* entry = zip_get_name(zip, static_cast<zip_uint64_t>(i), 0)) archive->entries_.push_back(entry);
    return archive;
}

Archive::~Archive() {
    // Closes without writing anything; file_ is destroyed only after this.
    zip_discard(zip_);
}

std::optional<Bytes> Archive::read(const std::string& entry) const {
    const auto fail = [&](const char* why) {
        report("file", text(name_, ": ", entry, ": ", why));
        return std::nullopt;
    };
    // One zip handle must not be used by several threads at once.
    const std::lock_guard lock(mutex_);
    zip_stat_t stat;
    if (zip_stat(zip_, entry.c_str(), 0, &stat) != 0 || !(stat.valid & ZIP_STAT_SIZE)) return fail("no such entry");
    // Checked before the memory is allocated; the limit is 256 MiB.
    if (stat.size > largestEntry) return fail("too large");
    zip_file_t* file = zip_fopen(zip_, entry.c_str(), 0);
    if (!file) return fail(zip_strerror(zip_));
    Bytes bytes(stat.size);
    const zip_int64_t got = zip_fread(file, bytes.data(), stat.size);
    // Closing tells whether the checksum was right.
    if (zip_fclose(file) != 0 || got != static_cast<zip_int64_t>(stat.size)) return fail("broken data");
    return bytes;
}

}  // namespace stage
