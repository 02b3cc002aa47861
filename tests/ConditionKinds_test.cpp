/*
 * Checks what conditions answer, once as progress counted over two levels and once as a plain yes
 * or no for a new player. Both tests keep their cases in a table and cut each kind at its first
 * underscore into the type and subtype of a ConditionData. The first one keeps its counts in a
 * StepProgressStorage, which has to meet the conditions before anything is played. It then wins a
 * level, leaves another, and compares a column of the table after each.
 */
#include "engine/Random.h"
#include "state/conditions/ConditionProvider.h"
#include "state/conditions/Counting.h"
#include "state/wallet/BuffController.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include "tests/ToTheLastGuest.h"

namespace velmora {

namespace {

// Adds up the gold as its trigger fires, to be compared with the level's own total. The members
// are set up before the constructor's body runs, so gold is there to listen to although it is
// declared further down. It must exist before the level begins, or it would miss the first coins.
struct Earned : Object {
    Earned() { Listen<&Earned::Add>(gold->OnTrigger); }
    void Add(int amount) { sum += amount; }
    const Owned<EventTrigger> gold = Counting::Count("ObjectiveCounter", "Gold");
    int sum = 0;
};

}

/// One level is won, the next one left: what a quest's step has counted after each.
TEST_F(PlayedLevel, IsCountedByTheConditionsOfAQuest) {
    // A mark in the table and no amount: real counts are never below 0, and the gold is known only
    // after the level has been played.
    constexpr int earned = -1;   // the gold of the won level
    struct {
        const char *kind, *argument;
        int won, left;
    } cases[] = {
        {"LevelEvent_WinLevels", "", 1, 1},
        {"LevelEvent_WinLevelsInRow", "", 1, 0},
        {"LevelEvent_WinLeveWithoutLosingGuests", "", 1, 1},
        {"LevelEvent_CheckInGuest", "", 3, 5},
        {"LevelEvent_CheckInGuest", "RequireInSuite:true", 3, 5},
        {"LevelEvent_CheckInGuest", "Guitar", 0, 0},
        {"LevelEvent_CheckInGuestOnWin", "", 3, 3},
        {"LevelEvent_CompleteOrder", "", 11, 11},
        {"LevelEvent_CompleteOrder", "TargetSpeed:FAST|MEDIUM|SLOW;GuestOrdersOnly:true", 11, 11},
        {"LevelEvent_CompleteOrder", "GoldenOrdersOnly:true", 0, 0},
        {"LevelEvent_EarnObjectiveOnWin", "Gold", earned, earned},
        {"LevelEvent_EarnObjective", "gold", 0, 0},
        {"Wallet_SpendCoins", "", 0, 0},
    };
    ConditionContainers rules(1);
    for (const auto& each : cases) {
        const std::string_view kind = each.kind;
        ConditionData& condition = rules[0].conditionList.emplace_back();
        // "LevelEvent_WinLevels" has its underscore at 10, so the type is "LevelEvent" and the
        // subtype starts at 11 with "WinLevels".
        condition.type = kind.substr(0, kind.find('_'));
        condition.subtype = kind.substr(condition.type.size() + 1);
        condition.argValue = each.argument;
        condition.comparisonOperator = ">=";
        condition.comparisonValues = {"1"};
        condition.valueScopeType = ValueScopeType::Local;
    }
    ConditionProvider& conditions = game.Get<ConditionProvider>();
    StepProgressStorage step;
    // The answer is not used. The call is made for the step, which has to know these conditions
    // before the level starts.
    conditions.AreAllConditionsMet(rules, &step);
    int gold = 0;
    // The second argument is a pointer to one of the columns, won or left, so the same check
    // serves both moments.
    auto expect = [&](const char* when, auto wanted) {
        // Condition i was made from case i, and i is also its place in the step, so the three must
        // keep the same order.
        for (int i = 0; i < int(std::size(cases)); ++i)
            EXPECT_EQ(conditions.GetConditionProgress(rules[0].conditionList[i], &step, i).current,
                      cases[i].*wanted == earned ? gold : cases[i].*wanted)
                << cases[i].kind << " " << cases[i].argument << " " << when;
    };
    using Case = std::remove_reference_t<decltype(cases[0])>;

    Earned earnedGold;
    // Numbers such as 3 guests and 11 orders hold for one course of the level only, so chance is
    // fixed before the player and the level begin.
    Random::Shared() = Random(7);
    game.Get<BuffController>().AddBuff(BuffName::AutoDoubleIncome, 3600);   // doubled coins count as earned
    Player player;
    ToTheLastGuest whole;
    Task<> playing = player.Play(1);
    Frames(180);
    playing.Stop();
    // Kept for both columns: leaving the second level must not change what was earned by winning
    // the first.
    gold = game.Get<ObjectivesRewardController>().TotalReward[ObjectiveType::Gold];
    expect("won", &Case::won);
    EXPECT_EQ(earnedGold.sum, gold);
    windows.HideAllWindows();
    Frames(1);
    hotel->StartMenu();
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    hotel->StartLevel();
    Frames(4);
    playing = player.Play(1);
    Frames(15);
    playing.Stop();
    // Leaves the level by the pause menu after 15 seconds. Guests checked in rise from 3 to 5 at
    // once, those that need a win stay at 3, and the wins in a row fall from 1 to 0.
    for (const char* button : {"pauseButton", "quitButton", "exitButton"}) Tap(button);
    expect("left", &Case::left);
}

TEST_F(StartedGame, AnswersConditionsAboutANewPlayer) {
    // The pairs show where a new player stands: level 0-0-000 is reached and 0-0-001 is not. Odd
    // arguments have no common answer: Hotel_Level is met for "level" even against 9-9-999, while
    // Misc_DateTime is not met for "Tomorrow".
    const struct {
        const char *kind, *argument, *comparison, *value;
        bool isMet;
    } cases[] = {
        {"Hotel_Level", "CurrentLevel", ">=", "0-0-000", true},
        {"Hotel_Level", "CurrentLevel", ">=", "0-0-001", false},
        {"Hotel_Level", "level", ">=", "9-9-999", true},   // nobody asks for anything
        {"Hotel_Progress", "Win", "<", "1", true},
        {"Hotel_Progress", "SecondChance", "<", "1", true},
        {"Hotel_ProgressBranchAvailable", "Core", "", "True", true},
        {"Hotel_ProgressBranchAvailable", "Moon", "", "false", true},
        {"Hotel_IsBoosterAvailable", "rocket", "", "", false},
        {"Hotel_UpgradeInCurrentHotel", "", ">=", "1", false},
        {"Wallet_Amount", "Crystals", ">=", "50", true},
        {"Wallet_Amount", "Crystal", ">", "50", false},
        {"Misc_DateTime", "CurrentDate", ">=", "2020-01-01", true},
        {"Misc_DateTime", "Tomorrow", ">=", "2020-01-01", false},
        {"LevelEvent_InstallTime", "Hours", "<", "1", true},
        {"LevelEvent_InstallTime", "Weeks", "<", "1", false},
        {"Offer_Filter", "NonPayingPlayer", "==", "1", true},
        {"Offer_Filter", "PayingPlayer", "==", "1", false},
        {"Offer_Filter", "Ret:2, MinLevel:0-0-000", "==", "1", true},
        {"Offer_Filter", "Ret:0-2,AvgBill:5-20", "==", "1", false},
        {"Offer_OfferShown", "LoseOffer|Any", "<", "1", true},
        {"Offer_Active", "MosaicOffer", "", "", false},
        {"Offer_CyclicOfferCanShowInBank", "Small:CrystalsPurse", "", "", false},
        {"Offer_CollectionBankOfferCanShowInSmallBank", "Big:PicturesEnvelope", "", "", false},
        {"Offer_CollectionTimerCanShowInBank", "Big:PicturesOfTheDay", "", "", false},
    };
    for (const auto& each : cases) {
        const std::string_view kind = each.kind;
        const std::string type(kind.substr(0, kind.find('_')));
        // The fields are filled by position, and the comparison comes before the argument here,
        // the other way round than in the table. No step is handed over, so nothing is counted
        // between the cases.
        ConditionData condition{type, std::string(kind.substr(type.size() + 1)), each.comparison, each.argument, {each.value}};
        EXPECT_EQ(game.Get<ConditionProvider>().AreAllConditionsMet({{{condition}}}), each.isMet)
            << each.kind << " " << each.argument << " " << each.value;
    }
}

}
