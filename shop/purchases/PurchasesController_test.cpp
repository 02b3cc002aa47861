#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "shop/TestShop.h"
#include "tests/EventRecorder.h"
#include <map>

namespace velmora {

TEST(Purchases, GiveForMoneyAndForCrystalsWhatTheOfferSays) {
    TestShop shop;
    EventRecorder events;
    events.Only<PurchaseStarted, PurchaseFinished, PurchasePayoutsCredited, PurchasingError>();
    events.Show<&PurchasingError::Status, &PurchasingError::Message>();
    const int before = shop.Crystals();
    shop.Press("small");
    EXPECT_EQ(shop.Crystals(), before);
    shop.told.Take();
    shop.Tap("buyButton");
    EXPECT_EQ(shop.Crystals(), before + 20);
    EXPECT_NE(shop.told.Take().find(R"("internal_product_id":"pack_2","product_type":"SmallBankOffer","first_purchase":true)"),
              std::string::npos);
    EXPECT_EQ(events.Take(), "PurchasePayoutsCredited, PurchaseFinished");
    shop.Press("rocket");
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

using Disk = std::map<std::string, std::string>;

static Disk ReadDisk() {
    Disk disk;
    for (const std::string& file : FilesIn(Folders::Persistent()))
        if (auto bytes = ReadWhole(Folders::Persistent() + "/" + file)) disk[file] = *bytes;
    return disk;
}
static void WriteDisk(const Disk& disk) {
    DeleteFolder(Folders::Persistent());
    for (const auto& [file, bytes] : disk) WriteWhole(Folders::Persistent() + "/" + file, bytes);
}

TEST(Purchases, SurviveThatTheGameIsKilledAtAnyStep) {
    const struct {
        const char *offer, *button;
        int crystals, rockets;   // that it brings
    } cases[] = {{"small", "buyButton", 20, 0}, {"small", "laterButton", 20, 0}, {"small", "HideButton", 0, 0}, {"rocket", "", -15, 1}};
    for (const auto& each : cases) {
        SCOPED_TRACE(Format("{0} {1}", each.offer, each.button));
        DeleteFolder(Folders::Persistent());
        std::vector<Disk> steps;
        int before = 0;
        {
            TestShop shop;
            shop.Run(2);
            before = shop.Crystals();
            shop.afterWrite = [&] {
                if (Disk now = ReadDisk(); steps.empty() || steps.back() != now) steps.push_back(std::move(now));
            };
            shop.Press(each.offer);
            if (*each.button) shop.Tap(each.button);
            shop.Run(12);
        }
        EXPECT_GT(steps.size(), 1u);
        bool isPaid = false;
        for (std::size_t step = 0; step < steps.size(); ++step) {
            SCOPED_TRACE(step);
            isPaid |= steps[step]["LocalStore.json"].find("pack") != std::string::npos;
            WriteDisk(steps[step]);
            { TestShop again; }
            TestShop shop;
            shop.Run(2);
            const int rockets = shop.Get<WalletController>().GetItemCount("RocketBooster");
            const bool hasGoods = *each.button ? isPaid : rockets > 0;
            EXPECT_EQ(shop.Crystals() - before, hasGoods ? each.crystals : 0);
            EXPECT_EQ(rockets, hasGoods ? each.rockets : 0);
            EXPECT_FALSE(shop.Get<PurchasesController>().IsPurchaseOpen(each.offer));
        }
        EXPECT_EQ(isPaid, each.crystals > 0);
    }
}

TEST(Purchases, OfAnOldSaveGetTheirPrices) {
    {
        TestShop shop;
        for (const char* id : {"small", "large", "small"}) shop.Purchases().purchasesInfos.Add().id = id;
        StateChangedEvent::Fire();
        shop.Run(2);
    }
    TestShop shop;
    EXPECT_EQ(shop.Purchases().totalCostPurchases, 2 + 99 + 2);
    EXPECT_EQ(shop.Purchases().purchasesInfos[1].inAppId, "pack_99");
}

TEST(Purchases, AlsoComeFromTheStoreAloneButOnlyWhatTheGameKnows) {
    WriteWhole(Folders::Persistent() + "/LocalStore.json", R"({"payments": [
        {"transactionId": "1", "productId": "small"}, {"transactionId": "2", "productId": "unheard_of"}]})");
    TestShop shop;
    shop.Run(2);
    EXPECT_EQ(shop.Crystals(), 50 + 20);
    const std::vector<Payment> left = shop.Get<IPurchaseAdapter>().RestorePurchases();
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0].transactionId, "2");
    EXPECT_EQ(std::exchange(shop.log.errors, 0), 1);
}

}
