#pragma once
#include "shop/purchases/IPurchaseAdapter.h"
#include "ui/windows/WindowController.h"
#include <memory>
#include <optional>

namespace velmora {

class Text;

/// Asks in which bank the player would like to buy.
class WebViewSelectMarketPopup : public WindowController {
public:
    /// `discount` is that of the web bank, in percent.
    void Setup(std::string price, std::string webViewPrice, int discount, std::shared_ptr<std::optional<PurchaseBankType>> answer);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ChooseStore() { Choose(PurchaseBankType::Default); }
    void ChooseWebBank() { Choose(PurchaseBankType::WebView); }
    void Choose(PurchaseBankType bank);

    Ref<Button> appPurchaseButton, webViewPurchaseButton;
    Ref<Text> appPrice, webViewPrice, fullPrice, saleText;
    Ref<Node> saleStateHolder;
    std::shared_ptr<std::optional<PurchaseBankType>> chosen;
};

}
