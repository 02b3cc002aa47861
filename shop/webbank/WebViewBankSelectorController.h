#pragma once
#include "core/StateController.h"
#include "core/debug/TesterSetting.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "shop/Offer.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

class IRemoteSettingsProvider;
class LocalStore;
template <class T> class ApplicationConfig;

/// What an offer of the store costs in the web bank, and what it brings there when that is something else.
struct WebViewOfferSettings {
    std::string OriginalOfferId;
    bool ShowStoreSelection = true;   // false: it is sold in the store alone
    CashData Price, Reward;
    void Describe(Fields& f) { f(FIELDS(OriginalOfferId, ShowStoreSelection, Price, Reward)); }
};

struct WebViewBankSelectorDataSet : ConfigDataSet {
    std::vector<WebViewOfferSettings> offers;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offers));
    }
    void Check() const;   // refuses an offer without a price
};

/// Whether the player may choose between two banks: the remote setting "PurchasesRemoteSettings" says so, for some currencies.
class WebViewBankSelectorController : public StateControllerBase {
public:
    void Init() override { GetRemoteSettings(); }
    bool IsActive() const;
    /// The offer as the web bank sells it; null when there is no choice.
    OfferPtr TryGetWebViewOffer(const Offer& offer) const;
    /// How much less it costs there, in percent.
    int GetDiscountForProduct(const Offer& offer, const Offer& webViewOffer) const;

private:
    Task<> GetRemoteSettings();

    bool isStoreSelectionActive = false;
    const TesterSetting<bool> isForced{"WebBank", false};
    ApplicationConfig<WebViewBankSelectorDataSet>& config = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    LocalStore& store = Inject();
};

}
