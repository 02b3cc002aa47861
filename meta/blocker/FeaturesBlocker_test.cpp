/*
 * Plays the card compensation through in a started game: no offer to a player who has never met
 * the cards, a fresh offer after he closes the window, and none once he has taken the reward.
 * IsOffered is no mere query, as each call goes into a level and back to the menu.
 */
#include "core/IStateProvider.h"
#include "engine/ui/Pointer.h"
#include "messages/CardCollectionsData.h"
#include "messages/PlayerState.h"
#include "meta/rewards/BonusesWindowController.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

struct FeaturesBlocker : StartedGame {
    /// When he comes back from a level.
    bool IsOffered() {
        hotel->StartLevel();
        Frames(1);
        hotel->StartMenu();
        Frames(6);
        return bool(windows.CurrentWindow<BonusesWindowController>());
    }
    WindowManager& windows = game.Get<WindowManager>();
    WalletController& wallet = game.Get<WalletController>();
};

TEST_F(FeaturesBlocker, PaysOnceForCardsThatAreNoMore) {
    windows.HideAllWindows();
    EXPECT_FALSE(IsOffered()) << "he has never seen them";
    auto& cards = game.Get<IStateProvider>().State().cardCollectionsData.OrNew();
    cards.featurePresented = true;
    const int before = wallet.GetItemCount(ItemIds::Crystals);
    ASSERT_TRUE(IsOffered());
    // Closing is not taking: the receipt hasn't run, so the next return from a level must offer it
    // again.
    windows.HideAllWindows();
    Frames(6);
    EXPECT_FALSE(windows.CurrentWindow<BonusesWindowController>()) << "he has closed it, and has peace until he comes again";
    ASSERT_TRUE(IsOffered());
    TapByName(scenes.Stage(), "gainRewardButton");
    Frames(4);
    // The 30 crystals come from the feature's config, so a change there has to be followed here.
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), before + 30);
    EXPECT_TRUE(cards.featureDisablePresented);
    EXPECT_FALSE(IsOffered());
    EXPECT_EQ(log.errors, 0);
}

}
