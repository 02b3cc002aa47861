#pragma once
#include "engine/object/Component.h"

namespace velmora {

class BankUIProvider;
class OffersAvgBillCalculator;
class OffersSaleController;
class Text;
class WindowManager;

/// Says below the lobby's crystals why the bank is worth a look now: for the season's golden ticket, or else for a sale, of which who pays
/// anyway is not told.
class BalanceWidgetBankTags : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();
    void SetTag();

    Ref<Node> seasonTag, saleTag;
    Ref<Text> saleText;
    OffersSaleController& sales = Inject();
    OffersAvgBillCalculator& avgBill = Inject();
    BankUIProvider& bank = Inject();
    WindowManager& windows = Inject();
};

}
