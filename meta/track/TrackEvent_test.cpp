/*
 * Tests TrackEvent and StreakEvent with a small cake event that runs among real game services.
 * CakeOf supplies the schedule, the track and the storage, while Cake and TieredCake differ in
 * what a lost level does. A Bakery is one run of the game: the constructor sets the clock, loads
 * the state and prepares the content, and the destructor saves. The cake's record is a static
 * member, so it lasts from one Bakery to the next within a test, and the fixture empties it.
 */
#include "meta/track/TrackEvent.h"
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Owned.h"
#include "messages/PlayerState.h"
#include "messages/WinStreakCakeData.h"
#include "messages/WinStreakCakeEventData.h"
#include "meta/track/EventRecords.h"
#include "meta/track/StreakEvent.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Cakes : EventSchedule {
    Cakes() {
        // The two follow each other without a gap: noon on 1 March lies in A, noon on 4 March
        // after A and within B.
        for (auto [id, from, to] : {std::tuple("A", 1, 3), {"B", 3, 5}})
            schedules.push_back({{id, "", DateTime(2026, 3, from).Ticks(), DateTime(2026, 3, to).Ticks(), {}, true}});
    }
};

/// Saves when one has begun, but not when its time was over.
template <class Kind> struct CakeOf : Kind {
    CakeOf() : Kind("Bakery", Cakes()) {}
    // A static member of a template exists once for each Kind, so Cake and TieredCake do not share
    // it, and the fixture has to empty both.
    static inline state::win_streak_cake::WinStreakCakeData saved;
    state::win_streak_cake::WinStreakCakeData& Saved() const { return saved; }
    EventSchedulerProfile SavedScheduler(PlayerState&) const override {
        return {Saved().eventId, Saved().timeOverNotified, Saved().eventCanBeFinished};
    }
    EventMarks SavedMarks(const std::string& id) const override {
        return {EventRecord(Saved().eventsData, id).startNotified, LiveEvent::SavedMarks(id).timeOverNotified};
    }
    std::optional<TrackRecord> SavedTrack(const std::string& id, bool orNew) const override {
        // Looked up first, so that a mere question about an occurrence without a record returns
        // nothing.
        if (!orNew && !FindEventRecord(Saved().eventsData, id)) return {};
        auto& record = EventRecord(Saved().eventsData, id);
        return TrackRecord{record.totalScore, record.receivedMilestoneRewards, &record.finalRewardReceived};
    }
    std::vector<TrackMark> ChooseTrack(const LiveopsConfigData&) override {
        // 1 crystal at 2 points and 50 at 9. The tests get no further than 3 points, so only the
        // first is ever reached.
        return {{2, {{ItemIds::Crystals, 1}}, 0}, {9, {{ItemIds::Crystals, 50}}, 1}};
    }
    bool MayStart(const LiveopsConfigData&) const override { return isWanted; }

    int points = 1;
    bool isWanted = true;
};
/// Grows with each won level; a lost one leads back to nothing.
struct Cake : CakeOf<TrackEvent> {
    int Worth(const LevelInfo&, std::string_view) const override { return points; }
    void LevelEnded(bool isWon) override { isWon ? CakeOf::LevelEnded(true) : SetScore(0, {"test"}); }
    // Counts instead of calling the base method, so what the base does when time is over does not
    // happen for this cake.
    void TimeOver() override { ++timesOver; }
    int timesOver = 0;
};
/// The same as a streak, which keeps its presents.
struct TieredCake : CakeOf<StreakEvent> {
    std::optional<TrackRecord> SavedTrack(const std::string& id, bool orNew) const override {
        std::optional<TrackRecord> record = CakeOf::SavedTrack(id, orNew);
        // With a best score in the record, a mark stays reached when the score falls; Cake leaves
        // it out and is credited at the fall instead.
        if (record) record->best = &best;
        return record;
    }
    int Worth(const LevelInfo&, std::string_view) const override { return points; }
    // Below 9 points the floor is 0, so a loss at 3 points costs all 3; from 9 on the floor is the
    // score itself and nothing is lost.
    int Floor() const override { return Score() >= 9 ? Score() : 0; }
    // Belongs to the object and not to the saved data: a new Bakery starts with 0, and a test that
    // needs an earlier best must set it. It is mutable because the const SavedTrack hands out a
    // pointer to it.
    mutable int best = 0;
};

struct CakesAreOn : RemoteSettingsProvider {
    Task<std::string> GetStringAsync(std::string key) override { co_return key == "BakeryRemoteData" ? R"({"enabled": true})" : ""; }
};

/// One start of the game. Without its content the event is there, but nobody sees it.
template <class Kind = Cake> struct Bakery {
    explicit Bakery(int day, bool hasContent = true) {
        // Set before the state is loaded and the cake is made, so that both already find the day
        // of the test.
        Clock::SetUtcNow(DateTime(2026, 3, day, 12));
        outside.Single(settings).As<IRemoteSettingsProvider>();
        LoadGameState(game);
        cake = velmora::Make<Kind>();
        EventManager::Fire(State_Loaded{});
        // Sixty frames of 1/60 s make one second of game time, in which the optional features are
        // prepared and background work is waited for.
        for (int i = 0; i < 60; ++i) game.Get<DependenciesOfOptionalFeatures>().Prepare(), Background::WaitForAll(), Loop::Frame(1 / 60.0);
        if (hasContent) cake->Start();
    }
    ~Bakery() {
        // Frames must go on while the save is waited for. The members are destroyed only after
        // this body, so the services are still there.
        for (Task<bool> saving = game.Get<GameState>().ForceSavePlayerState(); !saving.IsDone(); Loop::Frame(1 / 60.0))
            Background::WaitForAll();
    }
    const LevelInfo level{.LevelId = "0-0-000"};
    void Begin() { EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)}); }
    void Play(bool win) {
        const CashData reward;
        Begin();
        // The worth was fixed when the level began. If it were asked again at the end, each win
        // would give 0 points and the expected scores would not come out.
        cake->points = 0;   // whatever changes meanwhile
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = level, .WinReward = reward});
        cake->points = 1;
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }

    GameServices game;
    CakesAreOn settings;
    Container outside;
    // Declared last and so destroyed first, while the services it was made with still exist.
    Owned<Kind> cake;
};

struct TrackEvents : testing::Test {
    TrackEvents() {
        // Each test has a fixture and thus a folder of its own, which keeps saved states apart.
        Folders::SetPersistent(folder / "");
        Cake::saved = TieredCake::saved = {};
    }
    TemporaryFolder folder;
};

}

TEST_F(TrackEvents, PayWhatWasReachedBeforeTheScoreFalls) {
    Bakery<> game(1);
    const int before = game.Crystals();
    for (bool win : {true, true, true}) game.Play(win);
    EXPECT_EQ(game.cake->Score(), 3);
    EXPECT_TRUE(game.cake->Owed());
    game.Play(false);
    EXPECT_EQ(game.cake->Score(), 0);
    // The fall from 3 to 0 passes the mark at 2 points, whose 1 crystal had not been taken, so it
    // is credited at that moment.
    EXPECT_EQ(game.Crystals(), before + 1);
    for (bool win : {true, true}) game.Play(win);
    EXPECT_FALSE(game.cake->Owed()) << "each is paid once";
}

TEST_F(TrackEvents, FallWithALostLevelAndKeepWhatWasReached) {
    int crystals = 0;
    {
        Bakery<TieredCake> game(1);
        crystals = game.Crystals();
        for (bool win : {true, true, true}) game.Play(win);
        EXPECT_EQ(game.cake->Score(), 3);
        game.Play(false);
        EXPECT_EQ(game.cake->Score(), 0);
        EXPECT_EQ(game.cake->Stake().Loss(), 3);
        EXPECT_TRUE(game.cake->HasAvailableRewards()) << "it had been reached";
        // The score goes 1, 0, 1. Begin() then leaves a level open, which the next Bakery finds
        // unfinished.
        for (bool win : {true, false, true}) game.Play(win);
        game.Begin();
        EXPECT_EQ(game.cake->Score(), 1) << "what is at stake is still to be seen";
        EXPECT_EQ(game.cake->Stake().floor, 0);
    }
    {
        Bakery<TieredCake> game(1);
        EXPECT_EQ(game.cake->Score(), 0) << "who closes the game has lost the level";
        game.cake->best = 3;
        // A level is being played while the clock passes the end of A, so A has to stay until a
        // level ends, which Play(true) does at the bottom. Until then nothing is credited by
        // itself; the crystal comes from calling pay().
        game.Begin();
        Clock::SetUtcNow(DateTime(2026, 3, 4, 12));
        game.cake->Scheduler().ForceRefresh();
        EXPECT_EQ(game.cake->EventId(), "A") << "the last level counts";
        EXPECT_EQ(game.Crystals(), crystals);
        const std::optional<OwedReward> owed = game.cake->Owed();
        ASSERT_TRUE(owed);
        owed->pay();
        EXPECT_EQ(game.Crystals(), crystals + 1);
        game.Play(true);
        EXPECT_NE(game.cake->EventId(), "A");
    }
}

TEST_F(TrackEvents, TellThatTimeIsOverOnceThereIsSomebodyToHearIt) {
    // Each entry is one start of the game. Without content on day 4 nothing is told; the next
    // start with content tells it once, and the one after that finds it noted and stays silent.
    for (auto [day, hasContent, timesOver] : {std::tuple(1, true, 0), {4, false, 0}, {4, true, 1}, {4, true, 0}}) {
        Bakery<> game(day, hasContent);
        EXPECT_EQ(game.cake->timesOver, timesOver);
        EXPECT_EQ(game.cake->EventId(), hasContent ? "A" : "");
    }
    Bakery<> game(4);
    // MayStart now refuses B, so finishing A leaves no active event until it is allowed again and
    // the scheduler refreshes.
    game.cake->isWanted = false;
    game.cake->NotifyCanFinishEvent();
    EXPECT_FALSE(game.cake->IsActive());
    game.cake->isWanted = true;
    game.cake->Scheduler().ForceRefresh();
    EXPECT_EQ(game.cake->EventId(), "B");
}

}
