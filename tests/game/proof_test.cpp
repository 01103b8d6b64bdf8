#include "engine/levelmodule.h"
#include "game/core/basiclevel.h"
#include "stage/loader.h"
#include "stage/log.h"
#include "stage/player.h"

#include <gtest/gtest.h>

namespace {

/// Plays levels as the menu application does.
class Proof : public testing::Test {
protected:
    Proof() {
        stage::clearTroubles();
        stage::Loader::inStep = true;
    }
    ~Proof() override { stage::Loader::inStep = false; }

    void start(std::unique_ptr<LevelModule> module, bool hosted = true) {
        ASSERT_TRUE(module);
        host = std::move(module);
        auto& signals = host->level().getSignals();
        for (const char* signal : {"level_complete", "level_failed"})
            signals.addSignalListener(signal, [this, signal](const std::string& text) {
                told = signal + (": " + text);
                host = nullptr;
            });
        const LevelData data{.secretsInfo = {"shell"}, .runType = "app"};
        stage.root.add(host->level().getRoot());
        host->level().startLevel(hosted ? &data : nullptr, "assets/");
    }
    void startProof() { start(LevelModule::open(stage::Module::open("level_proof"))); }

    bool waitForState(const std::string& key, const std::string& value, double seconds = 10) {
        return player.waitFor([&] { return host && host->level().getSignals().getState(key) == value; }, seconds,
                              key + " " + value);
    }
    static std::string troubles() {
        std::string all;
        for (const auto& trouble : stage::troubles()) all += trouble.kind + ": " + trouble.text + "\n";
        return all;
    }

    stage::Stage stage;
    stage::Player player{stage};
    std::unique_ptr<LevelModule> host;
    std::string told;
};

TEST_F(Proof, ALevelIsPlayedFromItsLoadingScreenToItsEnd) {
    startProof();
    ASSERT_TRUE(waitForState("level_phase", "game"));
    EXPECT_TRUE(host->level().getSignals().checkConditions("secrets", {"shell"}));
    ASSERT_TRUE(waitForState("gameplay_phase", "game"));
    ASSERT_TRUE(player.tap("lever"));
    ASSERT_TRUE(player.waitFor([&] { return player.find("door"); }, 5, "the open door"));
    ASSERT_TRUE(player.tap("door"));
    EXPECT_TRUE(waitForState("gameplay_phase", "ending"));
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 10, "the end"));
    EXPECT_EQ(told, "level_complete: level_proof");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Proof, LevelsLeaveNothingBehindWhereverTheyEnd) {
    for (const double seconds : {0.0, 0.02, 0.5, 1.1, 2.8, 4.5, 4.6, 8.0, 8.0, 8.0}) {
        startProof();
        player.run(seconds);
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

struct Plain : BasicLevel {
    explicit Plain(const char* name) : BasicLevel(name) {}
};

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
        told.clear();
        start(std::make_unique<LevelModule>(std::make_unique<Plain>(name)), hosted);
        EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 10, name));
        EXPECT_EQ(told, stage::text("level_failed: ", name, ": ", reason));
    }
    for (const char* name : {"level99", "../level1", "stage", "level1"}) EXPECT_FALSE(LevelModule::open(name)) << name;
}

}  // namespace
