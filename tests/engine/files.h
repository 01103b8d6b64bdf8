/*
 * Makes small valid game files in memory and writes them to a folder, so that tests need no stored
 * samples. The static makers return bytes without touching the disk, while png and zip go through
 * a scratch file in the folder and read it back. Results can be nested: pictures and atlases go
 * into zip, and write puts the outcome on disk and returns its path.
 */
#pragma once

#include "stage/loader.h"

#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <string>

/// A folder of small game files.
class TestFiles {
public:
    using Entries = std::map<std::string, stage::Bytes>;

    /// One that lives as long as the test, and is no other program's.
    TestFiles()
        : TestFiles(testing::TempDir() + "tobrin_" + std::to_string(getpid()) + "_" +
                    testing::UnitTest::GetInstance()->current_test_info()->name()) {
        // The other constructor has already made the folder, whose name holds the process id and
        // the test's name to keep it apart from others. As it asks for the current test, this
        // constructor works just inside a running test; elsewhere a folder must be given.
        stays_ = false;
    }
    explicit TestFiles(std::string folder) : folder_(std::move(folder)) {
        std::filesystem::create_directories(folder_);
    }
    ~TestFiles() {
        if (!stays_) std::filesystem::remove_all(folder_);
    }
    // A copy would share the folder, and the first of the two to be destroyed could remove it
    // under the other.
    TestFiles(const TestFiles&) = delete;

    std::string path(const std::string& name) const { return folder_ + "/" + name; }

    std::string write(const std::string& name, const stage::Bytes& bytes) const {
        // Names may contain folders, such as level1/sounds/frog.mp3, and a stream doesn't create
        // them.
        std::filesystem::create_directories(std::filesystem::path(path(name)).parent_path());
        // The stream is a temporary, so the file is closed, and complete, before the path is
        // returned.
        std::ofstream(path(name), std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        return path(name);
    }

    static stage::Bytes bytes(const std::string& text) { return {text.begin(), text.end()}; }

    stage::Bytes png(int width, int height) const {
        // Four bytes a pixel. Widening before the product keeps large sides from overflowing an
        // int.
        const auto size = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
        EXPECT_TRUE(stage::writePng(path("made.png"), {width, height, stage::Bytes(size, 255)}));
        return *stage::readFile(path("made.png"));
    }

    /// One region over the whole picture.
    static stage::Bytes atlas(const std::string& region, int width, int height) {
        return bytes("<TextureAtlas><SubTexture name='" + region + "' x='0' y='0' width='" + std::to_string(width) +
                     "' height='" + std::to_string(height) + "'/></TextureAtlas>");
    }

    stage::Bytes zip(const Entries& entries) const {
        const std::string name = path("made.zip");
        // ZIP_CREATE opens an archive that exists, so entries of the previous call would otherwise
        // stay in it.
        std::filesystem::remove(name);
        zip_t* archive = zip_open(name.c_str(), ZIP_CREATE, nullptr);
        // The archive refers to the content without copying it, and zip_close does the writing;
        // entries must live until then.
        for (const auto& [entry, content] : entries)
            zip_file_add(archive, entry.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0), 0);
        EXPECT_EQ(zip_close(archive), 0);
        return *stage::readFile(name);
    }

    /// Timelines of 10 frames that show one picture of 8 x 8.
    stage::Bytes timelines(const std::vector<std::string>& ids) const {
        Entries entries{{"atlas.webp", png(8, 8)}, {"atlas.xml", atlas("part", 8, 8)}};
        for (const std::string& id : ids)
            entries[id + ".json"] = bytes(R"({"frames":10,"bounds":[0,0,8,8],"parts":[{"regions":["part"]}]})");
        return zip(entries);
    }

    /// A tenth of a second of silence.
    static stage::Bytes wav() {
        // The four dots hold the place of the size, which is filled in at the end.
        stage::Bytes file = bytes("RIFF....WAVEfmt ");
        const auto add = [&file](std::uint32_t value, int size) {
            // WAV numbers are little-endian, so the lowest byte goes first.
            for (int i = 0; i < size; ++i) file.push_back(static_cast<std::uint8_t>(value >> 8 * i));
        };
        // 8000 samples a second for a tenth of a second, at two bytes each: 1600 bytes.
        constexpr std::uint32_t rate = 8000, length = rate / 10 * 2;
        // The format block in its fixed order: its length of 16, PCM, one channel, samples per
        // second, bytes per second, bytes per sample, bits per sample.
        for (const auto& [value, size] :
             {std::pair(16u, 4), {1u, 2}, {1u, 2}, {rate, 4}, {rate * 2, 4}, {2u, 2}, {16u, 2}})
            add(value, size);
        const stage::Bytes data = bytes("data");
        file.insert(file.end(), data.begin(), data.end());
        add(length, 4);
        // The new bytes are zero, which is silence in 16-bit samples.
        file.resize(file.size() + length);
        // The size excludes the first eight bytes: 44 of header and 1600 of data make 1644, less 8
        // is 1636, stored as 0x64 and 0x06. Two bytes are enough while the sound stays this short.
        file[4] = static_cast<std::uint8_t>((file.size() - 8) & 0xFF);
        file[5] = static_cast<std::uint8_t>((file.size() - 8) >> 8);
        file[6] = file[7] = 0;
        return file;
    }

private:
    std::string folder_;
    bool stays_ = true;
};
