/*
 * Checks the mixer without a sound card, by calling the two sides that drive it directly. tick()
 * is the game's clock, 60 to the second, and decides position and end; mix() is the device asking
 * for samples, which decides what is heard. Running one without the other shows how they drift and
 * meet again. The sounds are computed so that a sample tells its time or its expected value. The
 * later tests write sound files into memory with libsndfile and read them back with readSound,
 * whose samples arrive in the background, so waitFor has to come before looking at them.
 */
#include "stage/mixer.h"

#include "stage/log.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <numbers>
#include <thread>

namespace stage {
namespace {

constexpr int rate = 44100;
constexpr int framesPerTick = rate / 60;
// A glide over the full range takes at least 256 samples; the extra hundredth leaves room for
// rounding.
constexpr float softestStep = 1.01f / 256;  ///< between neighbouring samples while the volume glides at its fastest

std::shared_ptr<Sound> makeSound(int length, const std::function<double(int)>& sample, int soundRate = rate) {
    auto sound = std::make_shared<Sound>();
    sound->rate = soundRate;
    sound->channels = 1;
    sound->length = length;
    for (int i = 0; i < length; ++i) sound->samples.push_back(static_cast<std::int16_t>(std::lrint(32767 * sample(i))));
    sound->ready = length;
    return sound;
}

std::shared_ptr<Sound> makeSteady(int length, double value = 0.5) {
    return makeSound(length, [=](int) { return value; });
}

/// The value tells the place.
std::shared_ptr<Sound> makeSlope(int length) {
    return makeSound(length, [=](int i) { return 0.8 * i / length; });
}

double sine(int i, double frequency, double sampleRate = rate) {
    return std::sin(2 * std::numbers::pi * frequency * i / sampleRate);
}

struct Heard {
    std::vector<float> left, right;

    // Largest jump between neighbouring samples on the left, which is how a click would show. The
    // right side is not looked at.
    float steepest(std::size_t from = 1) const {
        float most = 0;
        for (std::size_t i = from; i < left.size(); ++i) most = std::max(most, std::abs(left[i] - left[i - 1]));
        return most;
    }
};

/// Mixes as the device does while the game runs.
Heard listen(Mixer& mixer, int ticks, bool gameRuns = true) {
    Heard heard;
    std::vector<float> buffer(2 * framesPerTick);
    for (int tick = 0; tick < ticks; ++tick) {
        mixer.mix(buffer.data(), framesPerTick);
        for (int i = 0; i < framesPerTick; ++i) {
            heard.left.push_back(buffer[static_cast<std::size_t>(2 * i)]);
            heard.right.push_back(buffer[static_cast<std::size_t>(2 * i + 1)]);
        }
        if (gameRuns) mixer.tick();
    }
    return heard;
}

// The opposite of listen: the game goes on and no device asks for anything.
void run(Mixer& mixer, int ticks) {
    for (int i = 0; i < ticks; ++i) mixer.tick();
}

TEST(Sound, PositionAndEndFollowTheTicksAlone) {
    struct Case {
        int soundRate, length;
        double position;
        int loops, ticks;
    };
    // Ticks are the playing time rounded up, and at least one: 22051 samples at 22050 Hz need 61.
    // The start position counts for the first loop alone, so 250 ms with 2 loops is 15 + 30 ticks.
    // A start past the end is over after one tick, an empty sound ends even when endless, and a
    // negative or NaN start or 0 loops plays once from the beginning.
    for (const auto& [soundRate, length, position, loops, ticks] :
         {Case{44100, 22050, 0, 1, 30}, Case{44100, 22050, 0, 3, 90}, Case{44100, 22050, 250, 2, 45},
          Case{44100, 1, 0, 1, 1}, Case{44100, 0, 0, -1, 1}, Case{22050, 22051, 0, 1, 61},
          Case{48000, 48000, 0, 2, 120}, Case{44100, 22050, 9000, 1, 1}, Case{44100, 22050, -5, 0, 30},
          Case{44100, 22050, std::nan(""), 1, 30}}) {
        SCOPED_TRACE(text(soundRate, " Hz, ", length, " samples, from ", position, ", loops ", loops));
        Mixer mixer;
        SoundChannel channel = mixer.play(makeSound(
                                              length, [](int) { return 0; }, soundRate),
                                          position, loops, 0);
        // One tick short of the end it must still play, so the end is checked to the exact tick.
        run(mixer, ticks - 1);
        EXPECT_TRUE(channel.playing());
        run(mixer, 1);
        EXPECT_FALSE(channel.playing());
        EXPECT_NEAR(channel.position(), 1000.0 * length / soundRate, 1e-9);
    }
}

TEST(Sound, PositionStartsAgainWithEachLoopAndStaysWhenStopped) {
    Mixer mixer;
    SoundChannel channel = mixer.play(makeSteady(rate), 500, -1);
    run(mixer, 15);
    EXPECT_DOUBLE_EQ(channel.position(), 750);
    // A thousand seconds are a thousand whole loops of this sound, so the position must return to
    // 750 without any error adding up.
    run(mixer, 60 * 1000);
    EXPECT_DOUBLE_EQ(channel.position(), 750);
    channel.stop();
    run(mixer, 100);
    EXPECT_DOUBLE_EQ(channel.position(), 750);
    EXPECT_EQ(mixer.playingCount(), 0);
}

TEST(Sound, HandlesOutliveTheMixer) {
    SoundChannel channel, none;
    {
        Mixer mixer;
        channel = mixer.play(makeSteady(rate));
        EXPECT_FALSE(mixer.play(nullptr).playing());
    }
    // One handle has lost its mixer and the other never had one. Every call on them must be
    // harmless and report a silent channel at 0.
    for (SoundChannel* c : {&channel, &none}) {
        c->setVolume(1);
        c->setPan(0);
        c->stop();
        EXPECT_FALSE(c->playing());
        EXPECT_EQ(c->position(), 0);
    }
}

TEST(Sound, WhatIsHeardIsTheSoundWithVolumeAndPan) {
    const auto sound = makeSound(rate, [](int i) { return 0.8 * sine(i, 441); });
    struct Case {
        double volume, pan, left, right;
    };
    // Pan weakens the far side and leaves the near one: 0.25 gives 0.75 on the left and 1 on the
    // right. Values out of range are held to it, so 7 and 9 act as 1 and 1. A NaN volume is
    // silence, a NaN pan the middle.
    for (const auto& [volume, pan, left, right] :
         {Case{1, 0, 1, 1}, Case{0.5, 0, 0.5, 0.5}, Case{1, -1, 1, 0}, Case{1, 0.25, 0.75, 1}, Case{7, 9, 0, 1},
          Case{std::nan(""), 0, 0, 0}, Case{1, std::nan(""), 1, 1}}) {
        SCOPED_TRACE(text("volume ", volume, ", pan ", pan));
        Mixer mixer;
        mixer.play(sound, 0, 1, volume, pan);
        const Heard heard = listen(mixer, 20);
        // Compared from the very first sample: a sound that starts at its beginning must not be
        // faded in.
        for (int i = 0; i < 20 * framesPerTick; ++i) {
            const auto at = static_cast<std::size_t>(i);
            ASSERT_NEAR(heard.left[at], left * sound->samples[at] / 32768, 1e-6) << i;
            ASSERT_NEAR(heard.right[at], right * sound->samples[at] / 32768, 1e-6) << i;
        }
    }
}

TEST(Sound, LoopsWithoutAGap) {
    Mixer mixer;
    const int length = 1000;
    const auto sound = makeSlope(length);
    mixer.play(sound, 0, 5);
    const Heard heard = listen(mixer, 10);
    for (std::size_t i = 0; i < heard.left.size(); ++i) {
        // Sample 1000 must be the first of the sound again, with no fade or pause. After 5000
        // samples there is silence, and 7350 are listened to.
        const float expected = i < 5 * length ? static_cast<float>(sound->samples[i % length]) / 32768 : 0;
        ASSERT_FLOAT_EQ(heard.left[i], expected) << i;
    }
}

TEST(Sound, OtherRatesKeepTheirPitchAcrossLoops) {
    for (const int soundRate : {11025, 22050, 48000, 96000}) {
        SCOPED_TRACE(soundRate);
        Mixer mixer;
        // One second holds 440 whole periods, so the sine goes on smoothly over the loop and can
        // be compared with an endless one. Two seconds are heard, which crosses the loop once.
        const int length = soundRate;
        mixer.play(makeSound(
                       length, [=](int i) { return 0.5 * sine(i, 440, soundRate); }, soundRate),
                   0, -1);
        const Heard heard = listen(mixer, 120);
        for (int i = 10; i < 2 * rate; ++i)
            ASSERT_NEAR(heard.left[static_cast<std::size_t>(i)], 0.5 * sine(i, 440), 0.005);
    }
}

TEST(Sound, NothingClicks) {
    Mixer mixer;
    // The sound has one steady value, so every change that is heard comes from the glide itself.
    SoundChannel channel = mixer.play(makeSteady(10 * rate), 1000);
    // Each call goes on where the one before ended, so the order of the steps matters. The first
    // sample is checked against the old level because steepest() sees no jump between two
    // recordings; it may already have moved a step or two.
    const auto expectSoft = [&](const char* what, float before, float after) {
        const Heard heard = listen(mixer, 5);
        EXPECT_LE(heard.steepest(), softestStep) << what;
        EXPECT_NEAR(heard.left.front(), before, 2 * softestStep) << what;
        EXPECT_NEAR(heard.left.back(), after, 1e-4) << what;
    };
    expectSoft("start in the middle", 0, 0.5f);
    channel.setVolume(0.2);
    expectSoft("volume", 0.5f, 0.1f);
    channel.setPan(1);
    expectSoft("pan", 0.1f, 0);
    channel.setPan(0);
    channel.setVolume(1);
    expectSoft("volume and pan", 0, 0.5f);
    mixer.suspend(true);
    expectSoft("suspended", 0.5f, 0);
    mixer.suspend(false);
    expectSoft("resumed", 0, 0.5f);
    channel.stop();
    expectSoft("stopped", 0.5f, 0);
}

TEST(Sound, StandsStillWhileSuspended) {
    Mixer mixer;
    const auto sound = makeSlope(5 * rate);
    mixer.play(sound);
    const float before = listen(mixer, 60).left.back();
    mixer.suspend(true);
    listen(mixer, 100, false);
    mixer.suspend(false);
    // The slope rises by 0.16 a second. The 100 ticks of suspension would add 0.27 if the sound
    // went on, while the one tick heard here adds 0.003, within the tolerance. It is also long
    // enough for the volume to glide back up.
    EXPECT_NEAR(listen(mixer, 1).left.back(), before, 0.005);
}

TEST(Sound, ComesBackToTheGameOnlyAfterAnAudibleDrift) {
    struct Case {
        int loops, ticksAhead;
        bool jumps;
    };
    // A sound played once may be 4 ticks (67 ms) off but not 12 (200 ms). An endless one is left
    // alone at 200 ms and brought back at 2.5 seconds.
    for (const auto& [loops, ticksAhead, jumps] :
         {Case{1, 4, false}, Case{1, 12, true}, Case{-1, 12, false}, Case{-1, 150, true}}) {
        SCOPED_TRACE(text("loops ", loops, ", ahead by ", ticksAhead));
        Mixer mixer;
        const int length = 10 * rate;
        SoundChannel channel = mixer.play(makeSlope(length), 0, loops);
        listen(mixer, 60);
        listen(mixer, ticksAhead, false);
        const Heard heard = listen(mixer, 10);
        // Turns the value back into seconds: the slope climbs to 0.8 over 10 seconds, so 0.08 is
        // the place at one second.
        const double place = heard.left.back() / 0.8 * 10, game = channel.position() / 1000;
        EXPECT_NEAR(place, game + (jumps ? 0 : ticksAhead / 60.0), 0.02);
        // The jump back to the game's place must be blended over, not cut.
        EXPECT_LE(heard.steepest(), softestStep);
    }
}

TEST(Sound, ADeviceThatComesLateJoinsIn) {
    Mixer mixer;
    mixer.play(makeSlope(10 * rate), 0, -1);
    run(mixer, 120);
    // Two seconds passed before the first mix, so the sound must join at that place and not at its
    // start.
    EXPECT_NEAR(listen(mixer, 5).left.back() / 0.8 * 10, 2 + 5 / 60.0, 0.02);
}

TEST(Sound, GivesItsMemoryBackWithoutADevice) {
    Mixer mixer;
    const auto sound = makeSteady(rate);
    std::vector<SoundChannel> kept;
    for (int i = 0; i < 1000; ++i) {
        kept.push_back(mixer.play(sound));
        run(mixer, 1);
        kept.back().stop();
    }
    run(mixer, 100);
    // The test's own pointer is the last one left: neither the mixer nor the thousand handles
    // still kept may hold the sound, although no mix ever ran to clear anything away.
    EXPECT_EQ(sound.use_count(), 1);
    mixer.play(sound);
    EXPECT_NEAR(listen(mixer, 1).left.back(), 0.5, 1e-4);
}

TEST(Sound, ManyLoudSoundsAreTurnedDownNotCutOff) {
    Mixer mixer;
    const auto sound = makeSound(rate, [](int i) { return sine(i, 441); });
    for (int i = 0; i < 64; ++i) mixer.play(sound, 0, -1);
    const Heard heard = listen(mixer, 60);
    for (const float sample : heard.left) ASSERT_LE(std::abs(sample), 1);
    // Added up, the 64 sines would reach 64. Cutting them off at 1 would give nearly a square
    // wave, far from the sine, so this tells turning down from clipping. The first half second is
    // left for the level to settle.
    double error = 0;
    for (int i = rate / 2; i < rate; ++i)
        error = std::max(error, std::abs(heard.left[static_cast<std::size_t>(i)] - sine(i, 441)));
    EXPECT_LT(error, 0.05);
    mixer.stopAll();
    // Time for the old sounds to fade and the level to recover before the new one is measured.
    listen(mixer, 30);
    mixer.play(makeSteady(rate));
    EXPECT_NEAR(listen(mixer, 1).left.back(), 0.5, 1e-3) << "full volume again";
}

// The game's side and the device's at the same time, for the thread sanitizer.
TEST(Sound, GameAndDeviceWorkSideBySide) {
    Mixer mixer;
    std::thread device([&] {
        std::vector<float> buffer(2 * 512);
        for (int i = 0; i < 2000; ++i) mixer.mix(buffer.data(), 512);
    });
    std::vector<SoundChannel> channels;
    for (int i = 0; i < 3000; ++i) {
        // The mixer gets the test's only pointer to each short sound, so sounds end and are
        // released while the other thread may be mixing. The handles used below are older ones,
        // some of which are already over.
        channels.push_back(mixer.play(makeSteady(100 + i), 0, i % 3));
        channels[channels.size() / 2].setVolume(0.3);
        if (i % 2) channels[channels.size() / 3].stop();
        mixer.tick();
    }
    device.join();
    mixer.stopAll();
    run(mixer, 100);
    EXPECT_EQ(mixer.playingCount(), 0);
}

// Encodes interleaved samples into memory through libsndfile's virtual file calls. The number of
// samples must be a multiple of channels.
std::shared_ptr<Bytes> writeFile(int format, int channels, const std::vector<float>& samples) {
    struct Memory {
        Bytes bytes;
        sf_count_t place = 0;
    } memory;
    SF_VIRTUAL_IO access{};
    access.get_filelen = [](void* m) { return static_cast<sf_count_t>(static_cast<Memory*>(m)->bytes.size()); };
    access.tell = [](void* m) { return static_cast<Memory*>(m)->place; };
    access.seek = [](sf_count_t offset, int from, void* m) {
        auto& [bytes, place] = *static_cast<Memory*>(m);
        return place = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? place : std::ssize(bytes));
    };
    access.read = [](void* to, sf_count_t count, void* m) {
        auto& [bytes, place] = *static_cast<Memory*>(m);
        count = std::min<sf_count_t>(count, std::ssize(bytes) - place);
        std::memcpy(to, bytes.data() + place, static_cast<std::size_t>(count));
        place += count;
        return count;
    };
    access.write = [](const void* from, sf_count_t count, void* m) {
        auto& [bytes, place] = *static_cast<Memory*>(m);
        // Grows but never shrinks, because the library goes back to fill in the header and then
        // writes over bytes in the middle.
        bytes.resize(std::max(bytes.size(), static_cast<std::size_t>(place + count)));
        std::memcpy(bytes.data() + place, from, static_cast<std::size_t>(count));
        place += count;
        return count;
    };
    SF_INFO info{};
    info.samplerate = rate;
    info.channels = channels;
    info.format = format;
    SNDFILE* file = sf_open_virtual(&access, SFM_WRITE, &info, &memory);
    sf_write_float(file, samples.data(), std::ssize(samples));
    // Closing writes what is still held back, so it has to come before the bytes are moved out.
    sf_close(file);
    return std::make_shared<Bytes>(std::move(memory.bytes));
}

constexpr int wav = SF_FORMAT_WAV | SF_FORMAT_PCM_16, mp3 = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;

std::vector<float> tone(int samples, double volume = 0.5) {
    std::vector<float> tone;
    for (int i = 0; i < samples; ++i) tone.push_back(static_cast<float>(volume * sine(i, 441)));
    return tone;
}

// ready is raised by the decoding side. It must reach length for a damaged file too, or this would
// wait forever.
void waitFor(const Sound& sound) {
    while (sound.ready < sound.length) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

TEST(SoundFiles, AreDecodedToTheirFullLength) {
    const int length = 100'000;
    struct Case {
        const char* name;
        int format;
        double volume, allowed;
    };
    // 16-bit wav may be off by about one step, mp3 is lossy and gets more. The loud mp3 can
    // overshoot full scale when decoded; a sample that wrapped round instead of being held would
    // be off by nearly 2.
    for (const auto& [name, format, volume, allowed] :
         {Case{"wav", wav, 0.5, 1.1 / 32768}, Case{"mp3", mp3, 0.5, 0.02}, Case{"loud mp3", mp3, 1, 0.03}}) {
        SCOPED_TRACE(name);
        const auto sound = readSound(writeFile(format, 1, tone(length, volume)), name);
        ASSERT_TRUE(sound);
        EXPECT_EQ(sound->length, length);
        waitFor(*sound);
        // Sample i is compared with sine i, so any delay added by the mp3 encoder must have been
        // removed. The ends are left out.
        for (int i = 2000; i < length - 2000; ++i)
            ASSERT_NEAR(sound->samples[static_cast<std::size_t>(i)] / 32768.0, volume * sine(i, 441), allowed) << i;
    }
}

TEST(SoundFiles, BrokenOnesGiveNothingAndOneLine) {
    const auto good = writeFile(wav, 2, tone(2000));
    // Patches a copy, so the good file stays whole for the next case. In a wav header the channel
    // count is at byte 22 and the sample rate at 24, low byte first.
    const auto changed = [&](std::size_t place, std::initializer_list<std::uint8_t> bytes) {
        auto copy = std::make_shared<Bytes>(*good);
        std::copy(bytes.begin(), bytes.end(), copy->begin() + static_cast<std::ptrdiff_t>(place));
        return copy;
    };
    const std::pair<const char*, std::shared_ptr<Bytes>> files[] = {
        {"missing", nullptr},
        {"empty", std::make_shared<Bytes>()},
        {"something else", std::make_shared<Bytes>(5000, std::uint8_t{'x'})},
        {"head only", std::make_shared<Bytes>(good->begin(), good->begin() + 20)},
        {"no channels", changed(22, {0, 0})},
        {"six channels", writeFile(wav, 6, tone(600))},
        {"no rate", changed(24, {0, 0, 0, 0})},
        {"mad rate", changed(24, {0xFF, 0xFF, 0xFF, 0x7F})},
    };
    for (const auto& [name, file] : files) {
        SCOPED_TRACE(name);
        // Each file has to leave exactly one message, so those of the one before must go first.
        clearTroubles();
        EXPECT_FALSE(readSound(file, name));
        EXPECT_EQ(troubles().size(), 1u);
    }
}

TEST(SoundFiles, OnesThatBreakOffEndInSilence) {
    for (const int format : {wav, mp3}) {
        const auto file = writeFile(format, 1, tone(200'000));
        file->resize(file->size() / 2);
        const auto sound = readSound(file, "half");
        ASSERT_TRUE(sound);
        waitFor(*sound);
        // The full length must be there even if the data ran out. The limits on length admit both
        // the half that was left and the full length the header may promise.
        EXPECT_EQ(std::ssize(sound->samples), sound->length);
        EXPECT_GT(sound->length, 90'000);
        EXPECT_LE(sound->length, 200'000);
    }
}

TEST(SoundFiles, UnwantedOnesAreLeft) {
    const auto file = writeFile(mp3, 1, tone(rate));
    // The results are dropped at once, so their decoding has no one left to serve. It must let go
    // of the file, and the wanted sound after them must still be finished.
    for (int i = 0; i < 200; ++i) readSound(file, "unwanted");
    const auto wanted = readSound(file, "wanted");
    waitFor(*wanted);
    while (file.use_count() > 1) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

TEST(SoundDevice, IsOptional) {
    const char* before = std::getenv("SDL_AUDIODRIVER");
    // Copied, because setenv may invalidate the pointer that getenv returned.
    const std::string kept = before ? before : "";
    Mixer mixer;
    clearTroubles();
    setenv("SDL_AUDIODRIVER", "nonsense", 1);
    // A device that can't be opened leaves one message, and the same mixer can be opened later
    // with a driver that works.
    EXPECT_FALSE(mixer.open());
    EXPECT_EQ(troubles().size(), 1u);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    EXPECT_TRUE(mixer.open());
    mixer.play(makeSteady(rate));
    mixer.close();
    // Closing twice must do no harm.
    mixer.close();
    // The environment belongs to the whole process, so later tests need it as it was. The checks
    // above are EXPECTs, which let the test get this far even when one fails.
    if (before)
        setenv("SDL_AUDIODRIVER", kept.c_str(), 1);
    else
        unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
}  // namespace stage
