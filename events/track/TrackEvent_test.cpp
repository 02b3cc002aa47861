/*
 * Checks a track event from won levels to payment and across restarts of the game. Cakes gives two
 * runs, Cake keeps score and marks in the player's saved state, and Bakery is one session from
 * loading to saving. Several Bakeries in one test share a temporary folder, so a later one finds
 * what an earlier one saved.
 */
#include "events/track/TrackEvent.h"
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Owned.h"
#include "events/track/EventRecords.h"
#include "messages/PlayerState.h"
#include "messages/WinStreakCakeData.h"
#include "messages/WinStreakCakeEventData.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Run B begins at the moment A ends, so on day 4 A's time is over and B's is not.
struct Cakes : EventSchedule {
    Cakes() {
        for (auto [id, from, to] : {std::tuple("A", 1, 3), {"B", 3, 5}})
            schedules.push_back({{id, "", DateTime(2026, 3, from).Ticks(), DateTime(2026, 3, to).Ticks(), {}, true}});
    }
};

/// Grows with each won level; a lost one leads back to nothing. It saves when one has begun, but not when its time was over.
struct Cake : TrackEvent {
    Cake() : TrackEvent("WinStreakCake", Cakes()) { Listen<&Cake::OnLost>(levelWorth.OnLost); }
    state::win_streak_cake::WinStreakCakeData& Saved() const { return stateProvider.State().winStreakCakeData.OrNew(); }
    EventSchedulerProfile SavedScheduler(PlayerState&) const override {
        return {Saved().eventId, Saved().timeOverNotified, Saved().eventCanBeFinished};
    }
    EventMarks SavedMarks(const std::string& id) const override {
        return {EventRecord(Saved().eventsData, id).startNotified, LiveEvent::SavedMarks(id).timeOverNotified};
    }
    std::optional<TrackRecord> SavedTrack(const std::string& id, bool orNew) const override {
        // A mere look must not create a record, so without orNew a missing one gives nothing.
        if (!orNew && !FindEventRecord(Saved().eventsData, id)) return {};
        auto& record = EventRecord(Saved().eventsData, id);
        return TrackRecord{record.totalScore, record.receivedMilestoneRewards, &record.finalRewardReceived};
    }
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData&) override {
        // A score of 3 passes the mark at 2 and falls short of the one at 9, so the first test
        // earns the single crystal.
        return {{2, {{ItemIds::Crystals, 1}}, 0}, {9, {{ItemIds::Crystals, 50}}, 1}};
    }
    bool MayStart(const LiveopsConfigData&) const override { return isWanted; }
    int Worth(const Level_Started&) const override { return points; }
    void OnLost(int) { SetScore(0, {"test"}); }
    void TimeOver() override { ++timesOver; }

    int points = 1, timesOver = 0;
    bool isWanted = true;
};

/// One start of the game. Without its content the event is there, but nobody sees it.
struct Bakery {
    explicit Bakery(int day, bool hasContent = true) {
        Clock::SetUtcNow(DateTime(2026, 3, day, 12));
        outside.Single(settings).As<IRemoteSettingsProvider>();
        cake = velmora::Make<Cake>();
        LoadGameState(game);
        for (int i = 0; i < 60; ++i) game.Get<DependenciesOfOptionalFeatures>().Prepare(), Background::WaitForAll(), Loop::Frame(1 / 60.0);
        if (hasContent) cake->Start();
    }
    ~Bakery() {
        // Saving needs frames to get done. They run here while the members still exist; those go
        // after this body, the cake first.
        for (Task<bool> saving = game.Get<GameState>().ForceSavePlayerState(); !saving.IsDone(); Loop::Frame(1 / 60.0))
            Background::WaitForAll();
    }
    void Play(bool win) {
        const LevelInfo level{.LevelId = "0-0-000"};
        const CashData reward;
        EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)});
        // The worth of a level must be fixed when it starts: taken at the end it would be 0 and
        // the score would not grow.
        cake->points = 0;   // whatever changes meanwhile
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = level, .WinReward = reward});
        cake->points = 1;
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }

    GameServices game;
    struct Settings : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string key) override {
            co_return key == "WinStreakCakeRemoteData" ? R"({"enabled": true})" : "";
        }
    } settings;
    Container outside;
    Owned<Cake> cake;
};

struct TrackEvents : testing::Test {
    TrackEvents() { Folders::SetPersistent(folder / ""); }
    TemporaryFolder folder;
};

}

// Three wins bring 3 points and pass the first mark; the loss pays its one crystal and sets the
// score to 0. Two more wins reach that mark again, which owes nothing the second time.
TEST_F(TrackEvents, PayWhatWasReachedBeforeTheScoreFalls) {
    Bakery game(1);
    const int before = game.Crystals();
    for (bool win : {true, true, true}) game.Play(win);
    EXPECT_EQ(game.cake->Score(), 3);
    EXPECT_TRUE(game.cake->Owed());
    game.Play(false);
    EXPECT_EQ(game.cake->Score(), 0);
    EXPECT_EQ(game.Crystals(), before + 1);
    for (bool win : {true, true}) game.Play(win);
    EXPECT_FALSE(game.cake->Owed()) << "each is paid once";
}

TEST_F(TrackEvents, TellThatTimeIsOverOnceThereIsSomebodyToHearIt) {
    // Day 4 without content tells nothing and uses nothing up: the next start still tells that A
    // is over, and the one after it stays silent. With content the id remains A, although B's time
    // has come.
    for (auto [day, hasContent, timesOver] : {std::tuple(1, true, 0), {4, false, 0}, {4, true, 1}, {4, true, 0}}) {
        Bakery game(day, hasContent);
        EXPECT_EQ(game.cake->timesOver, timesOver);
        EXPECT_EQ(game.cake->EventId(), hasContent ? "A" : "");
    }
    Bakery game(4);
    // A is let go while no event may start, so nothing is active until the wish returns and a
    // refresh picks B.
    game.cake->isWanted = false;
    game.cake->NotifyCanFinishEvent();
    EXPECT_FALSE(game.cake->IsActive());
    game.cake->isWanted = true;
    game.cake->Scheduler().ForceRefresh();
    EXPECT_EQ(game.cake->EventId(), "B");
}

}
