/*
 * Runs the shop against a written server file and checks that top-up payments pay out once, also
 * after a restart from a disk state noted on the way.
 */
#include "core/EventManager.h"
#include "core/events/SceneEvents.h"
#include "engine/record/Json.h"
#include "shop/TestShop.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static std::string ServerFile() { return Folders::Persistent() + "/server_data.json"; }

TEST(TopUp, BringsEachPaymentOnceAndKeepsWhatItDoesNotKnow) {
    // Only a and the first b should pay: the second b is a repeat, c comes from elsewhere and the
    // last has no id.
    const std::string sent = R"({"Payments": [
        {"transactionIdentifier": "topup_small", "transactionId": "a", "platform": "TopUp"},
        {"transactionIdentifier": "topup_small", "transactionId": "b"},
        {"transactionIdentifier": "topup_small", "transactionId": "b"},
        {"transactionIdentifier": "topup_large", "transactionId": "c", "platform": "elsewhere"},
        {"transactionIdentifier": "topup_large"}], "Bonuses": {"later": {"code": "I=Crystal"}}})";
    int before = 0, pack = 0;
    {
        TestShop shop;
        before = shop.Crystals();
        pack = shop.Get<OffersController>().GetOfferById("topup_small")->DefaultReward.GetCrystals();
        shop.Run(1.5);
    }
    std::vector<Disk> steps;
    // Written while no shop is alive, so the next one finds it from its start.
    WriteWhole(ServerFile(), sent);
    {
        TestShop shop;
        shop.NoteDisk(steps);
        EventManager::Fire(MainMenuController_ActiveChanged{.IsActive = true});
        shop.Run(2);
        EXPECT_EQ(shop.Crystals(), before + 2 * pack);
        EXPECT_EQ(shop.Purchases().count, 2);
        shop.Run(3);
        shop.Tap("getBtn");
        shop.Run(3);
        EXPECT_FALSE(shop.Get<WindowManager>().CurrentWindow()) << "both in one window";
        const JsonDocument rest(*ReadWhole(ServerFile()));
        std::string waiting;
        for (Json payment : rest.Root()["Payments"]) waiting += payment["transactionId"].GetText();
        EXPECT_EQ(waiting, "c");
        EXPECT_TRUE(rest.Root()["Bonuses"]["later"]);
    }
    // Each noted state is put back and a fresh shop started on it. The total must come out the
    // same, with no reward lost or paid twice.
    for (const Disk& killed : steps) {
        WriteDisk(killed);
        TestShop shop;
        shop.Run(2);
        EXPECT_EQ(shop.Crystals(), before + 2 * pack);
    }
}

}
