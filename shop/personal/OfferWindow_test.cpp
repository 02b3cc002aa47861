/*
 * Plays the offer window as a player would, by tapping its buttons by name. One test buys for
 * crystals and looks at the balance, the other refuses an offer and counts the calls of the drop
 * callback.
 */
#include "shop/personal/OfferWindow.h"
#include "engine/ui/Button.h"
#include "shop/TestShop.h"
#include "tests/PlayedLevel.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

// It comes once and has no Lifetime, the very case in which CustomHide asks before letting go.
static OfferPtr Toast() {
    Offer offer{.OfferId = "joy_0", .OfferType = OfferType::WinOffer, .Price = {{ItemIds::Crystals, 12}}};
    offer.DefaultReward = {
        {ItemIds::Crystals, 60}, {"SuperStaffBooster", 2}, {"DoubleIncomeBooster", 1}, {"RocketBooster", 3}, {"ImmortalityBuff", 3600}};
    offer.Stickers[StickerType::PlayersChoice] = true;
    offer.Discount = 40;
    offer.ComesOnce = true;
    offer.Image = "pictures/bank/weekend";
    return std::make_shared<Offer>(std::move(offer));
}

static const WindowSample<OfferWindow> toast("toast", Toast(), std::string("test"));

TEST(OfferWindow, ShowsWhatWasBoughtForCrystalsAndTakesThemOnce) {
    TestShop shop;
    const int before = shop.Crystals();
    WindowManager& windows = shop.Get<WindowManager>();
    windows.ShowWindow<OfferWindow>("test", shop.Get<OffersController>().GetOfferById("joy_0"), std::string("test"));
    shop.Run(1);
    // Nothing runs between the two taps, so the second comes before the first purchase is through;
    // still just 12 crystals may go.
    for (int press = 0; press < 2; ++press) TapByName(shop.Get<Scenes>().Stage(), "purchaseButton");
    shop.Run(7);
    EXPECT_EQ(shop.Crystals(), before - 12);
    shop.Tap("getBtn");
}

TEST_F(PlayedLevel, AnOfferThatWontComeBackIsLetGoOnlyAfterASecondThought) {
    hotel->StartMenu();
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    int dropped = 0;
    windows.ShowWindow<OfferWindow>("test", Toast(), std::string("test"), std::function<void()>([&] { ++dropped; }));
    Frames(1);
    Tap("cancelBtn");
    // Closes the question without a "yes", so the offer window has to be there still.
    Tap("HideButton");
    EXPECT_TRUE(windows.CurrentWindow<OfferWindow>());
    Tap("cancelBtn");
    Tap("yesBtn");
    EXPECT_FALSE(windows.CurrentWindow());
    EXPECT_EQ(dropped, 1);
}

}
