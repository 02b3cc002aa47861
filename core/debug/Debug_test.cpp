/*
 * Tests the feature switchboard and the tester check, both as a player and as a developer. An
 * environment variable makes the difference, set for as long as a DeveloperDevice lives.
 * Switchboard builds a board on real preferences in a temporary folder, so a second one reads what
 * the first has saved. The other helpers record callbacks, stand in for the marker service and
 * collect the answers of tasks.
 */
#include "core/debug/CheaterInfoProvider.h"
#include "core/debug/ConcentratedDevelopment.h"
#include "engine/LogRecorder.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct DeveloperDevice {
    DeveloperDevice() { setenv("VELMORA_DEVELOPER", "1", 1); }
    // Unset again, so that the next test starts as a player.
    ~DeveloperDevice() { unsetenv("VELMORA_DEVELOPER"); }
};

struct Switchboard {
    Switchboard() {
        container.Single(preferences);
        container.Single<ConcentratedDevelopment>();
        container.Get<ConcentratedDevelopment>().IsWatched = true;
    }
    ConcentratedDevelopment* operator->() { return &container.Get<ConcentratedDevelopment>(); }

    // Static, so all boards in this program share it. The test that expects a first launch relies
    // on no earlier one having saved.
    static inline TemporaryFolder folder;
    Preferences preferences{folder / "preferences"};
    // Declared after the preferences, so it is destroyed before them.
    Container container;
};

struct Listener : Object {
    explicit Listener(ConcentratedDevelopment& board) { Listen<&Listener::OnChanged>(board.Changed); }
    void OnChanged(const std::string& key) { heard += key + " "; }
    std::string heard;
};

struct Markers : Object, ICheaterMarkers {
    Task<bool> Exists(std::string file) override {
        ++requests;
        co_return isTester;
    }
    bool isTester = false;
    int requests = 0;
};

struct Answer : Object {
    explicit Answer(Task<bool> task) { Take(task); }
    // The value is read right after construction, so this suits only tasks that finish without
    // waiting; otherwise it would still be false.
    Task<> Take(Task<bool> task) { value = co_await task; }
    bool value = false;
};

}

TEST(ConcentratedDevelopment, TurnsFeaturesOffForDevelopersOnly) {
    Switchboard board;
    EXPECT_TRUE(board->IsFeatureAllowed("Tournaments"));
    DeveloperDevice developer;
    board->IsWatched = false;
    EXPECT_TRUE(board->IsFeatureAllowed("Tournaments")) << "nobody is there who could turn it on";
    board->IsWatched = true;
    EXPECT_FALSE(board->IsFeatureAllowed("Tournaments"));
    EXPECT_TRUE(board->IsFeatureAllowed("Offers"));
    // "Sale" is not on the switchboard, so nothing there can turn it off.
    EXPECT_TRUE(board->IsFeatureAllowed("Sale") && !board->IsFeatureAffected("Sale"));
    board->Enabled = false;
    EXPECT_TRUE(board->IsFeatureAllowed("Tournaments"));
}

TEST(ConcentratedDevelopment, TellsOfChangesAndKeepsThem) {
    DeveloperDevice developer;
    {
        Switchboard board;
        Listener listener(*board.operator->());
        LogRecorder log;
        EXPECT_TRUE(board->FirstLaunch());
        // "Offers" is allowed already, so the listener hears nothing of it.
        board->ChangeFeatureAllowed("Offers", true);
        // An unknown key brings one warning and no callback.
        board->ChangeFeatureAllowed("Nothing", true);
        EXPECT_EQ(log.warnings, 1);
        board->AllowNone(board->GetFeaturesInGroup("Ads"));
        board->ChangeFeatureAllowed("Pets", false);
        // The group "Ads" holds "Ads" and "Interstitial", and each key is told separately, in that
        // order.
        EXPECT_EQ(listener.heard, "Ads Interstitial Pets ");
        board->AllowDefault(board->GetFeaturesInGroup("Ads"));
        board->ShowAtStart = true;
        board->SaveSettings();
    }
    {
        Switchboard next;
        EXPECT_FALSE(next->FirstLaunch());
        EXPECT_TRUE(next->ShowAtStart && next->IsFeatureAllowed("Ads") && !next->IsFeatureAllowed("Pets"));
        // The JSON is cut off, so it cannot be read. The board then falls back to the defaults,
        // where "Pets" is allowed again, and logs one error.
        next.preferences.SetText("ConcentrateddDevelopmentSettings", "{\"enabled\": 7");
        next.preferences.Save();
    }
    // Stands before the board, to catch errors logged while that is being made.
    LogRecorder log;
    Switchboard damaged;
    EXPECT_TRUE(damaged->IsFeatureAllowed("Pets"));
    EXPECT_EQ(log.errors, 1);
}

TEST(CheaterInfoProvider, KnowsTestersOnlyWhereTheirToolsMayBe) {
    Markers markers;
    Container container;
    container.Single(markers).As<ICheaterMarkers>();
    container.Single<CheaterInfoProvider>();
    auto& cheater = container.Get<CheaterInfoProvider>();
    markers.isTester = true;
    // Even a listed tester counts as a player while the developer variable is unset.
    EXPECT_FALSE(cheater.IsCheater() || Answer(cheater.IsCheaterAsync()).value);

    DeveloperDevice developer;
    EXPECT_TRUE(cheater.IsCheater() && Answer(cheater.IsCheaterAsync()).value);
    // On a developer's device both answers came without asking the marker service.
    EXPECT_EQ(markers.requests, 0);
    cheater.SetIsCheater(false);
    EXPECT_FALSE(cheater.IsCheater());
    EXPECT_EQ(Answer(cheater.IsCheaterAsync()).value, markers.requests == 1);   // a device without a name is on no list
}

}
