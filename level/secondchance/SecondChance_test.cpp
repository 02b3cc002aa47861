/*
 * Plays a real level up to its loss and checks what a second chance offers, costs and changes. The
 * fixture brings the game into a running level with 9 crystals, exactly the price of the first
 * chance, and records the events that tell whether the level went on or ended. The last test needs
 * no game and checks the choice of offers on plain data.
 */
#include "core/events/LevelEvents.h"
#include "level/goals/ObjectivesController.h"
#include "level/people/Guest.h"
#include "level/secondchance/SecondChanceController.h"
#include "level/session/AdditionalGuestSpawner.h"
#include "level/session/LevelController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

struct SecondChance : PlayedLevel {
    SecondChance() {
        ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
        hotel->StartMenu();
        while (progress.CurrentLevelId().level < 3) progress.CompleteLevel(true);
        Frames(1);
        windows.HideAllWindows();
        hotel->StartLevel();
        while (!LevelController::IsPlayingToGame()) Frames(1);
        events.Only<Game_SecondChanceUsed, Game_SecondChanceRejected, Level_End>();
        events.Show<&Game_SecondChanceUsed::FailNum>();
        events.Show<&Level_End::Win>();
        Own(ItemIds::Crystals, 9);
        // Drops what the way into the level has recorded, so that the tests see only their own
        // events.
        events.Take();
    }
    void Own(std::string_view item, int amount) {
        // Emptying the balance first makes the result exactly the given amount, whatever was owned
        // before.
        wallet.Debit({{item, wallet.GetItemCount(item)}}, {"test"});
        wallet.Payroll({{item, amount}}, {"test"});
    }
    void LoseByTime() {
        objectives.TimeObjective.EndNow();
        Frames(1);
        windows.HideAllWindows();   // the one that tells why
        Frames(3);
    }

    WalletController& wallet = game.Get<WalletController>();
    ObjectivesController& objectives = game.Get<ObjectivesController>();
    SecondChanceController& chances = game.Get<SecondChanceController>();
    EventRecorder events;
};

}

TEST_F(SecondChance, TakesItsPriceAndTheLevelGoesOn) {
    LoseByTime();
    ASSERT_TRUE(Shows("purchaseButton"));
    Tap("purchaseButton");
    EXPECT_EQ(events.Take(), "Game_SecondChanceUsed(1)");
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), 0);
    // The clock had been run out, so what is left now comes from the purchase, less the time
    // played since.
    EXPECT_NEAR(objectives.TimeObjective.TimeLeft(), 29, 2);
    EXPECT_TRUE(windows.IsFree());

    const int lives = game.Get<LivesController>().Lives();
    LoseByTime();
    // The first chance cost 9, the second costs one step of 6 more. The wallet is at 0 by now, so
    // the purchase is refused.
    EXPECT_EQ(chances.Price().GetCrystals(), 15);
    EXPECT_FALSE(chances.UseSecondChance()) << "too dear";
    Tap("HideButton");
    EXPECT_TRUE(Shows("finalWarningPage"));
    Tap("HideButton");
    Frames(2);
    EXPECT_EQ(events.Take(), "Game_SecondChanceRejected, Level_End(False)");
    EXPECT_TRUE(Shows("restartLevelButton"));
    // The lives were read before the second loss, so giving up the offer must not cost another
    // one.
    EXPECT_EQ(game.Get<LivesController>().Lives(), lives);
}

TEST_F(SecondChance, IsNeitherBoughtNorGivenUpByWhoStillTapsAtTheLevel) {
    objectives.TimeObjective.EndNow();
    Frames(1);
    windows.HideAllWindows();
    while (!Shows("purchaseButton")) Frames(0.01);
    // The tap on the purchase button must buy nothing, the first on the cross opens the warning,
    // and the second follows too soon to close it.
    for (const char* button : {"purchaseButton", "HideButton", "HideButton"}) TapByName(scenes.Stage(), button);
    Frames(1);
    EXPECT_EQ(events.Take(), "");
    EXPECT_TRUE(Shows("finalWarningPage"));
    Tap("purchaseButton");
    EXPECT_EQ(events.Take(), "Game_SecondChanceUsed(1)");
}

TEST_F(SecondChance, CostsACouponWhereThereIsOne) {
    Own("SecondChanceCouponCurrency", 2);
    const std::pair<const char*, int> cases[] = {{"the first coupon", 1}, {"coupons in a row count once", 1}};
    for (const auto& [what, coupons] : cases) {
        LoseByTime();
        EXPECT_EQ(chances.Price().GetCurrency(CurrencyName::SecondChanceCoupon), coupons) << what;
        Tap("purchaseButton");
    }
    // Two coupons in a row moved the price on by one step, 9 to 15. Counted singly they would have
    // made it 21.
    EXPECT_EQ(chances.Price().GetCrystals(), 15);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), 9);
    // The saved progress counts both purchases, although the price counts the run once.
    EXPECT_EQ(game.Get<IStateProvider>().State().progress->usedSecondChancesCount, 2);
}

/// More time brings no keys when nobody is left to be given one, no smiles from those who had to wait, and only so many coins.
TEST_F(SecondChance, BringsGuestsWhenTooFewAreLeftForTheGoal) {
    while (Guest::EnabledGuests().empty()) Frames(1);
    LoseByTime();
    auto offered = [this](const LevelInfo& level) {
        // Only the score goal is swapped. The guests and the expired time stay as they are, so the
        // answers differ by the goal alone.
        objectives.ScoreObjective.Reload(level, true);
        const std::vector<SheetOfferActionData> offer = chances.CurrentAvailableOffer();
        return offer.empty() ? "nothing" : offer.front().Action;
    };
    const int all = objectives.GuestsObjective.TotalGuests();
    EXPECT_EQ(offered({.Gold = 20}), "add_time");
    EXPECT_EQ(offered({.Gold = 900}), "add_guest");
    EXPECT_EQ(offered({.Likes = 5}), "add_time");
    EXPECT_EQ(offered({.Likes = 90}), "add_guest");
    // Each guest present or still to come can bring one key, so a goal of all is within reach and
    // all + 1 is not.
    EXPECT_EQ(offered({.MatchKeys = all}), "add_time");
    EXPECT_EQ(offered({.MatchKeys = all + 1}), "add_guest");
    EXPECT_EQ(offered({.Smiles = all}), "add_time");
    Guest& guest = *Guest::EnabledGuests().front();
    // One guest who no longer smiles leaves all - 1 possible smiles for a goal of all.
    guest.isSmiling = false;
    EXPECT_EQ(offered({.Smiles = all}), "add_guest");
    // If this extra guest were counted, all + 1 keys would be within reach and the offer would be
    // time.
    SceneSingleton<AdditionalGuestSpawner>()->LetIn("Guests", "AuntSizzleLogic");
    EXPECT_EQ(offered({.MatchKeys = all + 1}), "add_guest") << "she wants no room";
    guest.SetOrderState(Order_State::EXPIRED);
    EXPECT_EQ(offered({.MatchKeys = all}), "add_guest") << "he leaves without one";
}

TEST(SecondChanceData, ChoosesTheOfferByTheFailures) {
    SecondChanceDataSet data;
    // The third stands before the second to show that Fails decides, not the place in the list.
    data.sheetOfferDataList = {{"first", 1, "Time"}, {"third", 3, "Time, Guests"}, {"second", 2, "Time"}};
    const std::pair<int, const char*> cases[] = {{0, "first"}, {1, "second"}, {2, "third"}, {7, "third"}};
    for (const auto& [used, id] : cases) EXPECT_EQ(data.FindOffer(ObjectiveType::Time, used)->Id, id) << used;
    // This offer starts at the third failure, yet it is returned at the first, being the first one
    // that names Guests.
    EXPECT_EQ(data.FindOffer(ObjectiveType::Guests, 0)->Id, "third");
    EXPECT_EQ(data.FindOffer(ObjectiveType::NoTrash, 0), nullptr);
}

}
