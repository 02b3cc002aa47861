#pragma once
#include "shop/ShopButtonProvider.h"

namespace velmora {

class BankOffersController;
class Button;
class TimeController;

/// A lot of the bank. The bank's data set gives it its colours.
class ShopButtonProviderBankBase : public ShopButtonProvider {
public:
    void Init(OfferPtr newOffer, std::string source, std::string bankSource) override;

private:
    std::optional<TimeSpan> TimeLeft() const override;
    int PurchaseCount() const override;
    bool HasQuantity() const override;

    BankOffersController& bankOffers = Inject();
    OffersController& offers = Inject();
    TimeController& time = Inject();
};

/// Leads to the big half of the bank.
class ShopButtonProvider_More : public ShopButtonProviderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnBtnClick();

    Ref<Button> btn;
    bool onMoreClickedOnce = false;
};

}
