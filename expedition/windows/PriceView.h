#pragma once
#include "engine/object/Component.h"
#include "state/wallet/CashData.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Button;
class ExpeditionStock;
class Image;
class Text;
class WalletController;
class WindowManager;

/// One resource of a price: enough of it, or where it is to be found and what the rest costs.
class PriceLine : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& resource, int needed, bool canBeBought);
    CallbackList<std::string, int> OnFind, OnBuy;

protected:
    void OnCreate() override;

private:
    void Find() { OnFind(item, amount); }
    void Buy() { OnBuy(item, amount); }

    std::string item;
    int amount = 0;
    Ref<Image> icon;
    Ref<Text> count, buyPrice;
    Ref<Node> check;
    Ref<Button> findButton, buyButton;
    ExpeditionStock& stock = Inject();
    WalletController& wallet = Inject();
};

/// A price on the island, with all that helps to pay it. What is bought goes into the bag at once, so nobody loses it who doesn't build.
///
///     Listen<&UpgradeWindow::Build>(price->OnPay);      // the bag has all of it now
///     price->Show(island->PriceOf(thing));
class PriceView : public Component {
public:
    void Describe(Fields& f) override;
    /// What can't be bought must be found.
    void Show(CashData newPrice, bool canBeBought = true);
    /// Without it the price is only shown.
    void SetPayable(bool payable);
    void SetWords(const std::string& term);   // on the button
    CallbackList<> OnPay;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
    void Pay();
    void Find(const std::string& item, int);
    void Buy(const std::string& item, int amount);
    bool BuyOrShowBank(const CashData& wanted);

    bool paysAtLast = false;   // the last thing that was lacking pays at once
    bool isPayable = true, isForSale = true;
    CashData price;
    Ref<PriceLine> line;
    PooledObjectsCollection<PriceLine> lines;
    Ref<Button> payButton;
    Ref<Text> payText, crystals;   // what is lacking costs
    ExpeditionStock& stock = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

}
