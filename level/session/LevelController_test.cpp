/*
 * Plays a level through endings that collide, such as time running out as the last guest leaves,
 * and checks that one verdict and the right payments come of each. The fixture drives the
 * objectives directly, an event recorder keeps the Level_End events, and Purse notes each change
 * in coins. The cases share one running game, so the loop returns to the menu and starts a level
 * after each.
 */
#include "level/session/LevelController.h"
#include "core/events/LevelEvents.h"
#include "level/goals/ObjectivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include "tests/ToTheLastGuest.h"

namespace velmora {

namespace {

// Keeps the differences, not the balance, so that the number of payments can be checked as well as
// their size.
struct Purse : Object {
    explicit Purse(WalletController& wallet) { Listen<&Purse::OnCoins>(wallet.OnCoinsChanged); }
    void OnCoins(int, int difference, WalletFlowMessage) { payments.push_back(difference); }
    std::vector<int> payments;
};

struct Verdict : PlayedLevel {
    Verdict() {
        events.Only<Level_End>();
        events.Show<&Level_End::Win, &Level_End::Forced>();
    }
    void Earn(ObjectiveType type, int amount) {
        OrderReward reward;
        reward.Set(type, amount);
        game.Get<ObjectivesRewardController>().ApplyReward(reward, BoosterName::None, RewardOrderCategory::Food, true);
    }
    void ReachGoal() {
        const IScoreObjective& score = objectives.ScoreObjective;
        // Earns just what is missing: with a goal of 20 and a score of 7 it adds 13.
        Earn(score.Type(), score.CurrentGoal() - score.CurrentScore());
    }
    void AllGuestsLeave() {
        const IGuestObjective& guests = objectives.GuestsObjective;
        // The number still to come is read once, before the events change how many have been
        // served.
        for (int left = guests.TotalGuests() - guests.GuestsServed(); left > 0; --left) EventManager::Fire(Objective_GuestServed{});
    }
    void TimeRunsOut() { objectives.TimeObjective.EndNow(); }
    void Leave() {
        level->ForceEndGame();
        windows.HideAllWindows();
        hotel->StartMenu();
    }

    EventRecorder events;
    ToTheLastGuest whole;
    ObjectivesController& objectives = game.Get<ObjectivesController>();
    Purse purse{game.Get<WalletController>()};
    SceneSingleton<LevelController> level;
};

}

TEST_F(Verdict, IsGivenAndPaidOnceWhateverComesTogether) {
    // The values double as the expected number of payments: none, the loser's half, or a winner's
    // coins and level reward.
    enum Pay { Nothing, Half, All };
    const struct {
        const char* moment;
        std::function<void()> act;
        const char* end;
        Pay pay;
    } cases[] = {
        {"time runs out", [&] { TimeRunsOut(); }, "Level_End(False False)", Half},
        {"the goal is reached in the last moment", [&] { TimeRunsOut(), ReachGoal(); }, "Level_End(True False)", All},
        {"all have gone too early", [&] { AllGuestsLeave(); }, "Level_End(False False)", Half},
        {"the last one pays and goes as time runs out", [&] { ReachGoal(), TimeRunsOut(), AllGuestsLeave(); }, "Level_End(True False)",
         All},
        {"the player leaves as he loses", [&] { TimeRunsOut(), Frames(0.1), Leave(); }, "Level_End(False True)", Nothing},
        {"the player leaves as he wins", [&] { level->ForceEndGame(), ReachGoal(), AllGuestsLeave(), Leave(); }, "Level_End(False True)",
         Nothing},
        {"the news of the loss and the second chance vanish",
         [&] {
             TimeRunsOut();
             // Closes the windows repeatedly without an answer, which ShowFailure must take as a
             // refusal.
             for (int i = 0; i < 3; ++i) Frames(1), windows.HideAllWindows();   // the second chance asks again
         },
         "Level_End(False False)", Half},
        {"the player has left before the end is shown", [&] { ReachGoal(), AllGuestsLeave(), Frames(0.5), Leave(); },
         "Level_End(True False)", All},
    };
    Player player;
    Task<> declining = player.LookOn();
    for (const auto& [moment, act, end, pay] : cases) {
        SCOPED_TRACE(moment);
        // Time for the intro to finish, since the level does not count as playing before
        // BeginLevel.
        Frames(6);
        ASSERT_TRUE(level->IsPlaying());
        // An odd amount, so that the half paid for a loss shows the rounding: (7 + 1) / 2 is 4.
        Earn(ObjectiveType::Gold, 7);
        // Read before the case runs, because a win may move progress to a level with another goal.
        const int goal = objectives.ScoreObjective.CurrentGoal();
        purse.payments.clear();
        act();
        Frames(12);
        EXPECT_EQ(events.Take(), end);
        EXPECT_EQ(purse.payments.size(), std::size_t(pay)) << "what was earned, and what each won level gives";
        // A winner's first payment is what he earned, and ReachGoal has filled the 7 up to exactly
        // the goal.
        if (pay != Nothing) EXPECT_EQ(purse.payments.at(0), pay == All ? goal : 4);
        EXPECT_FALSE(level->IsPlaying());
        windows.HideAllWindows();
        Frames(1);
        hotel->StartMenu();
        hotel->StartLevel();
    }
}

}
