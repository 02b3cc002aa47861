/*
 * Tests buying one offer through either of two banks, and the setting that decides whether the
 * player is asked. The first test drives a real purchase button inside a TestShop and reads the
 * dollars spent and the crystals received. The second builds a fresh selector controller for each
 * settings text and looks at nothing but IsActive().
 */
#include "core/debug/TesterSetting.h"
#include "engine/ui/Templates.h"
#include "shop/TestShop.h"
#include "shop/purchases/PurchaseButton.h"
#include "shop/webbank/WebViewBankSelectorController.h"
#include "shop/webbank/WebViewSelectMarketPopup.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

// 17 is what GetDiscountForProduct gives for these two prices: 1 - 4.99 / 5.99 is about 0.167.
static const WindowSample<WebViewSelectMarketPopup> question("", std::string("5.99 USD"), std::string("4.99 USD"), 17,
                                                             std::shared_ptr<std::optional<PurchaseBankType>>());

TEST(WebBank, SellsTheSameForLessToWhomeverMayChoose) {
    WebViewBankSelectorDataSet there;
    there.offers = {{.OriginalOfferId = "large", .Price = Priced("web_80", 80)}};
    GivenData<WebViewBankSelectorDataSet> given(there);
    TestShop shop;
    int bought = 0;
    bool isForSale = true;
    auto& price = Templates::MakeView<PurchaseButton>(shop.Get<Scenes>().Kept());
    price.SetOffer({.offer = shop.Get<OffersController>().GetOfferById("large"),
                    .onPurchased = [&](const Offer&) { ++bought; },
                    .canPurchase = [&](const Offer&) { return isForSale; }});
    // Returns the dollars this one round has cost, as the total is set back to 0 after it is read.
    auto press = [&](std::vector<const char*> buttons) {
        // The second click comes before the shop has run, and must neither buy twice nor ask
        // twice: the sums below stay those of a single purchase.
        for (int press = 0; press < 2; ++press) price.Click();
        shop.Run(1);
        for (const char* button : buttons) shop.Tap(button);
        const int dollars = int(shop.Purchases().totalCostPurchases);
        shop.Purchases().totalCostPurchases = 0;
        return dollars;
    };
    EXPECT_EQ(press({"buyButton"}), 99) << "there is no choice";
    setenv("VELMORA_DEVELOPER", "1", 1);
    TesterSetting<bool>("WebBank", false).Set(true);
    EXPECT_EQ(press({"webViewPurchaseButton", "buyButton"}), 80);
    EXPECT_EQ(press({"appPurchaseButton", "buyButton"}), 99);
    // Closing the question without an answer costs nothing.
    EXPECT_EQ(press({"HideButton"}), 0);
    price.Click();
    shop.Run(1);
    // The offer ends between the click and the answer, so canPurchase has to be asked again once
    // the player has chosen.
    isForSale = false;
    shop.Tap("appPurchaseButton");
    EXPECT_FALSE(shop.Get<PurchasesController>().PurchaseInProgress()) << "it has ended while he chose";
    unsetenv("VELMORA_DEVELOPER");
    EXPECT_EQ(bought, 3);
    // The web purchase brings the same 2000 as the two from the store, since the offer in the data
    // names no Reward of its own.
    EXPECT_EQ(shop.Crystals(), 50 + 3 * 2000);
    // The purchase at index 1 is the one made in the web bank, and it is recorded under that
    // bank's product id.
    EXPECT_EQ(shop.Purchases().purchasesInfos[1].inAppId, "web_80");
}

TEST(WebBank, IsThereForSomeCurrencies) {
    TestShop shop;
    struct Said : RemoteSettingsProvider {
        std::string text;
        Task<std::string> GetStringAsync(std::string) override { co_return text; }
    } settings;
    Container later;
    later.Single(settings).As<IRemoteSettingsProvider>();
    const std::pair<std::string, bool> cases[] = {
        {"", false},
        {R"({"AllowStoreSelection": true, "CurrenciesForStoreSelection": []})", true},
        {R"({"AllowStoreSelection": true, "CurrenciesForStoreSelection": ["eur"]})", false},
        {R"({"AllowStoreSelection": true, "CurrenciesForStoreSelection": ["eur", "usd"]})", true},
        {R"({"AllowStoreSelection": true, "CurrenciesForStoreSelection": ["eur"], "IgnoreCurrencyRestrictions": true})", true},
    };
    for (const auto& [text, isThere] : cases) {
        // Init() reads the text anew for each controller, so it has to be in place before the
        // controller starts.
        settings.text = text;
        WebViewBankSelectorController nextStart;
        nextStart.Init();
        // Init() does not wait for the setting; this gives its task time to finish.
        shop.Run(0.05);
        EXPECT_EQ(nextStart.IsActive(), isThere) << text;
    }
}

}
