/*
 * Makes the tour tickets part of the wallet and of the shop. An item id is taken apart to find its
 * hotel; a payroll with such an item sets that hotel's ticket in HotelTourFacade, and counts are
 * read back from there, so the wallet keeps no second record. The offers are listed from the
 * hotels' own rows, and the installer at the end ties these parts together.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "hotels/tour/HotelTourFacade.h"
#include "shop/OfferKind.h"
#include "state/configs/IConfigProvider.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// The hotel whose ticket an item is; empty for any other item.
std::string HotelOf(std::string_view itemId) {
    // Ids that can't be parsed and items of another kind both give an empty name, which the
    // callers below take as "not mine".
    const std::optional<BranchedItemInfo> item = TryExtractItemInfo(itemId);
    return item && item->deBranchedItemName == ItemIds::HotelTourTicket ? item->hotelName : "";
}

/// A ticket is an item that names its hotel, "Branch[Core]_Hotel[Regrata]_HotelTourTicket". There it counts, whenever it comes and into
/// whatever save.
class HotelTourWalletController : public IExternalWalletController {
public:
    HotelTourWalletController() {
        WalletController& wallet = Inject();
        // Being built is what connects it to the wallet, which is why the installer creates it at
        // the start.
        wallet.SubscribeExternalController(*this);
    }

    bool CanAfford(const CashData& price, const WalletTarget&) override {
        // One ticket among the items refuses the whole price; a ticket can be given but not spent.
        for (const auto& [id, amount] : price.Items())
            if (!HotelOf(id).empty()) return Log::Error("Debit operation is not supported for an item with id HotelTourTicket"), false;
        return true;
    }
    // Nothing is taken here: prices without tickets don't concern this controller, and those with
    // one are refused.
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            const std::string hotel = HotelOf(id);
            // A ticket that is already held is passed over, so a second one changes nothing and
            // listeners hear nothing.
            if (hotel.empty() || amount <= 0 || tours.HasTicketByLocationName(hotel)) continue;
            tours.SetHasTicketByLocationName(hotel, true);
            // The flag is all that is kept, so an amount of 3 is also reported as 1.
            OnInventoryItemChanged(ItemCountDiff{id, 1, 1, message});
        }
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        // Predicted as 1 whatever the amount, as Payroll would do it.
        for (const auto& [id, amount] : reward.Items())
            if (!HotelOf(id).empty()) predicted.SetItemAmount(id, 1);
    }
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override {
        const std::string hotel = HotelOf(itemId);
        // No value means that the item belongs to someone else; for a ticket the answer is 0 or 1.
        if (hotel.empty()) return {};
        return tours.HasTicketByLocationName(hotel);
    }

private:
    HotelTourFacade& tours = Inject();
};

/// Each hotel's costs what its row in the list of hotels says.
class HotelTourOffers : public OfferKind {
    std::string_view KindName() const override { return "HotelTourTicketOffer"; }
    void List(std::vector<Offer>& offers) override {
        // Goes through the hotels of each branch and leaves out those whose ticket has no offer
        // id.
        for (const auto& [branch, hotels] : configs.LocationInfoDict())
            for (const auto& [name, hotel] : hotels)
                if (const HotelTourOfferData ticket = HotelTourOfferData::Of(*hotel); !ticket.offerId.empty())
                    offers.push_back({.OfferId = ticket.offerId,
                                      .OfferType = OfferType::HotelTourTicketOffer,
                                      .Price = ticket.inApp,
                                      .DefaultReward = ticket.reward});
    }
    IConfigProvider& configs = Inject();
};

const Installer hotelTourInstaller("HotelTourInstaller", [](Container& c) {
    c.Single<HotelTourFacade>();
    c.Single<HotelTourWalletController>();
    c.Single<HotelTourOffers>().As<OfferKind>();
    AtStart<HotelTourFacade, HotelTourWalletController>(c);
});
}

}
