/*
 * Decides whether the player gets a choice between the store and the web bank, and works out what
 * an offer costs and brings in the latter. Init() starts reading the remote setting, and until
 * that has arrived IsActive() rests on the tester's switch alone. TryGetWebViewOffer() then builds
 * the web bank's version of an offer from the config, and GetDiscountForProduct() compares the
 * two.
 */
#include "shop/webbank/WebViewBankSelectorController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "shop/purchases/LocalStore.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const SettingsEntry<WebViewBankSelectorDataSet> settings("WebViewBankSelectorSettings");
static const Installer webViewBankSelectorInstaller("WebViewBankSelectorInstaller", [](Container& c) {
    c.Single<WebViewBankSelectorController>().As<IStateControllerInterface>();
});

namespace {

struct PelkPurchasesRemoteSettings {
    bool AllowStoreSelection = false, IgnoreCurrencyRestrictions = false;
    std::vector<std::string> CurrenciesForStoreSelection;   // none: the usual ones
    void Describe(Fields& f) { f(FIELDS(AllowStoreSelection, IgnoreCurrencyRestrictions, CurrenciesForStoreSelection)); }
};

}

// An offer with ShowStoreSelection off needs a valid price here too.
void WebViewBankSelectorDataSet::Check() const {
    for (const WebViewOfferSettings& offer : offers)
        if (offer.Price.CashId.empty() || offer.Price.DollarPrice <= 0)
            throw std::runtime_error("the web bank has no price for \"" + offer.OriginalOfferId + "\"");
}

Task<> WebViewBankSelectorController::GetRemoteSettings() {
    PelkPurchasesRemoteSettings remote;
    TryParse(co_await remoteSettings.GetStringAsync("PurchasesRemoteSettings"), remote);
    if (remote.CurrenciesForStoreSelection.empty()) remote.CurrenciesForStoreSelection = {"USD", "RUB"};
    // AllowStoreSelection is needed in every case; IgnoreCurrencyRestrictions just spares the look
    // at the list. With a store in USD, the list "eur" gives no choice, and "eur", "usd" does.
    isStoreSelectionActive =
        remote.AllowStoreSelection &&
        (remote.IgnoreCurrencyRestrictions || std::ranges::any_of(remote.CurrenciesForStoreSelection, [this](const std::string& each) {
             return ToLower(each) == ToLower(store.Currency());
         }));
}

bool WebViewBankSelectorController::IsActive() const { return isStoreSelectionActive || isForced.Get(); }

/// It keeps its id: whoever sells it hears of it as of any other purchase.
OfferPtr WebViewBankSelectorController::TryGetWebViewOffer(const Offer& offer) const {
    const auto& offers = config.DataSet().offers;
    const auto* found = FindBy(offers, offer.OfferId, &WebViewOfferSettings::OriginalOfferId);
    if (!IsActive() || !found || !found->ShowStoreSelection) return nullptr;
    // A copy, so that the store's own offer keeps its price and reward.
    auto there = std::make_shared<Offer>(offer);
    there->Price = found->Price;
    // An empty Reward in the config means that the web bank gives what the store gives.
    if (!found->Reward.IsEmpty()) there->DefaultReward = found->Reward;
    there->Discount = 0;
    return there;
}

// Whole percent, from the prices of both products: 100 here and 80 there give 20. A dearer web
// bank gives 0 instead of a negative number, and so does a product that the store does not know.
int WebViewBankSelectorController::GetDiscountForProduct(const Offer& offer, const Offer& webViewOffer) const {
    const StoreProduct* here = store.Products().Find(offer.Price.CashId);
    const StoreProduct* there = store.Products().Find(webViewOffer.Price.CashId);
    return here && there ? std::max(0, int(std::nearbyint((1 - there->Price() / here->Price()) * 100))) : 0;
}

}
