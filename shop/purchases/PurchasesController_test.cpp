/*
 * Plays purchases in a TestShop, where a tap on a button of the local store's window pays, puts
 * off or refuses, and then compares the wallet with the list of payments that the store still
 * keeps. Some tests replace the save or write the store's file themselves, to see that payments
 * find their way without the press. KillAtEachStep goes furthest: it records the disk during one
 * purchase and starts the game again from each recorded state.
 */
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "engine/ui/Templates.h"
#include "messages/BoosterState.h"
#include "messages/CurrencyState.h"
#include "messages/WalletState.h"
#include "shop/TestShop.h"
#include "shop/TimedOffer.h"
#include "shop/purchases/LocalStore.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/TokensController.h"
#include "tests/EventRecorder.h"

namespace velmora {

TEST(Purchases, GiveForMoneyAndForCrystalsWhatTheOfferSays) {
    TestShop shop;
    EventRecorder events;
    events.Only<PurchaseStarted, PurchaseFinished, PurchasePayoutsCredited, PurchasingError>();
    events.Show<&PurchasingError::Status, &PurchasingError::Message>();
    const int before = shop.Crystals();
    shop.Press("small");
    // The press alone brings nothing; the crystals come with the tap that pays.
    EXPECT_EQ(shop.Crystals(), before);
    shop.told.Take();
    shop.Tap("buyButton");
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_NE(shop.told.Take().find(R"("internal_product_id":"pack_2","product_type":"SmallBankOffer","first_purchase":true)"),
              std::string::npos);
    // PurchaseStarted is missing because Credit fires it only for late payments, and here the
    // press was still waiting.
    EXPECT_EQ(events.Take(), "PurchasePayoutsCredited, PurchaseFinished");
    shop.Press("rocket");
    // The rocket costs 15 of the 20 crystals just bought. It is an exchange in the wallet, so
    // PurchaseFinished isn't fired.
    EXPECT_EQ(shop.Crystals(), before + 5);
    EXPECT_EQ(shop.Get<WalletController>().GetItemCount("RocketBooster"), 1);
    EXPECT_EQ(events.Take(), "PurchasePayoutsCredited");
}

TEST(Purchases, PayWhatWasPressedHoweverLateItIsPaid) {
    TestShop shop;
    const int before = shop.Crystals();
    PurchasesController& purchases = shop.Get<PurchasesController>();
    Task<bool> small = shop.Press("small");
    shop.Tap("laterButton");
    // "Later" ends the waiting at once, though the payment stays open. The refused "large" leaves
    // nothing open.
    EXPECT_TRUE(small.IsDone());
    shop.Press("large");
    shop.Tap("HideButton");
    EXPECT_TRUE(purchases.IsPurchaseOpen("small"));
    EXPECT_FALSE(purchases.IsPurchaseOpen("large"));
    EXPECT_FALSE(purchases.PurchaseInProgress());
    EXPECT_EQ(shop.Crystals(), before);
    shop.Run(10);
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_FALSE(purchases.IsPurchaseOpen("small"));
}

TEST(Purchases, PayWhatWasPressedIntoASaveThatHasTakenOverMeanwhile) {
    TestShop shop;
    // Copied before anything is pressed, so this save knows of no purchase.
    const PlayerState other = shop.Get<IStateProvider>().State();
    auto takeOver = [&] {
        shop.Get<PlayerStateRefWrapper>().Replace(other);
        StateChangedEvent::Fire();
        shop.Get<GameState>().Reload();
        shop.Run(2);
        shop.ReachHotel();
    };
    Task<bool> small = shop.Press("small");
    takeOver();
    const int before = shop.Crystals();
    // The store's window was opened under the save before. The payment must go into the one that
    // is loaded now.
    shop.Tap("buyButton");
    shop.Run(2);
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_TRUE(shop.Get<LocalStore>().RestorePurchases().empty());

    shop.Press("small");
    shop.Tap("laterButton");
    takeOver();
    // The key of the press went with the replaced save. RestorePurchases has set it again from the
    // unpaid payment in the store.
    EXPECT_TRUE(shop.Get<PurchasesController>().IsPurchaseOpen("small")) << "nor is it sold there again";
    shop.Run(10);
    // Still 20 and not 40: the second takeover also undid the first pack.
    EXPECT_EQ(shop.Crystals(), before + 20);
}

/// One offer of each kind that the game sells: for this test all of them run.
static OrderedMap<OfferType, OfferPtr> OneOfEachKind(TestShop& shop) {
    ProgressStrategy& progress = shop.Get<ProgressControllerFacade>().CurrentProgress();
    while (progress.CurrentLevelId().level < 12) progress.CompleteLevel(true);
    shop.Get<TokensController>().NotifyTokensTutorWatched();   // which brings a booster some time
    // Offers bound to dates would not be running now, so the first schedule of each is started for
    // a day.
    for (OfferKind& kind : shop.GetAll<OfferKind>())
        if (auto* timed = dynamic_cast<TimedOffer*>(&kind); timed && !timed->Dates().IsEmpty())
            timed->DebugRun(timed->Dates().schedules[0].id, TimeSpan::FromDays(1));
    shop.Get<WalletController>().Payroll({{"FakeCrystals", 50}, {ItemIds::Crystals, 500}}, {"test"});
    OrderedMap<OfferType, OfferPtr> kinds;
    // Keeps the first offer of each kind that costs money. The running ones are added first and so
    // win over those that are merely listed.
    auto add = [&](const OfferPtr& offer) {
        if (offer->IsInApp() && !kinds.Has(offer->OfferType)) kinds[offer->OfferType] = offer;
    };
    for (const RunningOffer& running : shop.Get<OffersController>().Running()) add(running.offer);
    for (const OfferPtr& offer : shop.Get<OffersController>().Offers()) add(offer);
    return kinds;
}

/// Pressed in a save that is gone. All that is left is the store's book.
TEST(Purchases, BringAllThatWasPressedIntoANewSave) {
    CashData shown;
    std::string book;
    {
        TestShop shop;
        for (const auto& [type, offer] : OneOfEachKind(shop)) {
            shown.Add(shop.Get<OffersController>().PayrollReward(*offer));
            shop.Get<PurchasesController>().InitiatePurchase(offer, {"test"});
            shop.Run(1);
            shop.Tap("laterButton");
            // Copied right after its press, since it may be paid and gone from the store while the
            // loop goes on with the next.
            book += (book.empty() ? "" : ",") + ToJson(shop.Get<LocalStore>().RestorePurchases().back());
        }
    }
    // With the folder go the save and its keys. The rewards can now come only from the payloads in
    // the book.
    DeleteFolder(Folders::Persistent());
    WriteWhole(Folders::Persistent() + "/LocalStore.json", "{\"payments\": [" + book + "]}");
    TestShop shop;
    shop.Run(2);
    EXPECT_TRUE(shop.Get<LocalStore>().RestorePurchases().empty());
    // At least the amount, because a new save has some goods of its own.
    for (const auto& [item, amount] : shown.Items())
        if (!item.ends_with("Buff") && !item.ends_with(ItemIds::HotelOpenOfferUpgrades)   // time runs out, and furniture has been unpacked
            && item.find("ExpeditionBattlePass") == std::string::npos)                    // these wait for the next logbook
            EXPECT_GE(shop.Get<WalletController>().GetItemCount(item), amount) << item;
}

TEST(Purchases, AreNotLostWithADamagedSave) {
    int after = 0;
    {
        TestShop shop;
        shop.Press("small");
        shop.Tap("buyButton");
        shop.Run(1);
        after = shop.Crystals();
        EXPECT_TRUE(shop.Get<LocalStore>().RestorePurchases().empty());
    }
    // The store has already forgotten the payment, so the crystals can come only from the copy
    // that OnPaid had made before Consume.
    WriteWhole(StateSaveSettings::SavePath(), "damaged");
    TestShop shop;
    EXPECT_EQ(shop.Crystals(), after);
    shop.log.errors = 0;   // they tell of the damage
}

TEST(Purchases, GoOnWhenTheirButtonVanishes) {
    TestShop shop;
    const int before = shop.Crystals();
    auto& price = Templates::MakeView<PurchaseButton>(shop.Get<Scenes>().Kept());
    price.SetOffer({.offer = shop.Get<OffersController>().GetOfferById("small")});
    price.Click();
    shop.Run(1);
    // Switched off while the store's window is still open; the tap on it must be credited all the
    // same.
    price.SetActive(false);
    shop.Tap("buyButton");
    EXPECT_EQ(shop.Crystals(), before + 20);
}

TEST(Purchases, HaveOldPricesInWholeCrystals) {
    TestShop shop;
    const Offer offer{.Price = {{ItemIds::Crystals, 10}}, .Discount = 30};
    // 10 crystals are 70 percent of 14.29, and that is rounded to 14.
    EXPECT_EQ(shop.Get<PurchasesController>().GetLocalizedFullPrice(offer), 14);
}

TEST(Purchases, AreNotForSaleWhereTheTemplateSaysSo) {
    TestShop shop;
    // Under an inactive parent the button gets its offer before it is ever enabled. It must refuse
    // a press both then and after it has been shown.
    Node& hidden = shop.Get<Scenes>().Kept().AddChild();
    hidden.SetActive(false);
    Ref<PurchaseButton> price = Templates::Make("widgets/offers/SetLot", hidden).FindAll<PurchaseButton>()[1];   // the grey one
    price->SetOffer({.offer = shop.Get<OffersController>().GetOfferById("small")});
    EXPECT_FALSE(price->IsInteractable()) << "before it is seen for the first time";
    hidden.SetActive(true);
    EXPECT_FALSE(price->IsInteractable());
}

/// All that is counted, but for what runs out by itself.
static std::string Purse(TestShop& shop) {
    auto& wallet = shop.Get<IStateProvider>().State().wallet.OrNew();
    std::string purse;
    for (auto [id, currency] : wallet.currencies) purse += Format("{0}:{1} ", id, currency.value);
    for (auto [id, booster] : wallet.boosters) purse += Format("{0}:{1} ", id, booster.count);
    for (auto [region, coins] : wallet.coins) purse += Format("{0}:{1} ", region, coins);
    return purse;
}

/// After two starts the goods are there once, or the money is back.
static void KillAtEachStep(const std::function<OfferPtr(TestShop&)>& choose, const char* button) {
    DeleteFolder(Folders::Persistent());
    std::vector<Disk> steps;
    std::string before, after;
    bool isForMoney = false;
    {
        TestShop shop;
        const OfferPtr offer = choose(shop);
        isForMoney = offer->IsInApp();
        shop.Run(2);
        before = Purse(shop);
        // From here on the states of the disk are collected, so the start of the game itself isn't
        // among them.
        shop.NoteDisk(steps);
        shop.Get<PurchasesController>().InitiatePurchase(offer, {"test"});
        shop.Run(1);
        if (isForMoney) shop.Tap(button);
        // Long enough for a payment put off by "later" to come and be credited too.
        shop.Run(12);
        after = Purse(shop);
    }
    EXPECT_GT(steps.size(), 1u);
    bool isPaid = false;
    for (std::size_t step = 0; step < steps.size(); ++step) {
        SCOPED_TRACE(step);
        // Once the store's file names a product the player counts as paying, and this stays so for
        // all later steps, also when the payment has been consumed and is gone from the file.
        isPaid |= steps[step]["LocalStore.json"].find("productId") != std::string::npos;
        // The game starts twice from each state: the first start may credit the payment, and the
        // second would show it if it were credited again.
        WriteDisk(steps[step]);
        { TestShop again; }
        TestShop shop;
        shop.Run(2);
        // For money the store's book decides which of the two wallets is right. An exchange has no
        // such book, so both are allowed, but nothing between them, such as crystals gone without
        // a rocket.
        if (isForMoney) EXPECT_EQ(Purse(shop), isPaid ? after : before);
        else EXPECT_TRUE(Purse(shop) == after || Purse(shop) == before) << Purse(shop);
        EXPECT_TRUE(shop.Get<LocalStore>().RestorePurchases().empty());
    }
}

// Covers a payment at once, one put off, a refusal and an exchange in the wallet. The last opens
// no store window, so its button stays empty and is never tapped.
TEST(Purchases, SurviveThatTheGameIsKilledAtAnyStep) {
    const std::pair<const char*, const char*> presses[] = {
        {"small", "buyButton"}, {"small", "laterButton"}, {"small", "HideButton"}, {"rocket", ""}};
    for (const auto& [offer, button] : presses) {
        SCOPED_TRACE(Format("{0} {1}", offer, button));
        KillAtEachStep([offer](TestShop& shop) { return shop.Get<OffersController>().GetOfferById(offer); }, button);
    }
}

/// Each part takes its share of the kinds: it takes long, and they run side by side.
struct PurchasesOfEachKind : testing::TestWithParam<int> {
    static constexpr int parts = 4;
};

TEST_P(PurchasesOfEachKind, SurviveThatTheGameIsKilledAtAnyStep) {
    std::vector<OfferType> kinds;
    {
        TestShop shop;
        for (const auto& [type, offer] : OneOfEachKind(shop)) kinds.push_back(type);
    }
    // With fewer kinds than parts, some part would have nothing to test and would pass all the
    // same.
    ASSERT_GE(kinds.size(), std::size_t(parts));
    // Each part starts at its own number and goes on by four: of ten kinds, part 1 takes 1, 5 and
    // 9.
    for (std::size_t i = std::size_t(GetParam()); i < kinds.size(); i += parts) {
        SCOPED_TRACE(ToText(kinds[i]));
        // Collects the kinds once more, since the offers of the shop above are gone with it. It
        // relies on the same kinds turning up in each new shop.
        KillAtEachStep([kind = kinds[i]](TestShop& shop) { return *OneOfEachKind(shop).Find(kind); }, "buyButton");
    }
}
INSTANTIATE_TEST_SUITE_P(Part, PurchasesOfEachKind, testing::Range(0, PurchasesOfEachKind::parts));

TEST(Purchases, OfAnOldSaveGetTheirPrices) {
    {
        TestShop shop;
        // Only the ids are set. The total stays 0 and the product ids stay empty, which is what
        // the migrator looks for at the next start.
        for (const char* id : {"small", "large", "small"}) shop.Purchases().purchasesInfos.Add().id = id;
        StateChangedEvent::Fire();
        shop.Run(2);
    }
    TestShop shop;
    EXPECT_EQ(shop.Purchases().totalCostPurchases, 2 + 99 + 2);
    // Filled in by the migrator from the price of the offer "large".
    EXPECT_EQ(shop.Purchases().purchasesInfos[1].inAppId, "pack_99");
}

TEST(Purchases, AlsoComeFromTheStoreAloneButOnlyWhatTheGameKnows) {
    // Neither has a payload. "small" is found because the product is also the id of an offer;
    // "unheard_of" matches nothing.
    WriteWhole(Folders::Persistent() + "/LocalStore.json", R"({"payments": [
        {"transactionId": "1", "productId": "small"}, {"transactionId": "2", "productId": "unheard_of"}]})");
    // No offer needs to be sold for web_20: the payload names the offer, and that comes first in
    // FindOffer.
    WriteWhole(Folders::Persistent() + "/LocalWebBank.json", R"({"payments": [
        {"transactionId": "3", "productId": "web_20", "payload": "{\"OfferId\": \"small\"}", "bankType": "WebView"}]})");
    TestShop shop;
    shop.Run(2);
    // A new save begins with 50 crystals, and each of the two known payments adds 20.
    EXPECT_EQ(shop.Crystals(), 50 + 20 + 20);
    const std::vector<Payment> left = shop.Get<LocalStore>().RestorePurchases();
    ASSERT_EQ(left.size(), 1u);
    // What can't be credited isn't consumed and stays with the store. It is also the one error
    // expected in the log.
    EXPECT_EQ(left[0].transactionId, "2");
    EXPECT_EQ(std::exchange(shop.log.errors, 0), 1);
}

}
