/*
 * Runs a LevelModule on a stage and takes it down when it reports its end. The module moves into
 * host, the listeners are attached, and only then does the level start; a test advances time
 * through player and reads the outcome from told. Once the level has ended host is null, so
 * waitForState checks it at each poll.
 */
#pragma once

#include "connect/signals.h"
#include "engine/levelmodule.h"
#include "stage/loader.h"
#include "stage/log.h"
#include "stage/player.h"

#include <gtest/gtest.h>

/// Plays levels as the menu application does. A test that writes pictures has a member stage::Player eyes{stage, true}.
class Hosted : public testing::Test {
protected:
    Hosted() {
        stage::clearTroubles();
        stage::Loader::inStep = true;
    }
    ~Hosted() override { stage::Loader::inStep = false; }

    void start(std::unique_ptr<LevelModule> module, const LevelData* data) {
        ASSERT_TRUE(module);
        host = std::move(module);
        auto& signals = host->level().getSignals();
        for (const char* signal : {"level_complete", "level_failed"})
            signals.addSignalListener(signal, [this, signal](const std::string& text) {
                // Written before host goes, for the text may belong to the level.
                told = signal + (": " + text);
                host = nullptr;
                // Emptied before the call, so that next may start another level and set a new
                // next.
                if (next) std::exchange(next, nullptr)();
            });
        stage.root.add(host->level().getRoot());
        host->level().startLevel(data, "assets/");
    }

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
    std::string told;            ///< the signal with which the level ended, and its text
    std::function<void()> next;  ///< inside that signal
};
