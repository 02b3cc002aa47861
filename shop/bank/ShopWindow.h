#pragma once
#include "shop/Offer.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BalanceCrystalWidget;
class BankOffersController;
class OffersController;
class PurchasesController;
class ShopView;

/// The bank: some lots at first, and all of them behind the lot "more".
class ShopWindow : public WindowController {
public:
    void Setup(std::string source = "lobby_to_bank", bool bigWithoutAnimation = false);
    void Describe(Fields& f) override;
    /// He lacks crystals and is here already.
    void AskForCrystals();

protected:
    void OnEnable() override;

private:
    Task<> WaitForStore();
    void ShowView(bool big, bool withoutAnimation);
    void OnShowBigBank() { ShowView(true, false); }
    void CloseAtOnce() { Hide(true); }

    Ref<ShopView> LittleShopView, BigShopView;
    Ref<BalanceCrystalWidget> balanceWidget;
    bool bigWithoutAnimation = false;

    OffersController& offers = Inject();
    BankOffersController& bankOffers = Inject();
    PurchasesController& purchases = Inject();
    AnalyticsController& analytics = Inject();
    WindowManager& windows = Inject();
};

}
