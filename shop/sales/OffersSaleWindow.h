#pragma once
#include "shop/OfferWindowBase.h"

namespace velmora {

class IOfferwallController;
class OffersSaleController;
class PrettyTimer;
class Text;
struct SaleTick;
struct SaleTimeIsUp;

/// Tells of a sale: what it brings, and how long. It leads to the bank.
class OffersSaleWindow : public OfferWindowBase {
public:
    void Setup(std::string sale);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnTick(const SaleTick& event);
    void OnTimeIsUp(const SaleTimeIsUp& event);
    void OnButton();
    /// Where what it tells of can be had.
    virtual void GoThere();

    std::string saleId;
    Ref<PrettyTimer> timer;
    Ref<Text> label;
    Ref<Button> btn;
    OffersSaleController& sales = Inject();
};

/// The same for the offerwall.
class OfferwallSaleWindow : public OffersSaleWindow {
    void GoThere() override;
    IOfferwallController& offerwall = Inject();
};

}
