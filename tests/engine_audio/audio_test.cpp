/*
 * Plays steady tones through a SoundManager and a mixer, with time moved on by hand, and checks
 * what reaches the loudspeakers. The fixture's run() advances the clock, ticks the mixer and keeps
 * the last pair of samples, so a test reads volume and side as plain numbers. Sounds, listeners,
 * sequences and scene definitions are made in an Owner and tell of themselves through signals,
 * which the tests collect as text. The later tests feed whole scene descriptions in JSON, damaged
 * ones too, and follow a sequence and an actor's steps by what the mixer plays.
 */
#include "engine/audio/soundsdefinition.h"
#include "stage/log.h"
#include "stage/random.h"

#include <gtest/gtest.h>
#include <map>
#include <nlohmann/json.hpp>

using nlohmann::json;

// Every sample has the same value, so the level heard doesn't depend on the moment of listening.
// 16384 is half of the 16-bit range, which run() makes up for by doubling.
static std::shared_ptr<stage::Sound> steadyTone(double seconds) {
    auto sound = std::make_shared<stage::Sound>();
    sound->channels = 1;
    sound->length = std::llround(seconds * sound->rate);
    sound->samples.assign(static_cast<std::size_t>(sound->length), 16384);
    sound->ready = sound->length;
    return sound;
}

// The order of the members matters: the manager is built from the clock, mixer, bus and assets, so
// these stand before the owner that holds it and are destroyed after it. The owner is a unique_ptr
// so that a test can end a level early; manager then points to nothing valid.
struct AudioTest : testing::Test {
    stage::Clock clock;
    stage::Mixer mixer;
    std::map<std::string, std::shared_ptr<stage::Sound>> assets{
        {"short", steadyTone(0.5)}, {"second", steadyTone(1)}, {"long", steadyTone(5)}};
    SignalsManager bus;
    std::unique_ptr<stage::Owner> owner = std::make_unique<stage::Owner>(clock);
    SoundManager* manager = newManager(*owner, SoundManager::levelGroups);
    double left = 0, right = 0;  ///< 1 is a sound at full volume

    // Runs after the members are built, so reports left by earlier tests and those from making the
    // manager are both dropped.
    AudioTest() { stage::clearTroubles(); }
    ~AudioTest() override { stage::fixRandom(-1); }

    SoundManager* newManager(stage::Owner& of, const SoundGroupTree& groups) {
        // An unknown key has to give null. Asking with contains first keeps the index operator
        // from adding an empty entry to the map.
        const auto find = [this](const std::string& key) { return assets.contains(key) ? assets[key] : nullptr; };
        return of.make<SoundManager>(of, mixer, bus, find, groups);
    }
    /// Plays the game and listens to the loudspeakers.
    void run(double seconds) {
        // 735 frames are a sixtieth of a second at 44100 Hz, each with a left and a right sample
        // side by side.
        std::vector<float> samples(2 * 735);
        for (long ticks = std::lround(seconds * stage::ticksPerSecond); ticks > 0; --ticks) {
            clock.advance();
            mixer.tick();
            mixer.mix(samples.data(), 735);
        }
        // Only the last frame counts, so left and right tell the level at the end of the time that
        // was run, not its average or its peak.
        left = samples[samples.size() - 2] * 2;
        right = samples.back() * 2;
    }
    // Listening takes time as well: the seconds run here move sounds, tweens and delays on and
    // have to be counted in later expectations.
    double heard(double seconds = 0.05) {
        run(seconds);
        return std::max(left, right);
    }
    // The text is shared with the listeners, so it can still be read after the sound is destroyed.
    // What happened before the call isn't in it: a sound that was started on creation has no first
    // "playing" in its log.
    std::shared_ptr<std::string> logOf(SingleSound* sound) {
        auto log = std::make_shared<std::string>();
        sound->signals.addStateChangeListener("state", [log](const auto& state, const auto&) { *log += state + " "; });
        sound->signals.addSignalListener("sound_complete", [log] { *log += "end "; });
        sound->signals.addSignalListener("destroyed", [log] { *log += "destroyed "; });
        return log;
    }
    static bool reported(const std::string& text) {
        const auto troubles = stage::troubles();
        return std::ranges::any_of(troubles, [&](const auto& t) { return t.text.find(text) != std::string::npos; });
    }
};

TEST_F(AudioTest, AGroupTurnsEverythingBelowItUpAndDownWhileItPlays) {
    SoundGroup* game = manager->getSoundGroup("sound_group_game");
    SoundGroup* house = manager->addSoundGroup("house", manager->getSoundGroup("sound_group_level_sounds"));
    house->volume = 0.5;
    auto* sound = SingleSound::create(*manager, {.key = "long", .group = "house", .volume = 0.8}, SoundPlayData{});
    // The sound's 0.8 times the 0.5 of its group gives 0.4. Halfway through the tween the game
    // group is at 0.75, which gives 0.3, and at its end at 0.5, which gives 0.2.
    EXPECT_NEAR(heard(), 0.4, 0.01);
    owner->tween(0.5).to(game->volume, 0.5);
    EXPECT_NEAR(heard(0.25), 0.3, 0.01);
    EXPECT_NEAR(heard(0.5), 0.2, 0.01);
    game->mute = true;
    EXPECT_EQ(heard(), 0);
    game->mute = false;
    EXPECT_NEAR(heard(), 0.2, 0.01);
    // The five calls of heard add up to 0.9 s. The muted 0.05 s is among them, so muting silences
    // a sound but doesn't halt it.
    EXPECT_NEAR(sound->getCurrentPosition(), 900, 20);
}

TEST_F(AudioTest, TellsEachLoopAndItsEnd) {
    // The tone lasts 0.5 s. Each pass gives an "end", and "completed" comes just before the last
    // one; endless loops never complete, so 2.2 s give four ends. The position is in milliseconds:
    // from 400 on only 0.1 s is left.
    const struct {
        SoundPlayData play;
        double seconds;
        std::string log;
    } cases[] = {
        {{}, 0.6, "playing completed end "},
        {{.loops = 3}, 0.9, "playing end "},
        {{.loops = 3}, 3, "playing end end completed end "},
        {{.loops = -1}, 2.2, "playing end end end end "},
        {{.loops = 2, .destroyAfter = true}, 3, "playing end completed end destroyed "},
        {{.delay = 2}, 1.9, ""},
        {{.delay = 2}, 2.1, "playing "},
        {{.position = 400}, 0.2, "playing completed end "},
    };
    for (const auto& c : cases) {
        auto* sound = SingleSound::create(*manager, {.key = "short"});
        const auto log = logOf(sound);
        sound->play(c.play);
        run(c.seconds);
        EXPECT_EQ(*log, c.log) << &c - cases;
    }
}

TEST_F(AudioTest, GoesOnWhereItWasStopped) {
    auto* sound = SingleSound::create(*manager, {.key = "second"}, {{.loops = 2}});
    const auto log = logOf(sound);
    run(0.6);
    sound->stop();
    EXPECT_EQ(heard(), 0);
    sound->play({.type = "continue"});
    // 0.6 s before the stop and 0.3 s after it make 900 ms; the silent 0.05 s between them doesn't
    // count.
    run(0.3);
    EXPECT_NEAR(sound->getCurrentPosition(), 900, 40);
    // Brings the time played to 2.2 s, past the two passes of one second. The single "completed"
    // shows that the loop count goes on after a stop and doesn't start anew.
    run(1.3);
    EXPECT_EQ(*log, "stoped playing end completed end ");
    sound->play({.type = "continue"});  // it wasn't stopped since
    run(0.1);
    EXPECT_NEAR(sound->getCurrentPosition(), 100, 40);
}

TEST_F(AudioTest, ANewPlayEndsTheFadeThatWasToStopIt) {
    auto* sound = SingleSound::create(*manager, {.key = "long"}, SoundPlayData{.loops = -1});
    run(0.1);
    // This fade would end, and stop the sound, 1 s from here. The new play comes after 0.5 s, and
    // the last check listens well past that end, so neither the old tween nor its stop may still
    // be at work.
    owner->tween(1).to(sound->volume, 0).then([sound] { sound->stop(); });
    run(0.5);
    sound->volume = 0;
    sound->play({.loops = -1});
    owner->tween(0.2).to(sound->volume, 1);
    EXPECT_NEAR(heard(0.3), 1, 0.01);
    EXPECT_NEAR(heard(2), 1, 0.01);
}

TEST_F(AudioTest, GivesBackSoundsThatAreOver) {
    const std::size_t before = owner->objectCount();
    for (int i = 0; i < 20; ++i) {
        // The first sound ends after 0.5 s and goes by itself, the second is destroyed before its
        // delay is over. Neither may leave an object behind, or the count would grow with each
        // round.
        SingleSound::create(*manager, {.key = "short"}, {{.destroyAfter = true}});
        SingleSound::create(*manager, {.key = "short"}, {{.delay = 0.1}})->destroy();  // and its start is off
        run(0.6);
    }
    EXPECT_EQ(owner->objectCount(), before);
}

TEST_F(AudioTest, ALevelMayEndInASignalOfItsSoundsAndTakesThemAll) {
    // Music that outlives the level needs an owner and a manager of its own; it shares only the
    // clock, mixer, bus and assets with the level.
    stage::Owner application(clock);
    auto* music = SingleSound::create(*newManager(application, SoundManager::menuGroups),
                                      {.key = "long", .volume = 0.25}, {{.loops = -1}});
    SingleSound::create(*manager, {.key = "long", .volume = 0.5}, {{.loops = -1}});
    SingleSound::create(*manager, {.key = "long"}, {{.delay = 0.6}});
    auto* last = SingleSound::create(*manager, {.key = "short"}, {{.destroyAfter = true}});
    // The owner is destroyed inside a signal of a sound that it owns, so sending the signal must
    // bear the sender's end. From then on owner is empty and manager must not be used. It happens
    // at 0.5 s, before the delayed sound's start at 0.6 s, which must not come.
    last->signals.addSignalListener("sound_complete", [this] {
        manager->dispose();
        owner.reset();
    });
    EXPECT_GT(heard(), 0.75);
    EXPECT_NEAR(heard(1), 0.25, 0.01);
    EXPECT_TRUE(music->playing());
    EXPECT_EQ(mixer.playingCount(), 1);
}

TEST_F(AudioTest, APlaceIsHeardByItsDistanceAndSide) {
    auto* listener = owner->make<AudioListener>(*manager, "ear");
    listener->x = 1000;
    auto* sound = RelativeSound::create(*manager, {.key = "long"}, {.listener = listener, .x = 1150}, {{.loops = -1}});
    // A single tick: the place has to be worked into the very first samples, or the sound would
    // start at full volume and then jump.
    run(0.02);
    EXPECT_NEAR(right, 0.5, 0.02);  // from the first moment
    // Volume falls from the smaller radius to the larger: at 525 between 50 and 1000 it is 1 - 475
    // / 950 = 0.5. Pan is the sideways distance by the larger radius, here 150 / 300 = 0.5, and
    // stops at 1 for 400 / 300. The ease changes the volume alone, 0.5 squared to 0.25. A larger
    // radius of 0 gives silence and no division by zero.
    const struct {
        double x, y, min, max;
        const char* ease;
        double volume, pan;
    } cases[] = {
        {850, 0, 0, 300, "", 0.5, -0.5}, {1000, 525, 50, 1000, "", 0.5, 0},
        {1000, 50, 50, 1000, "", 1, 0},  {1150, 0, 0, 300, "Power1.easeIn", 0.25, 0.5},
        {1400, 0, 0, 300, "", 0, 1},     {1000, 0, 0, 0, "", 0, 0},
    };
    for (const auto& c : cases) {
        sound->x = c.x, sound->y = c.y, sound->minRadius = c.min, sound->maxRadius = c.max;
        sound->volumeEase = stage::ease::byCurve(c.ease);
        run(0.05);
        EXPECT_NEAR(sound->getResultVolume(), c.volume, 1e-9) << &c - cases;
        EXPECT_NEAR(sound->pan, c.pan, 1e-9) << &c - cases;
    }
    sound->x = 1000, sound->maxRadius = 300;
    // A disabled listener silences what depends on it; without relativeVolume the sound no longer
    // asks for its distance.
    listener->enable = false;
    EXPECT_EQ(heard(), 0);
    sound->relativeVolume = false;
    EXPECT_GT(heard(), 0.9);
}

static json soundInfo(double x, const char* listener) {
    return {{"key", "short"},
            {"volume", 0.5},
            {"pan", 0},
            {"x", x},
            {"y", 0},
            {"minRadius", 0},
            {"maxRadius", 300},
            {"relativeVolume", true},
            {"relativePan", true},
            {"volumeEaseName", "Power0.easeNone"},
            {"panEaseName", "Power0.easeNone"},
            {"listenerId", 1},
            {"listenerName", listener}};
}

TEST_F(AudioTest, ADamagedSceneFileIsReportedAndTheRestWorks) {
    // Only "ear" and "brook" are whole. The others have a value of the wrong type, a sound and a
    // listener that don't exist, no soundInfo, an unknown type, or are no object at all. The bare
    // 17 has no name, so its report gives its index, counted from 0.
    const json file{
        {"sceneData",
         {{"objects",
           {{{"name", "ear"}, {"type", "AudioListener"}, {"transform", {{"x", 100}, {"y", 0}}}},
            {{"name", "brook"},
             {"type", "RelativeSound"},
             {"asset", {{"name", "long"}}},
             {"soundInfo", soundInfo(250, "ear")}},
            {{"name", "door"},
             {"type", "SingleSound"},
             {"asset", {{"name", "long"}}},
             {"soundInfo", {{"volume", "loud"}, {"pan", 0}}}},
            {{"name", "owl"},
             {"type", "RelativeSound"},
             {"asset", {{"name", "nowhere"}}},
             {"soundInfo", soundInfo(0, "nobody")}},
            {{"name", "bare"}, {"type", "SingleSound"}},
            {{"name", "odd"}, {"type", "Smell"}},
            17}}}},
        {"surfacesData", nullptr},
        {"randomSoundsSequencesData", {{"panelsRandomSequences", 5}}},
    };
    SoundsDefinition& scene = *owner->make<SoundsDefinition>(*manager, file, "scene");
    EXPECT_EQ(manager->getDefinition("scene"), &scene);
    for (const char* part : {"\"door\", soundInfo: wrong type of \"volume\"", "\"bare\": no \"soundInfo\"",
                             "\"odd\": unknown type \"Smell\"", "objects 6: isn't an object", "panelsRandomSequences"})
        EXPECT_TRUE(reported(part)) << part;
    EXPECT_FALSE(reported("brook"));

    // Comes before the sounds, since "brook" looks for its listener by name. It lies 150 away with
    // a radius of 300, so its 0.5 is halved to 0.25.
    scene.createAudioListener("ear");
    auto* brook = scene.createSound({.sceneKey = "brook", .play = {{.loops = -1}}});
    EXPECT_NEAR(heard(), 0.25, 0.01);
    brook->stop();
    // Set before the sound is created again, as the scene's group is meant for sounds that name
    // none.
    scene.group = "sound_group_level_sounds";
    brook = scene.createSound({.sceneKey = "brook", .play = SoundPlayData{}});
    SoundGroup* slider = manager->getSoundGroup("sound_group_root");
    slider->volume = 0;
    EXPECT_EQ(heard(), 0);  // what names no group is turned down with its scene
    slider->volume = 1;
    brook->stop();
    scene.createSound({.sceneKey = "door", .play = SoundPlayData{}});
    // The unreadable volume is replaced by 1, and the rest of the entry is still used.
    EXPECT_NEAR(heard(), 1, 0.01);

    stage::clearTroubles();
    // The log is attached after the sound was created and told to play, so the end of a sound
    // without samples must come in a later tick, or a listener added here would miss it.
    const auto log = logOf(scene.createSound({.sceneKey = "owl", .play = SoundPlayData{}}));
    EXPECT_TRUE(reported("\"owl\": no sound \"nowhere\""));
    EXPECT_TRUE(reported("\"owl\": no listener \"nobody\""));
    // Unknown names still give an object that can be written to and played, so callers needn't
    // check for null.
    scene.createRelativeSound({.sceneKey = "ghost", .play = SoundPlayData{}})->x = 5;
    EXPECT_TRUE(reported("no sound object \"ghost\""));
    scene.createRandomSoundsSequence("none", "sound_group_others")->play();
    EXPECT_TRUE(scene.createStepsSurfaces("hero").empty());
    run(1.1);
    EXPECT_EQ(*log, "completed end ");  // whoever waits for a missing sound goes on

    for (const json& broken : {json(), json::array(), json{{"sceneData", 1}}})
        owner->make<SoundsDefinition>(*manager, broken, "broken");
    EXPECT_TRUE(reported("broken"));
}

TEST_F(AudioTest, ARandomSequencePlaysGroupsWithPauses) {
    RandomSoundsSequenceData data{.name = "birds",
                                  .startEvent = "level_starting",
                                  .stopEvent = "level_ending",
                                  .sounds = {{100, "short", {0.5, 0.5}, {0, 0}}},
                                  .counts = {{100, {2, 2}}},
                                  .soundDelays = {{100, {1, 1}, false}},
                                  .groupDelays = {{100, {3, 3}}}};
    // Notes each tenth of a second at which more sounds play than at the one before. It must begin
    // in silence, as a sound already playing would be taken for a start at 0.
    const auto when = [&](RandomSoundsSequence& birds) {
        std::string times;
        for (int tenth = 0, count = 0; tenth < 100; ++tenth) {
            if (mixer.playingCount() > count) times += std::to_string(tenth) + " ";
            count = mixer.playingCount();
            run(0.1);
        }
        EXPECT_EQ(birds.signals.getState("state"), "playing");
        return times;
    };
    auto& birds = *owner->make<RandomSoundsSequence>(*manager, data, "sound_group_level_sounds");
    bus.dispatchSignal("random_sounds_sequences_event", "level_starting");
    // A start shows one tenth late. After the opening pause of 3 s comes the first sound at 31,
    // the second after its 0.5 s and a pause of 1 s at 46, and the next group after 0.5 s and 3 s
    // at 81.
    EXPECT_EQ(when(birds), "31 46 81 96 ");
    bus.dispatchSignal("random_sounds_sequences_event", "level_ending");
    EXPECT_EQ(mixer.playingCount(), 0);
    birds.autoEvent = false;
    bus.dispatchSignal("random_sounds_sequences_event", "level_starting");
    EXPECT_EQ(birds.signals.getState("state"), "wait");

    birds.play(false);  // what the first run still had before it must not join in
    birds.stop();
    birds.play(false);
    EXPECT_EQ(when(birds), "1 16 51 66 ");
    birds.stop();

    data.soundDelays[0] = {100, {0.2, 0.2}, true};
    auto& overlapping = *owner->make<RandomSoundsSequence>(*manager, data, "sound_group_level_sounds");
    overlapping.play(false);
    // With the flag set, the pause of 0.2 s runs from the start of the sound before, hence 1 and
    // 3. The pause between groups still runs from the end of the last sound: 3 + 5 + 30 = 38.
    EXPECT_EQ(when(overlapping), "1 3 38 40 75 77 ");
}

TEST(Chance, GoesByPartsOfTheWhole) {
    struct Variant {
        double chance;
    };
    const std::vector<Variant> variants{{20}, {50}, {10}};
    // Chances are parts of 100, added up in order: below 20 the first, below 70 the second, below
    // 80 the third. These add up to only 80, and draws beyond that, 0.85 and 0.99, go to the
    // second, the likeliest here.
    const std::pair<double, int> draws[] = {{0, 0}, {0.19, 0}, {0.21, 1}, {0.75, 2}, {0.85, 1}, {0.99, 1}};
    for (const auto& [random, chosen] : draws) {
        stage::fixRandom(random);
        EXPECT_EQ(choose(variants), &variants[static_cast<std::size_t>(chosen)]) << random;
    }
    stage::fixRandom(-1);
}

TEST(SurfaceShape, HoldsPoints) {
    // A rectangle lies around its place, here from 90 to 110 and from 95 to 105 with the borders
    // included, while points are counted from the place as their origin.
    const SurfaceShape rectangle{.at = {100, 100}, .size = {20, 10}, .points = {}};
    // A U with its opening toward larger y: (115, 120) falls into the gap between the arms, though
    // it is within the outer bounds.
    const SurfaceShape bay{.at = {100, 100},
                           .size = {},
                           .points = {{0, 0}, {30, 0}, {30, 30}, {20, 30}, {20, 10}, {10, 10}, {10, 30}, {0, 30}}};
    const struct {
        stage::Point point;
        bool inRectangle, inBay;
    } cases[] = {
        {{100, 100}, true, true},   {{110, 105}, true, true},  {{111, 100}, false, true}, {{90, 95}, true, false},
        {{115, 120}, false, false}, {{125, 120}, false, true}, {{105, 125}, false, true}, {{130, 130}, false, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(rectangle.isPointInside(c.point), c.inRectangle) << c.point.x << " " << c.point.y;
        EXPECT_EQ(bay.isPointInside(c.point), c.inBay) << c.point.x << " " << c.point.y;
    }
}

TEST_F(AudioTest, StepsSoundLikeTheGroundUnderTheFeet) {
    // The rectangle's x is its middle, so "wood" reaches from -100 to 100 and "moss" from 0 to
    // 200. The variant's volume replaces the 0.5 from soundInfo.
    const auto surface = [](const char* name, double x, double volume) {
        return json{{"name", name},
                    {"shapes", {{{"type", "rect"}, {"x", x}, {"y", 0}, {"width", 200}, {"height", 100}}}},
                    {"steps",
                     {{{"target", "hero"},
                       {"sounds",
                        {{{"stepSoundVariant",
                           {{"chance", 100},
                            {"volumeMin", volume},
                            {"volumeMax", volume},
                            {"soundInfo", soundInfo(0, "ear")}}}}}}}}}};
    };
    const json file{{"sceneData", {{"objects", json::array()}}},
                    {"surfacesData", {{"surfaces", {surface("wood", 0, 0.2), surface("moss", 100, 0.6)}}}}};
    auto* ear = owner->make<AudioListener>(*manager, "ear");
    auto& scene = *owner->make<SoundsDefinition>(*manager, file, "scene");
    const auto surfaces = scene.createStepsSurfaces("hero");
    ASSERT_TRUE(stage::troubles().empty()) << stage::troubles().front().text;
    EXPECT_TRUE(scene.createStepsSurfaces("robot").empty());

    auto& steps = *owner->make<ActorStepsController>(*manager, "sound_group_level_sounds", nullptr);
    steps.addSurfaces(surfaces);
    // Added twice on purpose: a surface must not be held double, or removing "moss" once further
    // down would leave it sounding.
    steps.addSurfaces(surfaces);
    steps.autoSurface = true;
    const auto step = [&](double x) {
        // The listener walks along, so distance takes nothing from the volume. The 0.6 s
        // afterwards let the step fade out before the next one is measured.
        steps.x = ear->x = x;
        steps.step();
        const double volume = heard();
        run(0.6);
        return volume;
    };
    EXPECT_NEAR(step(-50), 0.2, 0.01);
    // Where surfaces overlap, the one added first sounds, and sounds alone.
    EXPECT_NEAR(step(50), 0.2, 0.01);  // both are here
    EXPECT_NEAR(step(150), 0.6, 0.01);
    EXPECT_EQ(step(900), 0);
    steps.getSurface("wood")->enable = false;
    EXPECT_NEAR(step(50), 0.6, 0.01);
    steps.removeSurfaces({surfaces[1]});
    EXPECT_EQ(step(50), 0);

    steps.addSurfaces(surfaces);
    const std::size_t objects = owner->objectCount();
    for (int i = 0; i < 5; ++i) steps.step();
    run(0.05);
    // Five steps in one moment leave two sounds playing and no new objects, so quick steps can't
    // pile up.
    EXPECT_EQ(mixer.playingCount(), 2);
    EXPECT_EQ(owner->objectCount(), objects);
}
