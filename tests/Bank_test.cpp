/*
 * Buys in the shop and in the lobby's offer tiles by tapping, then reads the wallet, the tiles and
 * the list of open windows. The fixture starts in the lobby with every window hidden and no
 * crystals, so each test counts from a known balance. Time has to pass between a tap and what is
 * expected of it, which is why the helpers end with some frames.
 */
#include "shop/OfferTiles.h"
#include "shop/OffersController.h"
#include "shop/TimedOffer.h"
#include "shop/personal/CyclicOffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

struct BankOfTheGame : PlayedLevel {
    BankOfTheGame() {
        hotel->StartMenu();
        Frames(1);
        windows.HideAllWindows();
        Frames(1);
        Have(0);
    }
    // Pays only the difference, so the balance ends at the given number whatever it was: with 0 in
    // the wallet, Have(100) pays 100, and with 50, Have(0) pays -50.
    void Have(int crystals) { wallet.Payroll({{ItemIds::Crystals, crystals - wallet.Commons.CurrentCrystals()}}, {"test", ""}); }
    // A lot is known by the name of the node above its button. The result is empty when the lot
    // isn't on the stage, which a test may ask about, but Press needs the lot to be there.
    Ref<PurchaseButton> PriceOf(std::string_view lot) {
        for (const Ref<PurchaseButton>& button : scenes.Stage().FindAll<PurchaseButton>(false))
            if (button->node->Parent()->name == lot) return button;
        return {};
    }
    void Press(const char* lot) {
        EXPECT_TRUE(TapButton(scenes.Stage(), *PriceOf(lot))) << lot;
        Frames(1);
    }
    void TakeReward() {
        Frames(4);
        Tap("getBtn");
        Frames(3);
    }
    // A space follows each name, also the last, so a single window reads "ShopWindow " and none
    // reads "".
    std::string Open() {
        std::string open;
        for (const Ref<WindowController>& window : windows.OpeningWindows()) open += Format("{0} ", window->Kind().Name());
        return open;
    }
    WalletController& wallet = game.Get<WalletController>();
};

}

// The 130 crystals are in the wallet before the reward is taken. Taking it must add nothing, and
// the lobby's counter must then show the same number.
TEST_F(BankOfTheGame, SellsCrystalsToWhoeverHasNone) {
    Tap("plus");
    Tap("btn");
    Press("CrystalsPurse");
    Tap("buyButton");
    EXPECT_EQ(Open(), "PurchaseSuccessPresentWindow ") << "the bank is closed";
    EXPECT_EQ(wallet.Commons.CurrentCrystals(), 130);
    TakeReward();
    EXPECT_EQ(Open(), "");
    EXPECT_EQ(wallet.Commons.CurrentCrystals(), 130);
    EXPECT_EQ(scenes.Stage().FindNode("balanceCrystalWidget")->FindNode("balanceText")->box.text, "130");
}

TEST_F(BankOfTheGame, SellsForCrystalsAsManyAsThereAre) {
    Have(100);
    Tap("plus");
    Tap("btn");
    // A box costs 25, so 100 crystals become 75 and then 50. The lot is gone after the second one
    // although the money would do for more, and the two boxes leave 4 boosters.
    for (int left : {75, 50}) {
        Press("HelpersBox");
        TakeReward();
        EXPECT_EQ(wallet.Commons.CurrentCrystals(), left);
        EXPECT_EQ(Open(), "ShopWindow ");
    }
    EXPECT_FALSE(PriceOf("HelpersBox"));
    EXPECT_TRUE(PriceOf("CrystalsVault"));
    EXPECT_EQ(wallet.GetItemCount("RocketBooster"), 4);
}

TEST_F(BankOfTheGame, HasATileInTheLobbyForAnOfferOfOnesOwn) {
    game.Get<CyclicOffersController>().SetCurrentOffer(*game.Get<OffersController>().GetOfferById("guest_0"));
    Frames(2);
    SceneSingleton<LobbyRightWidgetScript> column;
    // Looked up anew at each call, because the tile goes away once the offer is bought.
    auto tile = [&] { return column->TryGetOffersWidget(OfferType::CyclicOffer); };
    ASSERT_TRUE(tile());
    Tap("btn");
    EXPECT_EQ(Open(), "OfferWindow ");
    Tap("cancelBtn");
    EXPECT_EQ(Open(), "") << "it has flown into its tile";
    ASSERT_TRUE(tile());
    Tap("btn");
    Tap("purchaseButton");
    Tap("buyButton");
    EXPECT_EQ(Open(), "PurchaseSuccessPresentWindow ");
    Frames(1);
    EXPECT_FALSE(tile());
}

TEST_F(BankOfTheGame, HasRoomInTheLobbyForAllThatRunsAtOnce) {
    game.Get<CyclicOffersController>().SetCurrentOffer(*game.Get<OffersController>().GetOfferById("guest_0"));
    game.Get<MicroInAppOffersController>().SetCurrentOffer(*game.Get<OffersController>().GetOfferById("micro_0"));
    // Starts each timed offer for a day. Schedule() is asked again before every date, so as soon
    // as one date has taken, the others of that offer are passed over.
    for (OfferKind& kind : game.GetAll<OfferKind>())
        if (auto* timed = dynamic_cast<TimedOffer*>(&kind))
            for (const LiveopsConfigData& date : timed->Dates().schedules)   // some are only for an event
                if (!timed->Schedule()) timed->DebugRun(date.id, TimeSpan::FromDays(1));
    Frames(3);
    SceneSingleton<LobbyRightWidgetScript> column;
    // These five must all have an active tile, and the limit of five below leaves no room for a
    // sixth.
    for (OfferType type :
         {OfferType::CyclicOffer, OfferType::MicroInApp, OfferType::Moneybox, OfferType::EndlessOffer, OfferType::CompositeOffer}) {
        const Ref<OffersWidgetViewScript> tile = column->TryGetOffersWidget(type);
        EXPECT_TRUE(tile && tile->IsActive()) << ToText(type);
    }
    EXPECT_LE(column->node->FindAll<OffersWidgetViewScript>().size(), 5u) << "the house stays in sight";
    Tap("Common");
    Tap("MicroInApp");
    EXPECT_EQ(Open(), "MultiOfferWindow OfferWindow ") << "the others are in the book";
}

}
