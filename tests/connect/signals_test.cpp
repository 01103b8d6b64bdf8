/*
 * Checks the signal bus through the order of words that listeners append to a shared log. The
 * tests change the listener list from inside a dispatch, by one-time listeners, additions, nested
 * dispatches and a full clear, and compare what still runs. Others cover payload conversion,
 * states that report changes, and named sets of conditions. Each test gets a fresh SignalsManager
 * and an empty log from the fixture.
 */
#include "connect/signals.h"

#include "stage/log.h"

#include <gtest/gtest.h>

struct Signals : testing::Test {
    SignalsManager signals;
    std::string log;
};

TEST_F(Signals, ListenersRunInOrderAndEndThemselves) {
    signals.addSignalListener(
        "go", [&] { log += "once "; }, true);
    // The comma makes the lambda return the comparison. In the first dispatch the log is 11
    // characters long here, so the result is false and the listener stays for the second.
    signals.addSignalListener("go", [&] { return log += "until ", log.size() > 12; });
    signals.addSignalListener("go", [&] {
        log += "adds ";
        // Joins the dispatch under way and runs at its end. It must be gone by the next one, or
        // the second log would end with "added " twice.
        signals.addSignalListener(
            "go", [&] { log += "added "; }, true);
    });
    signals.addSignalListener("other", [&] { log += "never "; });
    signals.dispatchSignal("go");
    EXPECT_EQ(log, "once until adds added ");
    log.clear();
    signals.dispatchSignal("go");
    EXPECT_EQ(log, "until adds added ");
}

// The outer dispatch runs a, which starts the inner one; that runs b and c. Back in the outer one
// b is already used up, so c alone follows: "a b c c ". A one-time listener must be removed before
// its call, or a would call itself without end.
TEST_F(Signals, AnInnerDispatchLeavesTheOuterOneWhole) {
    signals.addSignalListener(
        "go",
        [&] {
            log += "a ";
            signals.dispatchSignal("go");
        },
        true);
    signals.addSignalListener(
        "go", [&] { log += "b "; }, true);
    signals.addSignalListener("go", [&] { log += "c "; });
    signals.dispatchSignal("go");
    EXPECT_EQ(log, "a b c c ");
}

// After the clear, neither the old second listener nor the one added since runs in the same
// dispatch; the new one waits for the next. States aren't listeners and survive.
TEST_F(Signals, ClearingTheBusEndsTheDispatchUnderWay) {
    signals.setState("kept", "yes");
    signals.addSignalListener("go", [&] {
        signals.removeAllSignalListeners();
        signals.addSignalListener("go", [&] { log += "late "; });
    });
    signals.addSignalListener("go", [&] { log += "never"; });
    signals.dispatchSignal("go");
    EXPECT_EQ(log, "");
    signals.dispatchSignal("go");
    EXPECT_EQ(log, "late ");
    EXPECT_EQ(signals.getState("kept"), "yes");
}

TEST_F(Signals, PayloadsArriveAsTheListenerTakesThem) {
    struct Secret {
        std::string name;
    };
    double volume = -1;
    signals.addSignalListener("set_global_volume", [&](double v) { volume = v; });
    signals.addSignalListener("secret_unlock", [&](const Secret& s) { log += s.name; });
    // The payload is an int while the listener takes a double, so the bus has to convert it.
    signals.dispatchSignal("set_global_volume", 0);
    signals.dispatchSignal("secret_unlock", Secret{"med_bot"});
    // Text can't become a Secret: the listener isn't called, and one trouble is recorded.
    signals.dispatchSignal("secret_unlock", "a wrong payload");
    EXPECT_EQ(volume, 0);
    EXPECT_EQ(log, "med_bot");
    EXPECT_EQ(stage::troubles().size(), 1u);
    // Troubles are kept outside the fixture and would otherwise reach the next test.
    stage::clearTroubles();
}

TEST_F(Signals, StatesTellTheirChangesOnly) {
    signals.addStateChangeListener("fish",
                                   [&](const auto& now, const auto& old) { log += "(" + old + ">" + now + ") "; });
    signals.addStateListener("fish", "true", [&] { log += "set "; });
    signals.addStateListener(
        "fish", "true", [&] { log += "unset "; }, "unset");
    // An unset state counts as empty, so setting it to "" is no change and logs nothing. The
    // repeated "true" below is silent for the same reason.
    signals.setState("fish", "");
    for (const char* value : {"true", "true", "false", "true"}) signals.setState("fish", value);
    EXPECT_EQ(log, "(>true) set (true>false) unset (false>true) set ");
}

TEST_F(Signals, ConditionsAreCheckedForPresenceAndAbsence) {
    signals.setConditions("door", {"a", "c"});
    signals.replaceCondition("door", "a", "b");
    // There is no x to replace, so y isn't added either; the set remains b and c.
    signals.replaceCondition("door", "x", "y");
    EXPECT_TRUE(signals.checkConditions("door", {"c", "b"}, {"a", "y"}));
    EXPECT_FALSE(signals.checkConditions("door", {}, {"b"}));
    signals.removeCondition("door", "b");
    EXPECT_FALSE(signals.checkConditions("door", {"b"}));
    // A name without conditions acts as an empty set: requiring the absence of b succeeds.
    EXPECT_TRUE(signals.checkConditions("unknown", {}, {"b"}));
}
