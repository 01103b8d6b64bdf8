/*
 * Checks how a film's pictures and sound are read, and how a Film runs them with the clock and
 * mixer of a stage. The test film's content is known, so the number of a picture can be worked out
 * from its grey and compared with the tick. FilmTest counts in firsts and ends how often the first
 * picture and the end are told; a test that sets its own callback replaces that count.
 */
#include "stage/film.h"

#include "stage/filmfile.h"
#include "stage/loader.h"
#include "stage/log.h"
#include "stage/stage.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <thread>

using namespace stage;

// One second of 30 pictures, 70 x 46. Each is a little lighter than the one before, and reddish in the left half. A
// tone sounds in the second half.
static const std::string path = TEST_FILES "film.mp4";
constexpr int filmTicks = 60;

static int number(const Picture& picture) {
    const std::uint8_t grey = picture.rgba[picture.rgba.size() - 4];
    return static_cast<int>(std::lround(grey / (7 * 255 / 219.0)));
}

TEST(FilmPictures, EachIsThereAtItsTimeAlsoAfterSeeking) {
    const auto pictures = FilmPictures::open(path);
    ASSERT_TRUE(pictures);
    // 31 and 59 are the second tick of their pictures, and going from 59 to 2 seeks backwards.
    for (const int start : {0, 0, 31, 59, 2, 0}) {
        SCOPED_TRACE(start);
        pictures->seek(start);
        // at() gives a picture only when there's a new one, so with -1 here the first tick after a
        // seek has to bring one.
        int seen = -1;
        for (int tick = start; tick < filmTicks; ++tick) {
            if (const Picture* news = pictures->at(tick)) seen = number(*news);
            ASSERT_EQ(seen, tick / 2) << "at tick " << tick;
            ASSERT_FALSE(pictures->over(tick));
        }
        EXPECT_FALSE(pictures->at(filmTicks));
        EXPECT_TRUE(pictures->over(filmTicks));
    }
}

TEST(FilmPictures, HaveTheirColoursUpToTheEdges) {
    const auto pictures = FilmPictures::open(path);
    const Picture* picture = nullptr;
    for (int tick = 0; tick < 30; ++tick)
        if (const Picture* news = pictures->at(tick)) picture = news;
    ASSERT_TRUE(picture);
    ASSERT_EQ(picture->width, 70);
    ASSERT_EQ(picture->height, 46);
    for (const int row : {0, 20, 45})
        for (const int column : {0, 30, 40, 63, 64, 69}) {
            const std::uint8_t* pixel = &picture->rgba[static_cast<std::size_t>(4 * (row * 70 + column))];
            // The 30 ticks end with picture 14, whose grey comes to 114.
            const int grey = 14 * 7 * 255 / 219;
            const bool reddish = column < 34;
            EXPECT_NEAR(pixel[0], grey + (reddish ? 115 : 0), 8) << column << ", " << row;
            EXPECT_NEAR(pixel[1], grey - (reddish ? 58 : 0), 8) << column << ", " << row;
            EXPECT_NEAR(pixel[2], grey, 8) << column << ", " << row;
            EXPECT_EQ(pixel[3], 255);
        }
}

struct FilmTest : testing::Test {
    // The stage must stand before the owner, which is built on its clock and is destroyed ahead of
    // it.
    Stage stage;
    Owner owner{stage.clock};
    int firsts = 0, ends = 0;

    // With this on, the first picture is there after one tick, so the tests can count on exact
    // ticks. It's shared by the whole program and therefore taken back at the end.
    FilmTest() { Loader::inStep = true; }
    ~FilmTest() override { Loader::inStep = false; }

    Film* play(const std::string& file) {
        Film* film = owner.make<Film>(owner, stage.mixer, file);
        film->onFirstPicture([this] { ++firsts; });
        film->onEnd([this] { ++ends; });
        return film;
    }
    void run(int ticks) {
        for (int i = 0; i < ticks; ++i) stage.tick();
    }
};

TEST_F(FilmTest, RunsWithTheClockToItsEndAndAgain) {
    Film* film = play(path);
    EXPECT_NEAR(film->duration(), 1, 0.05);
    EXPECT_TRUE(film->ownBounds().empty());
    run(1);
    EXPECT_EQ(firsts, 1);
    EXPECT_EQ(film->ownBounds(), (Rect{0, 0, 70, 46}));
    EXPECT_EQ(stage.mixer.playingCount(), 1);
    // After 60 ticks in all the film has reached its full length, but its end is told only in the
    // 61st.
    run(filmTicks - 1);
    EXPECT_NEAR(film->position(), 1, 1e-9);
    EXPECT_EQ(ends, 0);
    run(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(stage.mixer.playingCount(), 0);
    run(100);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(film->position(), 1, 1e-9);

    film->seek(0);
    run(filmTicks / 2);
    film->seek(0);
    EXPECT_EQ(film->position(), 0);
    run(filmTicks);
    EXPECT_EQ(ends, 1);
    run(1);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(firsts, 1);

    for (const double beyond : {-5.0, std::nan("")}) {
        film->seek(beyond);
        EXPECT_EQ(film->position(), 0);
    }
    // Seeking past the end is no error: the film just ends once more.
    film->seek(1000);
    run(3);
    EXPECT_EQ(ends, 3);
}

TEST_F(FilmTest, LeavesNothingOutWhileItIsBeingOpened) {
    // Now opening may take any number of ticks. The film's own time has to wait for it, so at the
    // first picture it stands at just one tick.
    Loader::inStep = false;
    Film* film = play(path);
    while (!firsts) run(1);
    EXPECT_NEAR(film->position(), 1.0 / ticksPerSecond, 1e-9);
    while (!ends) run(1);
    EXPECT_NEAR(film->position(), 1, 1e-9);
    play(path)->close();  // sooner than it's open
}

TEST_F(FilmTest, SoundsWithItsPictureAndItsOwnVolume) {
    const auto sound = readFilmSound(path);
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->milliseconds(), 1000, 50);
    // The samples arrive while this test runs, so none may be looked at before ready has reached
    // the length.
    ASSERT_EQ(sound->channels, 1);
    while (sound->ready < sound->length) std::this_thread::yield();
    const auto loudest = [&](double from, double to) {
        int most = 0;
        for (int i = static_cast<int>(from * 44100); i < static_cast<int>(to * 44100); ++i)
            most = std::max<int>(most, std::abs(sound->samples[static_cast<std::size_t>(i)]));
        return most / 32768.0;
    };
    EXPECT_LT(loudest(0, 0.47), 0.02);
    EXPECT_NEAR(loudest(0.51, 0.95), 0.5, 0.05);

    Film* film = play(path);
    EXPECT_EQ(film->volume(), 1);
    film->setVolume(0);
    // From here on the tone sounds, so the silence below comes from the volume and not from the
    // film.
    film->seek(0.5);
    run(2);
    std::vector<float> stereo(2 * 4096);
    stage.mixer.mix(stereo.data(), 4096);
    EXPECT_EQ(*std::max_element(stereo.begin(), stereo.end()), 0);
}

TEST_F(FilmTest, MayBeClosedAndReleasedInItsOwnCallbacks) {
    Film* film = play(path);
    // close() is called from within the film's own callback, and twice, and has to bear both.
    film->onFirstPicture([&] {
        film->close();
        film->close();
    });
    Film* other = play(path);
    other->onEnd([&] {
        ++ends;
        other->close();
        owner.release(other);
    });
    run(1);
    EXPECT_TRUE(film->closed());
    EXPECT_TRUE(film->ownBounds().empty());
    film->seek(0);
    film->setVolume(1);
    EXPECT_EQ(film->volume(), 0);
    EXPECT_EQ(film->position(), 0);
    run(100);
    // Only the other film has told its end; a closed one doesn't tell it any more.
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(stage.mixer.playingCount(), 0);

    play(path)->onEnd([this] { owner.end(); });
    run(100);
}

TEST_F(FilmTest, BrokenFilesEndAtOnceAfterOneLine) {
    std::ifstream file(path, std::ios::binary);
    const std::string good{std::istreambuf_iterator<char>(file), {}};
    // Cut right after the name of the data. The damaged file is filled up again to the length of
    // the good one, so that its content differs but not its size.
    const std::string head = good.substr(0, good.find("mdat") + 4);
    const std::pair<const char*, std::string> files[] = {
        {"empty", ""},
        {"something else", std::string(5000, 'x')},
        {"head only", good.substr(0, 200)},
        {"no pictures", head},
        {"damaged pictures", head + std::string(good.size() - head.size(), '\x55')},
    };
    const std::string broken = testing::TempDir() + "broken.mp4";
    std::remove(broken.c_str());
    // ends starts anew for each file but firsts doesn't, so not one of them may bring a picture.
    const auto expectEnd = [&] {
        clearTroubles();
        ends = 0;
        Film* film = play(broken);
        // A film that can't be opened waits for the next tick to say so, which leaves time to set
        // onEnd() after it's made.
        EXPECT_EQ(ends, 0);
        run(1);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(firsts, 0);
        EXPECT_EQ(troubles().size(), 1u);
        film->seek(0);
        run(10);
        EXPECT_EQ(ends, 1);
    };
    // The first time there is no file at all.
    expectEnd();
    for (const auto& [name, content] : files) {
        SCOPED_TRACE(name);
        std::ofstream(broken, std::ios::binary) << content;
        expectEnd();
    }
    std::remove(broken.c_str());
}
