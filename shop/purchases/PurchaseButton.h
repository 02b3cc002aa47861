#pragma once
#include "engine/ui/Button.h"
#include "shop/Offer.h"
#include "shop/purchases/IPurchaseAdapter.h"
#include <functional>
#include <optional>

namespace velmora {

class PurchasesController;
class Text;
class WalletController;
class WebViewBankSelectorController;
class WindowManager;

/// What a price button sells, and what the window around it wants to know.
struct PurchaseButtonOffer {
    OfferPtr offer;
    std::string source, subSource;                   // for the statistics
    std::function<void(const Offer&)> onPurchased;   // the goods are the player's; not after the button has gone
    std::function<void()> onRefused;                 // he can't pay it, or may not. Without this the bank opens
    std::function<bool(const Offer&)> canPurchase;   // more that must hold
    bool shouldShowFullPrice = false;                // that without the discount, too
};

/// The price button of every offer, lot and pack. While anything is being bought, all of them wait; that of an offer which is
/// to be paid later waits until then.
class PurchaseButton : public Button {
public:
    static constexpr PartLook look = PartLook::Widget;
    PurchaseButton() { costs = true; }
    void Describe(Fields& f) override;
    void SetOffer(PurchaseButtonOffer offer);
    /// The window shows itself what was bought.
    void SetShowAwardDisplayState(bool dontShow) { dontShowAwardDisplay = dontShow; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void UpdateStateButton();
    void BlockButton(bool isBlocked);
    void Block() { BlockButton(true); }
    void Unblock() { BlockButton(false); }
    void ButtonClicked();
    Task<> Buy();
    Task<std::optional<PurchaseBankType>> ChooseBank(OfferPtr offer, OfferPtr webViewOffer);

    Ref<Text> priceLabel, fullPriceLabel;
    Ref<Node> trobber;   // something is being bought
    PurchaseButtonOffer selling;
    Task<bool> buying;   // kept, so that it goes on when the button vanishes meanwhile
    bool dontShowAwardDisplay = false;
    bool mayBePressed = true;   // says the template

    PurchasesController& purchases = Inject();
    WalletController& wallet = Inject();
    WebViewBankSelectorController& webBank = Inject();
    WindowManager& windows = Inject();
};

}
