/*
 * Renders sound entries from JSON sheets, packs them as MP3, decodes the bytes again with
 * libsndfile and measures what comes back. Small helpers write a throwaway sheet, decode a file
 * and compare signals. The tests built on them cover repeatable output, seamless loops, the sheets
 * found under the art folder, and the wording of faults. Loops are measured as circles: sample
 * indices wrap from the end to the start, so the seam is judged like every other place.
 */
#include "workshop/fault.h"
#include "workshop/makers.h"
#include "workshop/sound/room.h"
#include "workshop/sound/sound.h"

#include <gtest/gtest.h>
#include <sndfile.hh>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>

using namespace workshop::sound;
namespace fs = std::filesystem;

namespace {

std::string sheetOf(const std::string& text) {
    // Each call overwrites the same file, so a sheet has to be read before the next call. The
    // unnamed stream closes at the end of its statement, which puts the text on disk before the
    // path is returned.
    const std::string path = testing::TempDir() + "sheet.json";
    std::ofstream(path) << text;
    return path;
}

Audio rendered(const std::string& entry) {
    return Sheet(sheetOf("{\"it\": " + entry + "}")).render("it");
}

/// What the game gets when it reads the file.
Audio decoded(const std::vector<std::uint8_t>& file) {
    std::FILE* place = std::tmpfile();
    std::fwrite(file.data(), 1, file.size(), place);
    // Rewinding also flushes the buffered bytes; the decoder reads through the bare descriptor and
    // would otherwise miss them.
    std::rewind(place);
    // Passing false leaves the descriptor with the FILE, so fclose below closes it exactly once.
    SndfileHandle handle(fileno(place), false);
    // The 5000 spare frames let a decoder that yields more than the announced length show it in
    // the size, instead of being cut to fit. Samples are interleaved, left before right, so two
    // channels are assumed.
    Signal both(static_cast<size_t>(handle.frames() + 5000) * 2);
    both.resize(static_cast<size_t>(handle.readf(both.data(), handle.frames() + 5000)) * 2);
    std::fclose(place);
    Audio audio;
    for (size_t i = 0; i < both.size(); i += 2) {
        audio.left.push_back(both[i]);
        audio.right.push_back(both[i + 1]);
    }
    return audio;
}

/// The strongest change of direction between neighbouring samples, which is what a click is.
double sharpest(const Signal& loop, size_t from, size_t count) {
    const size_t n = loop.size();
    double most = 0;
    for (size_t i = from; i < from + count; ++i) {
        // A steady slope gives 0, while 0, 0.1, 0 gives 0.2.
        most = std::max<double>(most, std::abs(loop[i % n] - 2 * loop[(i + 1) % n] + loop[(i + 2) % n]));
    }
    return most;
}

// Root mean square of the difference over a window that wraps at the end of a. Since b is indexed
// by a's length, it must be at least as long, and count must not be 0.
double difference(const Signal& a, const Signal& b, size_t from, size_t count) {
    double sum = 0;
    for (size_t i = from; i < from + count; ++i) sum += std::pow(a[i % a.size()] - b[i % a.size()], 2);
    return std::sqrt(sum / static_cast<double>(count));
}

constexpr const char* smallPiece = R"({"mood": "lake", "form": "A4 C7", "tempo": 150})";

TEST(Sheets, SameSourcesGiveSameBytes) {
    for (const char* entry : {R"({"kit": "stream", "length": 1})", smallPiece}) {
        EXPECT_EQ(mp3(rendered(entry)), mp3(rendered(entry))) << entry;
    }
}

bool clicksAtItsSeam(const Signal& loop) {
    constexpr double inaudible = 0.0003;
    const size_t n = loop.size();
    // The first window starts at the 16 samples before the seam and the 16 after it, the second at
    // all the others. With 0.01 as the sharpest bend elsewhere, the seam may reach 0.0113; the
    // added constant keeps near silence from counting as a click. The loop must be longer than 32
    // samples, or n - 32 wraps round to a huge count.
    return sharpest(loop, n - 16, 32) > 1.1 * sharpest(loop, 16, n - 32) + inaudible;
}

TEST(Sheets, LoopsHaveNoGapAndNoClick) {
    const char* loops[] = {
        R"({"kit": "rumble", "loop": true, "length": 3, "high_cut": 120})",
        R"({"kit": "motor", "loop": true, "length": 1.7, "pitch": 4, "reverb": 0.5, "room": "hall"})",
        R"({"loop": true, "length": 2, "layers": [{"kit": "glow"}, {"kit": "bell", "at": 1.5}]})",
        smallPiece,
    };
    for (const char* entry : loops) {
        const Audio audio = rendered(entry), heard = decoded(mp3(audio));
        // MP3 coding tends to pad a sound at its ends, and a single extra frame would be heard as
        // a gap at each repeat.
        ASSERT_EQ(heard.size(), audio.size()) << entry;
        EXPECT_FALSE(clicksAtItsSeam(heard.left)) << entry;
    }
}

TEST(Sheets, PackingIsAsTrueAtALoopsSeamAsElsewhere) {
    Audio tone;
    tone.loop = true;
    for (size_t i = 0; i < 44100; ++i) {  // strongest at the very seam
        tone.left.push_back(static_cast<float>(0.4 * std::cos(turn * 220 * static_cast<double>(i) / sampleRate)));
    }
    tone.right = tone.left;
    const Audio heard = decoded(mp3(tone));
    ASSERT_EQ(heard.size(), tone.size());
    // Samples 44000 to 44199 wrap at 44100, so the window holds 100 on either side of the seam.
    // The yardstick is the coding error in the middle of the tone.
    EXPECT_LE(difference(tone.left, heard.left, 44000, 200), 3 * difference(tone.left, heard.left, 20000, 2000));
}

TEST(Sheets, EverySoundOfTheGameIsClearAndAsLoudAsItsKind) {
    constexpr double twoSteps = 0.65;  // seconds; a longer one would keep later steps silent
    // Runs on its own thread for each sheet and returns its complaints as text, so one bad sound
    // doesn't hide the others; an empty string means success.
    const auto check = [](const fs::path& path) {
        std::string faults;
        const Sheet sheet(path);
        const auto entries = workshop::readJson(path);
        const bool music = path.filename() == "music.json";
        auto made = workshop::Store::shared();
        for (const std::string& name : sheet.names()) {
            const Audio heard = decoded(workshop::soundFile(sheet, name, made));
            // Everything in music.json counts as a loop, whether or not its entry says so.
            const bool loop = music || entries.at(name).value("loop", false);
            const double seconds = static_cast<double>(heard.size()) / sampleRate;
            const double loudness = loop ? loudnessThroughout(heard) : loudestMoment(heard);
            const double top = std::max(peak(heard.left), peak(heard.right));
            double middle = 0;
            // The mean of the samples, which should lie near 0.
            for (float x : heard.left) middle += x / static_cast<double>(heard.size());
            const auto expect = [&](bool good, const char* what, double value) {
                if (!good) faults += path.string() + ": " + name + ": " + what + " " + std::to_string(value) + "\n";
            };
            expect(top < 0.999, "clips at", top);
            expect(std::abs(middle) < 0.002, "is off the middle by", middle);
            if (loop) expect(!clicksAtItsSeam(heard.left) && !clicksAtItsSeam(heard.right), "clicks after", seconds);
            if (name.starts_with("step_")) expect(seconds < twoSteps, "is a step that lasts", seconds);
            if (music) {
                expect(loudness > -25 && loudness < -19, "has the loudness", loudness);
                expect(seconds >= 60 && seconds <= 180, "lasts", seconds);
            } else {
                expect(loudness > (loop ? -36 : -30) && loudness < -13, "has the loudness", loudness);
            }
        }
        return faults;
    };
    std::vector<std::future<std::string>> checks;
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(TEST_FILES) / "../../art")) {
        const fs::path& path = entry.path();
        if (path.filename() == "sounds.json" || path.filename() == "music.json") {
            // The path is copied into the task, because the reference ends with this turn of the
            // loop.
            checks.push_back(std::async(std::launch::async, check, path));
        }
    }
    // Keeps the test from passing with nothing checked when the folder holds too few sheets.
    ASSERT_GE(checks.size(), 5U);
    // An exception thrown inside a check comes out again at get and fails the test.
    for (auto& one : checks) EXPECT_EQ(one.get(), "");
}

// Every message must begin with the sheet's path and contain each listed part somewhere. Some
// parts are the expected hint, such as "door" for "dor"; layers and instruments are counted from
// 1, so a bad second layer is "layer 2".
TEST(Sheets, AFaultNamesItsFileEntryAndKey) {
    const struct {
        const char* text;
        std::vector<std::string> parts;
    } cases[] = {
        {R"({"it": {"kit": "dor"}})", {"it", "kit", "dor", "door"}},
        {R"({"it": {"kit": "door", "creek": 1}})", {"it", "creek", "creak"}},
        {R"({"it": {"kit": "door", "creak": "loud"}})", {"it", "creak", "0", "1"}},
        {R"({"it": {"layers": [{"kit": "drip"}, {"kit": "step", "ground": "moon"}]}})",
         {"it", "layer 2", "ground", "moon"}},
        {R"({"it": {"kit": "hum", "loop": true}})", {"it", "length"}},
        {R"({"it": {"kit": "drip", "envelope": [[1, 1], [0, 1]]}})", {"it", "envelope"}},
        {R"({"it": {"kit": "chime", "notes": "1 x"}})", {"it", "notes", "1 x"}},
        {R"({"it": {"mood": "lake", "form": "A4 Z4"}})", {"it", "form", "Z4"}},
        {R"({"it": {"mood": "lake", "chords": {"A": "1 9"}}})", {"it", "chords", "A", "9"}},
        {R"({"it": {"mood": "lake", "themes": {"A": "1:x"}}})", {"it", "themes", "A", "x"}},
        {R"({"it": {"mood": "lake", "instruments": [{"play": "theme", "with": "tuba"}]}})",
         {"it", "instrument 1", "with", "tuba"}},
        {R"({"it": {"mood": "lake", "themes": {"C": "1:90"}}})", {"it", "themes", "C", "longer"}},
        {R"({"it": {"mood": "lake", "beats": 4}})", {"it", "rhythms", "two bars"}},
        {R"({"it": {"kit": "door")", {"parse error"}},
    };
    for (const auto& [text, parts] : cases) {
        const std::string path = sheetOf(text);
        try {
            // Reading and rendering both sit inside the try, so a fault from either step counts.
            Sheet(path).render("it");
            ADD_FAILURE() << "no fault for " << text;
        } catch (const workshop::Fault& fault) {
            const std::string message = fault.what();
            EXPECT_EQ(message.find(path), 0U) << message;
            for (const std::string& part : parts)
                EXPECT_NE(message.find(part), std::string::npos) << part << " in " << message;
        }
    }
}

}  // namespace
