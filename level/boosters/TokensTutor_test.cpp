/*
 * Plays the token lesson in a started game: rewards are given out, the windows are tapped through
 * as a player would, and the wallet is compared before and after. RocketsBy does this work and
 * leaves what it saw in isTaught, pieces and taps for the tests to check. The other tests cover
 * free rewards beside paid ones, the lesson on instant deliveries, and windows that close early.
 */
#include "core/IStateProvider.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "messages/BoostersState.h"
#include "messages/BuffsState.h"
#include "messages/PlayerState.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardSlot.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

using namespace velmora;

struct TokensLesson : StartedGame {
    TokensLesson() { game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown(); }   // the map has been explained
    /// What the player has more of when it is over.
    int RocketsBy(const CashData& reward, const char* picture = nullptr) {
        // Taken before the payment, so the result counts rockets from the reward and from the
        // lesson together.
        const int before = wallet.GetItemCount("RocketBooster");
        wallet.Payroll(reward, {"test", ""});
        Task<> giving = game.Get<GivingOutAwardsController>().GivingOutAwardAsync({.CashData = reward});
        // Sixty rounds of 0.1 seconds give the windows six seconds to come up. Tapping stops as
        // soon as the lesson is on screen.
        for (int i = 0; i < 60; ++i, Frames(0.1))
            if (!tutor || !tutor->IsShown()) TapByName(scenes.Stage(), "getBtn");   // as early as he can
        // Noted now, because the loop below taps the lesson away.
        isTaught = tutor && tutor->IsShown();
        for (const Ref<RewardSlot>& slot : scenes.Stage().FindAll<RewardSlot>(false))
            if (slot->IsToken()) pieces = slot->node->FindNode("tokenBarText")->box.text;
        // Pictures are written when SHOTS names a folder and the caller gave a file name.
        if (const char* folder = std::getenv("SHOTS"); folder && picture)
            Screen(false, 1920, 1080).SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + picture);
        // taps isn't set back between calls, so the limit of three holds for a whole test.
        for (; tutor && tutor->IsShown() && taps < 3; ++taps) {
            if (!TapByName(scenes.Stage(), "hole")) tutor->Click();
            Frames(1);
        }
        EXPECT_FALSE(tutor->IsShown()) << "a tap on what it points at goes on too";
        game.Get<WindowManager>().HideAllWindows();
        Frames(3);
        return wallet.GetItemCount("RocketBooster") - before;
    }
    ActivityBlocker noOtherLesson{"test"};
    SceneSingleton<TutorScreen> tutor;
    WalletController& wallet = game.Get<WalletController>();
    bool isTaught = false;
    std::string pieces;   // on the card, while he hears of them
    int taps = 0;
};

TEST_F(TokensLesson, BringsTheMissingTokensOnce) {
    EXPECT_EQ(RocketsBy({{ItemIds::Coins, 10}}), 0);
    EXPECT_FALSE(isTaught) << "tokens are not open yet";
    game.Get<IStateProvider>().State().boosters->tokensTutorPassed = false;
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 3});
    // The reward's 4 tokens are raised by 6 to the 10 that a booster takes. That makes one rocket
    // and leaves no tokens.
    EXPECT_EQ(RocketsBy({{ItemIds::Coins, 10}, {"RocketTokens", 4}}, "tokens.png"), 1);
    EXPECT_TRUE(isTaught);
    EXPECT_EQ(pieces, "10/10");
    EXPECT_EQ(taps, 3) << "he has heard all";
    EXPECT_EQ(wallet.GetItemCount("RocketTokens"), 0);
    // The lesson has passed, so nothing is added, and 4 tokens are too few for a rocket.
    EXPECT_EQ(RocketsBy({{"RocketTokens", 4}}), 0);
    EXPECT_FALSE(isTaught);
}

TEST_F(TokensLesson, ComesAlsoWithFreeRewardsBesidePaidOnes) {
    game.Get<IStateProvider>().State().boosters->tokensTutorPassed = false;
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 3});
    Task<> giving = game.Get<GivingOutAwardsController>().GivingOutFreeOrPaidRewardAsync(
        {.Rewards = {{{{ItemIds::Coins, 10}}, FreeOrPaidRewardType::Free}, {{{ItemIds::Crystals, 5}}, FreeOrPaidRewardType::Paid}}});
    Frames(6);
    EXPECT_TRUE(tutor && tutor->IsShown());
    // Neither reward holds tokens, so all 10 come from the lesson.
    EXPECT_EQ(wallet.GetItemCount("RocketBooster"), 1);
}

TEST_F(TokensLesson, ExplainsDeliveriesThatComeAtOnceInTheSameWay) {
    game.Get<IStateProvider>().State().buffs->passedTutors.clear();
    RocketsBy({{ItemIds::Coins, 10}, {"InstantDeliveryBuff", 60}}, "delivery.png");
    EXPECT_TRUE(isTaught);
    EXPECT_TRUE(game.Get<BuffController>().IsTutorPassed(BuffController::InstantDeliveryTutorId));
    RocketsBy({{"InstantDeliveryBuff", 60}});
    EXPECT_FALSE(isTaught);
}

TEST_F(TokensLesson, TokensAreCountedNoLongerThanTheirWindowIsOpen) {
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 3});
    const RewardDisplayingModel reward{.CashData = {{"RocketTokens", 9}}, .NeedSkipChest = true};
    // The windows close 0.3 seconds later in each round, to catch the count of tokens at different
    // moments.
    for (double seconds = 1; seconds < 4; seconds += 0.3) {
        Task<> giving = game.Get<GivingOutAwardsController>().GivingOutAwardAsync(reward);
        Frames(seconds);
        game.Get<WindowManager>().HideAllWindows();
        Frames(0.5);
    }
    EXPECT_EQ(log.errors, 0);
}
