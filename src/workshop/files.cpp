/*
 * Names texts by their hash, reads and writes whole files, and packs a set of files into a zip
 * archive in memory. Reading answers a failure with no bytes, while writing and packing throw a
 * Fault.
 */
#include "workshop/files.h"

#include "workshop/fault.h"

#include <nettle/sha2.h>
#include <unistd.h>
#include <zip.h>

#include <atomic>
#include <fstream>

namespace fs = std::filesystem;

namespace workshop {

// Keeps the first 12 bytes of the SHA-256 sum and writes each as two hex digits, high half first,
// so a name has 24 characters.
std::string digest(std::string_view text) {
    sha256_ctx context;
    sha256_init(&context);
    sha256_update(&context, text.size(), reinterpret_cast<const std::uint8_t*>(text.data()));
    std::uint8_t sum[12];
    sha256_digest(&context, sizeof sum, sum);
    std::string result;
    for (const std::uint8_t byte : sum)
        result += "0123456789abcdef"[byte >> 4], result += "0123456789abcdef"[byte & 15];
    return result;
}

// Opening at the end makes tellg the size. A missing file, an empty one and a short read look the
// same to the caller.
Bytes readIfThere(const fs::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return {};
    Bytes bytes(static_cast<size_t>(file.tellg()));
    file.seekg(0);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    return file ? bytes : Bytes{};
}

void writeFile(const fs::path& path, std::string_view bytes) {
    static std::atomic<int> count = 0;
    fs::create_directories(path.parent_path());
    // Process number and counter give each write a rough file of its own, even when two go to the
    // same path.
    const fs::path rough = path.string() + "." + std::to_string(getpid()) + "." + std::to_string(++count);
    std::ofstream file(rough, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing flushes what is still buffered, so the check comes after it, and only a complete
    // file is renamed into place.
    file.close();
    if (!file) throw Fault("can't write " + path.string());
    fs::rename(rough, path);
}

std::string_view textOf(const Bytes& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

Bytes zip(const std::map<std::string, Bytes>& files) {
    zip_error_t error;
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    // zip_close gives up the archive's hold on the buffer; this second hold keeps the result
    // readable afterwards.
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (const auto& [name, bytes] : files) {
        // The bytes aren't copied here, so `files` has to live until zip_close has read them.
        const zip_int64_t index = zip_file_add(
            archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
        const std::string ending = fs::path(name).extension();
        const bool packed = ending == ".webp" || ending == ".zip" || ending == ".mp3";
        zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), packed ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 9);
        zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, 0x21, 0);  // always the same day
    }
    if (zip_close(archive) != 0) throw Fault(std::string("can't make an archive: ") + zip_strerror(archive));
    zip_source_open(target);
    zip_source_seek(target, 0, SEEK_END);
    Bytes bytes(static_cast<size_t>(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}

}  // namespace workshop
