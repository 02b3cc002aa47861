#include "shop/personal/OfferWindow.h"
#include "engine/ui/Button.h"
#include "shop/OffersController.h"
#include "tests/PlayedLevel.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static OfferPtr Toast() {
    Offer offer{.OfferId = "joy_0", .OfferType = OfferType::WinOffer, .Price = {{ItemIds::Crystals, 12}}};
    offer.DefaultReward = {
        {ItemIds::Crystals, 60}, {"SuperStaffBooster", 2}, {"DoubleIncomeBooster", 1}, {"RocketBooster", 3}, {"ImmortalityBuff", 3600}};
    offer.Stickers[StickerType::PlayersChoice] = true;
    offer.Discount = 40;
    offer.Image = "pictures/bank/weekend";
    return std::make_shared<Offer>(std::move(offer));
}

static const WindowSample<OfferWindow> toast("toast", Toast(), std::string("test"));

TEST_F(PlayedLevel, AnOfferThatWontComeBackIsLetGoOnlyAfterASecondThought) {
    hotel->StartMenu();
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    int dropped = 0;
    windows.ShowWindow<OfferWindow>("test", Toast(), std::string("test"), std::function<void()>([&] { ++dropped; }));
    Frames(1);
    Tap("cancelBtn");
    Tap("HideButton");
    EXPECT_TRUE(windows.CurrentWindow<OfferWindow>());
    Tap("cancelBtn");
    Tap("yesBtn");
    EXPECT_FALSE(windows.CurrentWindow());
    EXPECT_EQ(dropped, 1);
}

}
