/*
 * Runs whole levels the way a host does and watches them from outside: told collects what the host
 * hears, troubles what went wrong, and the player taps spots by name. Some tests load the proof
 * level as a module; others wrap a Plain level, which has no content of its own, to reach the
 * shared machinery with less waiting. They cover a full play, skipping, clearing away, failures,
 * volume, cheats and keys. The files they need are made once, before the first test.
 */
#include "../hosted.h"
#include "engine/audio/soundmanager.h"
#include "game/core/level.h"
#include "proof_files.h"

namespace {

// The using line opens cheatManager to the tests.
struct Plain : BasicLevel {
    explicit Plain(const char* name) : BasicLevel(name) {}
    using BasicLevel::cheatManager;
};

class Proof : public Hosted {
protected:
    static void SetUpTestSuite() { makeProofFiles(); }

    // Without a host there's no LevelData, and the level has to cope by itself. The data lives
    // only as long as this call.
    void start(std::unique_ptr<LevelModule> module, bool hosted = true) {
        const LevelData data{.secretsInfo = {"shell"}, .runType = "app"};
        Hosted::start(std::move(module), hosted ? &data : nullptr);
    }
    void startProof() { start(LevelModule::open(stage::Module::open("level_proof"))); }
    bool playing(double seconds = 15) { return waitForState("gameplay_phase", "game", seconds); }
};

TEST_F(Proof, ALevelIsPlayedFromItsLoadingScreenToItsEnd) {
    startProof();
    ASSERT_TRUE(waitForState("level_phase", "game"));
    // The secret came in with LevelData, and the level's createSecret made it a condition.
    EXPECT_TRUE(host->level().getSignals().checkConditions("secrets", {"shell"}));
    ASSERT_TRUE(playing());
    ASSERT_TRUE(player.tap("use_lever", 1));
    ASSERT_TRUE(player.tap("ride", 10));
    ASSERT_TRUE(player.tap("go_out", 10));
    // This first ring is broken off by the bark after half a second, so it doesn't count. Of the
    // three taps on the bell only two count, just what the spot leave asks for.
    ASSERT_TRUE(player.tap("ring", 10));
    EXPECT_TRUE(player.tap("ring", 2)) << "the dog has stopped him, and he's free";
    ASSERT_TRUE(player.tap("button_skip", 10)) << "the dream";
    ASSERT_TRUE(player.tap("go_in", 10));
    ASSERT_TRUE(player.tap("ride", 10));
    // The lever was hidden after the hall had been left, so this is a change to a location that
    // wasn't on the screen.
    EXPECT_FALSE(player.find("lever")->visible) << "what happened to it while it wasn't seen holds";
    ASSERT_TRUE(player.tap("go_out", 10));
    ASSERT_TRUE(player.tap("ring", 10));
    ASSERT_TRUE(player.tap("leave", 15)) << "after the whole dream";
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 15, "the end"));
    EXPECT_EQ(told, "level_complete: level_proof");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Proof, AnOpeningIsSkipped) {
    startProof();
    ASSERT_TRUE(player.tap("button_skip", 10));
    ASSERT_TRUE(playing(5));
    // It's the place where the full walk would have ended.
    EXPECT_EQ(static_cast<const stage::DisplayObject*>(player.find("hero"))->x, 300);
    EXPECT_TRUE(player.tap("use_lever", 3));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Proof, LevelsLeaveNothingBehindWhereverTheyEnd) {
    // The moments fall from before the first frame to well into the level, so the ending meets
    // loading, running tweens and playing sounds at different stages.
    for (const double seconds : {0.0, 0.02, 0.5, 1.1, 2.8, 4.5, 4.6, 8.0, 8.0, 8.0}) {
        startProof();
        player.run(seconds);
        // This destroys the level in the middle of whatever it does. The counts below are for the
        // whole program, so one forgotten object, texture, sound or tween shows.
        host = nullptr;
        player.run(0.05);
        EXPECT_EQ(stage::Owner::totalObjects(), 0u) << seconds;
        EXPECT_EQ(stage::Texture::count(), 0) << seconds;
        EXPECT_EQ(stage.mixer.playingCount(), 0) << seconds;
        EXPECT_EQ(stage.clock.runningTweens(), 0) << seconds;
        EXPECT_TRUE(stage.root.children().empty()) << seconds;
    }
    EXPECT_EQ(troubles(), "");
}

TEST_F(Proof, TheNextLevelBeginsInsideTheEndOfTheOneBefore) {
    start(std::make_unique<LevelModule>(std::make_unique<Plain>("level_lost")));
    // The first level has no files and fails. The proof level then starts from next, while the end
    // of the first is still being handled, and not from the test.
    next = [this] { startProof(); };
    ASSERT_TRUE(player.waitFor([&] { return !told.empty(); }, 10, "the first one's end"));
    ASSERT_TRUE(waitForState("gameplay_phase", "game", 15));
    EXPECT_TRUE(player.tap("use_lever", 1));
}

TEST_F(Proof, ALevelComesAlsoFromOneArchive) {
    start(std::make_unique<LevelModule>(std::make_unique<Plain>("level_packed")));
    EXPECT_TRUE(waitForState("level_phase", "game"));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Proof, AHostHearsOfALevelThatCantBePlayed) {
    const struct {
        const char *name, *reason;
        bool hosted;
    } cases[] = {
        {"level_lost", "assets/level_lost/scene_sounds.json is missing or damaged", true},
        {"level_unknown", "assets/configs/level_sys lacks this level", true},
        {"level_packed", "it can't be started by itself", false},
    };
    for (const auto& [name, reason, hosted] : cases) {
        // The message of the row before would end the wait below at once.
        told.clear();
        start(std::make_unique<LevelModule>(std::make_unique<Plain>(name)), hosted);
        EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 10, name));
        EXPECT_EQ(told, stage::text("level_failed: ", name, ": ", reason));
    }
    // Names without a module give nothing, and so does a name with a path in it.
    for (const char* name : {"level99", "../level1", "stage", "level1"}) EXPECT_FALSE(LevelModule::open(name)) << name;
}

TEST_F(Proof, TheHostTurnsTheLevelsSoundsUpAndDown) {
    auto plain = std::make_unique<Plain>("level_packed");
    // Taken before the level is moved into its module; the move hands over the pointer, and the
    // level itself stays where it is.
    SoundManager& sounds = *plain->soundManager;
    start(std::make_unique<LevelModule>(std::move(plain)));
    auto& signals = host->level().getSignals();
    signals.dispatchSignal("set_global_volume", 0.5);
    signals.dispatchSignal("tween_level_audios_volume", VolumeChange{.time = 0.6, .volume = 0.1});
    player.run(0.7);
    const auto* game = sounds.getSoundGroup(GlobalParametrs::AUDIO_G_GAME);
    // The two volumes multiply: 0.5 * 0.1 = 0.05. The host's own volume mustn't be lost under the
    // tween.
    EXPECT_NEAR(game->resultGroupVolume(), 0.05, 1e-9);
    // A default VolumeChange brings back full volume, so 0.5 * 1 = 0.5 is left.
    signals.dispatchSignal("tween_level_audios_volume", VolumeChange{});
    player.run(1.6);
    EXPECT_NEAR(game->resultGroupVolume(), 0.5, 1e-9);
}

TEST_F(Proof, CheatsAreSwitchedOnByTheirWordOnly) {
    auto plain = std::make_unique<Plain>("level_packed");
    Plain& level = *plain;
    SoundGroup* music = level.soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_MUSIC);
    start(std::make_unique<LevelModule>(std::move(plain)));
    ASSERT_TRUE(waitForState("level_phase", "game"));
    const auto type = [&](const std::string& word) {
        for (const char letter : word) player.key(std::toupper(letter), letter);
        player.run(0.1);
    };
    int cheats = 0;
    level.cheatManager.signals.addSignalListener("cheat_key_down", [&] { ++cheats; });
    // The second m breaks the word off, and the rest, ossz, doesn't begin it anew.
    type("mmossz");
    EXPECT_EQ(cheats, 0) << "the wrong letter doesn't count as the first";
    type("moss");
    EXPECT_EQ(cheats, 0);
    // The word moss is complete now, and z is the first key that counts as a cheat. It switches
    // the music's mute on, and the next z off again.
    type("z");
    EXPECT_TRUE(music->mute);
    type("z");
    EXPECT_FALSE(music->mute);
    EXPECT_EQ(cheats, 2);
}

TEST_F(Proof, EscapeOpensTheSettingsOnlyDuringPlay) {
    start(std::make_unique<LevelModule>(std::make_unique<Plain>("level_packed")));
    int settings = 0, skips = 0;
    auto& signals = host->level().getSignals();
    signals.addSignalListener("show_settings_menu", [&] { ++settings; });
    signals.addSignalListener("skip_cutscene", [&] { ++skips; });
    // Each phase gets both keys, 27 for Escape and 32 for the space bar. The settings open once,
    // in game, while the cutscene signal comes once in each of the three phases.
    for (const char* phase : {"waiting_start", "game", "ending"}) {
        signals.setState("gameplay_phase", phase);
        player.key(27);
        player.key(32);
        player.run(0.1);
    }
    EXPECT_EQ(settings, 1);
    EXPECT_EQ(skips, 3);
}

}  // namespace
