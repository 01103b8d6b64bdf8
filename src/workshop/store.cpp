#include "workshop/store.h"

#include "workshop/clip.h"
#include "workshop/fault.h"

#include <unistd.h>
#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <fstream>

namespace fs = std::filesystem;

namespace workshop {

namespace {

/// How a region lies in its file, before its packed pixels.
struct Head {
    int width, height;
    Box kept;
};

RegionPtr unpacked(const Bytes& file, const std::string& mark) {
    Head head;
    if (file.size() <= sizeof head) return nullptr;
    std::memcpy(&head, file.data(), sizeof head);
    auto region = std::make_shared<Region>();
    region->width = head.width, region->height = head.height, region->kept = head.kept, region->mark = mark;
    region->picture = Picture(head.kept.width, head.kept.height);
    auto& pixels = region->picture.pixels;
    uLongf size = pixels.size() * 4;
    const int result = uncompress(reinterpret_cast<Bytef*>(pixels.data()), &size, file.data() + sizeof head,
                                  file.size() - sizeof head);
    return result == Z_OK && size == pixels.size() * 4 ? region : nullptr;
}

Bytes packed(const Region& region) {
    const Head head{region.width, region.height, region.kept};
    const auto& pixels = region.picture.pixels;
    uLongf size = compressBound(pixels.size() * 4);
    Bytes file(sizeof head + size);
    std::memcpy(file.data(), &head, sizeof head);
    compress2(file.data() + sizeof head, &size, reinterpret_cast<const Bytef*>(pixels.data()), pixels.size() * 4, 1);
    file.resize(sizeof head + size);
    return file;
}

/// Nothing when the file is missing: another run may have cleaned up.
Bytes readIfThere(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

Store::Store(const fs::path& path) : path_(path) {
    fs::create_directories(path);
}

fs::path Store::fileOf(const std::string& mark) {
    const std::string name = digest(mark + programMark());
    const std::lock_guard lock(mutex_);
    used_.insert(name);
    return path_ / name;
}

Bytes Store::bytes(const std::string& recipe, const std::function<Bytes()>& make) {
    const fs::path path = fileOf(recipe);
    if (Bytes known = readIfThere(path); !known.empty()) return known;
    Bytes made = make();
    writeFile(path, textOf(made));
    return made;
}

RegionPtr Store::region(const Drawing& drawing, const std::string& known) {
    const std::string mark = known.empty() ? markOf(drawing) : known;
    const fs::path path = fileOf(mark);
    if (RegionPtr region = unpacked(readIfThere(path), mark)) return region;
    RegionPtr region = trimmed(render(drawing), mark);
    writeFile(path, textOf(packed(*region)));
    return region;
}

void Store::clean() const {
    for (const auto& entry : fs::directory_iterator(path_))
        if (const fs::path name = entry.path().filename(); !used_.contains(name) && !name.has_extension())
            fs::remove(entry.path());  // one with an extension is just being written by another run
}

const std::string& programMark() {
    static const std::string mark = [] {
        const fs::path program = fs::read_symlink("/proc/self/exe");
        return std::to_string(fs::file_size(program)) + "/" +
               std::to_string(fs::last_write_time(program).time_since_epoch().count());
    }();
    return mark;
}

void writeFile(const fs::path& path, std::string_view bytes) {
    static std::atomic<int> count = 0;
    fs::create_directories(path.parent_path());
    const fs::path rough = path.string() + "." + std::to_string(getpid()) + "." + std::to_string(++count);
    std::ofstream file(rough, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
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
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (const auto& [name, bytes] : files) {
        const zip_int64_t index = zip_file_add(
            archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
        const std::string ending = fs::path(name).extension();
        const bool packed = ending == ".png" || ending == ".zip" || ending == ".mp3";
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
