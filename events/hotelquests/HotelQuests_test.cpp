/*
 * Plays the hotel quests in a started game and checks when they begin, pay, rest and end. The
 * fixture moves the progress to a level, fires the menu's event and runs some frames, while an
 * ActivityBlocker keeps the lobby quiet. The tests then complete quests through the facade, move
 * the clock, replace the player's state or open the board, and read the outcome from the
 * controller and the wallet. The last test builds its own services, with the feature switched off,
 * and doesn't use the fixture.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/ui/Pointer.h"
#include "events/hotelquests/HotelQuestEventWindow.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "messages/HotelQuestData.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

struct HotelQuests : StartedGame {
    HotelQuestController& quests = game.Get<HotelQuestController>();
    HotelQuestFacade& engine = quests.QuestFacade;
    WalletController& wallet = game.Get<WalletController>();
    WindowManager& windows = game.Get<WindowManager>();
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();

    // Levels count from 0, so GoTo(4) reaches the fifth. It can't go back: for a level already
    // passed it completes nothing and just fires the event.
    void GoTo(int level) {
        while (progress.CurrentLevelId().level < level) progress.CompleteLevel(true);
        EventManager::Fire(Game_MainMenuControllerEnabled());
        Frames(3);
    }
    int Count(QuestPoolType pool) {
        int count = 0;
        for (QuestRuntime* quest : engine.GetQuestsByStatus({QuestStatus::Active})) count += quest->SourceData().poolType == pool;
        return count;
    }
    // Marks step 0 as done in the active quests of the pool, without playing what they ask for.
    void Complete(QuestPoolType pool) {
        for (QuestRuntime* quest : engine.GetQuestsByStatus({QuestStatus::Active}))
            if (quest->SourceData().poolType == pool) engine.ChangeStepStatus(quest->Id(), 0, true);
    }
    std::optional<ActivityBlocker> lobby{"test"};   // nothing pops up
};

}

TEST_F(HotelQuests, BeginWithTheFifthLevelAndLeadToTheirLastReward) {
    GoTo(3);
    EXPECT_FALSE(quests.IsEnabled());
    GoTo(4);
    ASSERT_TRUE(quests.IsEnabled());
    EXPECT_EQ(Count(QuestPoolType::Free), 4);
    EXPECT_EQ(Count(QuestPoolType::Paid), 3);

    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    Complete(QuestPoolType::Paid);
    EXPECT_GE(quests.Score(), 30) << "each pays as soon as it is done";
    EXPECT_EQ(quests.GetCompletedQuestAmount(QuestPoolType::Paid), 3);
    EXPECT_TRUE(quests.HasAvailableRewards());
    quests.TryGainCurrentHotelMilestoneReward();
    // The second call must find the milestone already paid, so the crystals rise by 2 and not by
    // 4.
    quests.TryGainCurrentHotelMilestoneReward();
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 2) << "a milestone pays once";

    // Another 200 points carry the score past the last milestone, and collecting that one closes
    // the event.
    quests.AddHotelQuestPoint(quests.CurrentHotel(), 200);
    quests.TryGainCurrentHotelMilestoneReward();
    EXPECT_FALSE(quests.IsCurrentHotelQuestActive()) << "the last milestone ends it";
    GoTo(5);
    EXPECT_FALSE(quests.IsCurrentHotelQuestActive()) << "for good";
}

TEST_F(HotelQuests, RestWhenTheirTimeIsOverUntilMoreIsBought) {
    GoTo(4);
    Complete(QuestPoolType::Free);
    // A win while the event still runs brings "ny_day_win" to 1, the value that must survive the
    // pause below.
    EventManager::Fire(Level_End{.Win = true});
    const int points = quests.Score();
    quests.ExpireCurrentHotelQuest();
    EXPECT_TRUE(quests.CanOfferSecondChance());
    Frames(2);
    // Neither a check of the conditions nor another win may change points or progress while the
    // event rests.
    engine.CheckAllQuestsCondition();
    EventManager::Fire(Level_End{.Win = true});
    EXPECT_EQ(quests.Score(), points);
    EXPECT_EQ(engine.GetQuestProgress("ny_day_win").current, 1) << "neither more nor less than before";

    // Empties the wallet to show that the purchase fails without crystals. The 15 paid in next are
    // exactly the price, as 0 remain afterwards.
    wallet.Debit({{ItemIds::Crystals, wallet.GetItemCount(ItemIds::Crystals)}}, {"test"});
    EXPECT_FALSE(quests.TryBuyCurrentHotelSecondChance());
    wallet.Payroll({{ItemIds::Crystals, 15}}, {"test"});
    EXPECT_TRUE(quests.TryBuyCurrentHotelSecondChance());
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), 0);
    EXPECT_GT(quests.GetRemainingEventTime().TotalHours(), 23);
    EXPECT_EQ(quests.GetCompletedQuestAmount(QuestPoolType::Free), 4) << "the board is as it was";

    // The bought time runs out as well. With no further offer to wait for, the event ends within
    // the next frames.
    quests.ExpireCurrentHotelQuest();
    EXPECT_FALSE(quests.CanOfferSecondChance()) << "only once";
    Frames(2);
    EXPECT_FALSE(quests.IsCurrentHotelQuestActive());
}

TEST_F(HotelQuests, PayInTheLobbyWhatWasReachedWhenTheyEnded) {
    GoTo(4);
    Complete(QuestPoolType::Paid);
    quests.ExpireCurrentHotelQuest();
    // With the offer declined, the event is over and the milestone reached before is what the
    // lobby has to pay.
    quests.DeclineSecondChance();
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
    LoadScene("EntryPoint");
    // The blocker goes before the hotel's scene is loaded, so its lobby is free to bring up the
    // reward.
    lobby.reset();
    LoadScene("OldNewYork");
    // Tries up to 20 times and stops at the first tap that hits the button, since the reward takes
    // a while to appear.
    for (int second = 0; second < 20 && !TapByName(scenes.Stage(), "getBtn"); ++second) Frames(1);
    Frames(3);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 2);
}

TEST_F(HotelQuests, PayInTheNextHotelWhatWasReachedInTheLast) {
    GoTo(4);
    quests.AddHotelQuestPoint(quests.CurrentHotel(), 200);
    // Noted before the hotel changes, because it is the sum the next hotel must pay.
    const CashData reached = quests.AvailableRewards();
    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    // Moves the core progress on to the second hotel without collecting anything in the first.
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 0});
    LoadScene("EntryPoint");
    LoadScene("Regrata");
    EventManager::Fire(Game_MainMenuControllerEnabled());
    ASSERT_EQ(quests.CurrentHotel(), "Regrata");
    const std::optional<OwedReward> owed = quests.Owed();
    ASSERT_TRUE(owed);
    owed->pay();
    // Paying twice through the same object must credit the reward once.
    owed->pay();
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + reached.GetCrystals());
    EXPECT_FALSE(quests.Owed());
}

TEST_F(HotelQuests, GoOnWhenTheClockWasAhead) {
    GoTo(4);
    Frames(2);
    TimeController& time = game.Get<TimeController>();
    // After 1.5 days the event still runs, after 7 it is over and the second chance is on offer.
    // Each time the clock goes back by the same span, and the event must be active again.
    for (double days : {1.5, 7.0}) {
        time.DebugMove(TimeSpan::FromDays(days));
        Frames(2);
        EXPECT_EQ(quests.CanOfferSecondChance(), days == 7);
        time.DebugMove(-TimeSpan::FromDays(days));
        Frames(2);
        EXPECT_TRUE(quests.IsCurrentQuestActiveByTime());
        // The times are compared as texts, so the check relies on ToText sorting by time.
        EXPECT_LE(quests.FindSaved(quests.CurrentHotel())->lastSideQuestUpdateTime, time.DateTimeNowUtc().ToText())
            << "others come after a day, not after a day from then";
    }
    // Starts to listen after the loop, so an offer made during the 7 day jump can't set isMade.
    struct Offer : Object {
        explicit Offer(HotelQuestController& quests) { Listen<&Offer::OnMade>(quests.OnActivateSecondChangeAwait); }
        void OnMade() { isMade = true; }
        bool isMade = false;
    } offer(quests);
    quests.ExpireCurrentHotelQuest();
    Frames(2);
    EXPECT_TRUE(offer.isMade) << "again, when it is over";
}

TEST_F(HotelQuests, OfAnotherSaveTakeThePlaceOfThose) {
    PlayerStateRefWrapper& state = game.Get<PlayerStateRefWrapper>();
    // Both states are copies: this one from before the quests began, the later one from after they
    // began but before any was done.
    const PlayerState before = state.State();
    GoTo(4);
    Frames(2);
    const PlayerState begun = state.State();
    auto takeOver = [&](const PlayerState& other) {
        state.Replace(other);
        Frames(2);
        EventManager::Fire(State_Loaded());
    };
    Complete(QuestPoolType::Free);
    Complete(QuestPoolType::Paid);
    // What was completed after the copy must not leak into it, so the score is 0 and four main
    // quests are active again.
    takeOver(begun);
    EXPECT_EQ(quests.Score(), 0);
    EXPECT_EQ(Count(QuestPoolType::Free), 4);
    Complete(QuestPoolType::Free);
    EXPECT_GE(quests.Score(), 120);
    // This save knows nothing of the event, so neither an active event nor a saved record may
    // remain.
    takeOver(before);
    EXPECT_FALSE(quests.IsCurrentHotelQuestActive());
    EXPECT_FALSE(quests.FindSaved(quests.CurrentHotel()));
}

TEST_F(HotelQuests, TheBoardReplaysWhatHappenedSinceTheLastLook) {
    GoTo(4);
    EXPECT_TRUE(game.Get<HotelQuestUIModel>().HasNewTasks());
    Complete(QuestPoolType::Paid);
    windows.ShowWindow<HotelQuestEventWindow>("test");
    Frames(1);
    Ref<HotelQuestEventWindow> board = windows.CurrentWindow<HotelQuestEventWindow>();
    ASSERT_TRUE(board);
    // One frame after opening, the replay has only begun, so the completed side quests still have
    // their rows.
    EXPECT_TRUE(board->FirstTaskSlot(QuestPoolType::Paid)) << "what is done is still there, and pays";
    // Leaves time for the replay to end. By then the milestone is collected, the finished rows are
    // gone and both marks of news are cleared.
    Frames(13);
    EXPECT_TRUE(quests.IsReceived(0)) << "the first milestone";
    EXPECT_FALSE(board->FirstTaskSlot(QuestPoolType::Paid));
    EXPECT_TRUE(board->FirstTaskSlot(QuestPoolType::Free));
    EXPECT_EQ(game.Get<HotelQuestUIModel>().GetCompletedQuest(), 0);
    EXPECT_FALSE(game.Get<HotelQuestUIModel>().HasNewTasks());
}

/// The lobby's activities come before the hotel is known, so they must be told.
TEST(HotelQuestsSwitchedOff, OweThePriceOfASecondChance) {
    TemporaryFolder folder;
    // Set before the services are created, so that their files go to the temporary folder. The
    // folder is declared first and therefore destroyed last.
    Folders::SetPersistent(folder / "");
    GameServices game;
    // Answers the key of the hotel quests with a setting that disables them.
    struct Off : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string key) override { co_return key == "HotelQuestRemoteData" ? R"({"enabled": false})" : ""; }
    } off;
    Container outside;
    outside.Single(off).As<IRemoteSettingsProvider>();
    // Written before the state is loaded: an event started now, with one second chance already
    // bought.
    auto& bought = game.Get<PlayerStateRefWrapper>().State().hotelQuestData.OrNew().hotels.OrNew("OldNewYork");
    bought.startTime = Clock::UtcNow().ToText();
    bought.secondChanceCount = 1;
    LoadGameState(game);
    HotelQuestController& quests = game.Get<HotelQuestController>();
    // Sixty frames of 1/60 make one second of game time. Waiting for background work in each lets
    // the remote setting arrive before the lobby looks.
    for (int i = 0; i < 60; ++i) Background::WaitForAll(), Loop::Frame(1 / 60.0);

    // Asks during OnRefresh itself, so isOwed holds what was known at that moment and not what
    // became known later.
    struct Lobby : Object {
        explicit Lobby(HotelQuestController& quests) : quests(quests) { Listen<&Lobby::Look>(quests.OnRefresh); }
        void Look() { isOwed = quests.IsHotelEligibleForCompensation(quests.CurrentHotel()); }
        HotelQuestController& quests;
        bool isOwed = false;
    } lobby(quests);
    EventManager::Fire(Game_MainMenuControllerEnabled());
    EXPECT_TRUE(lobby.isOwed);
    // Once the hotel is marked, the next refresh must no longer report a debt.
    quests.MarkHotelAsCompensated("OldNewYork");
    EventManager::Fire(Game_MainMenuControllerEnabled());
    EXPECT_FALSE(lobby.isOwed);
}

}
