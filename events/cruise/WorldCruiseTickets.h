#pragma once
#include "engine/object/Inject.h"
#include "shop/OfferKind.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class OffersController;
class PurchasesController;
class Wardrobe;
class WorldCruiseFacade;

/// Each sea has a ticket. It is sold while the ship sails there, for less from its second day on, and with some goods besides when it is
/// over: then all that its golden row still owes comes at once.
class WorldCruiseTicketOffers : public OfferKind {
public:
    std::string_view KindName() const override { return "WorldCruiseTicketOffer"; }
    void List(std::vector<Offer>& offers) override;
    void ModifyReward(const Offer& offer, CashData& reward) override;

    /// How that sea's ticket is sold now. One that was pressed stays the same until it is paid. None: the sea lies ahead.
    OfferPtr OfferOf(int block);

private:
    void AddPastClothes(const Offer& offer, CashData& reward) const;

    WorldCruiseFacade& cruise = Inject();
    Wardrobe& wardrobe = Inject();
    Lazy<OffersController> offers = Inject();
    Lazy<PurchasesController> purchases = Inject();
};

/// A ticket is an item that finds its sea whenever it comes.
class WorldCruiseWalletController : public IExternalWalletController {
public:
    WorldCruiseWalletController();
    void Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override;

private:
    WorldCruiseFacade& cruise = Inject();
};

}
