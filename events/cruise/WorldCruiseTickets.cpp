/*
 * Turns the cruise's configuration into shop offers and its tickets into wallet items. List makes
 * three offers for each sea: full price, discount and past. OfferOf picks the one that fits the
 * sea's time, and ModifyReward binds the bought ticket to its cruise. The wallet controller then
 * passes paid tickets on to the facade and answers for how many the player has.
 */
#include "events/cruise/WorldCruiseTickets.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "people/wardrobe/Wardrobe.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

// Whole percent, rounded down: 899 against 599 gives 300 * 100 / 899 = 33. Multiplying first keeps
// the integer division from giving 0, and a full price of 0 means no discount.
static int DiscountOf(const WorldCruiseEventBlockData& block) {
    const int full = block.ticketInApp.DollarPrice;
    return full > 0 ? (full - block.discountTicketInApp.DollarPrice) * 100 / full : 0;
}

void WorldCruiseTicketOffers::List(std::vector<Offer>& listed) {
    const WorldCruiseModelConfig& data = cruise.Data();
    // The returned reference is good only until the next add, since the vector may grow; finish
    // each offer before adding another.
    auto add = [&](const std::string& id, const CashData& price, const std::string& reward) -> Offer& {
        Offer& offer = listed.emplace_back();
        offer.OfferId = id;
        offer.OfferType = OfferType::WorldCruiseTicketOffer;
        offer.Price = price;
        offer.DefaultReward = data.GetReward(reward);
        return offer;
    };
    // Goes through all configured cruises, not just the running one, so that an offer id is also
    // known outside its own cruise.
    for (const WorldCruiseEventInfo& event : data.eventDatas)
        for (const WorldCruiseEventBlockData& block : event.blocks) {
            add(block.ticketOfferId, block.ticketInApp, block.ticketRewardId);
            add(block.discountTicketOfferId, block.discountTicketInApp, block.discountTicketRewardId).Discount = DiscountOf(block);
            Offer& past = add(block.pastTicketOfferId, block.pastTicketInApp, block.pastTicketRewardId);
            if (const RandomRewardConfig* random = data.FindRandomReward(block.pastTicketRandomRewardId))
                past.RandomRewardConfig = std::make_shared<RandomRewardConfig>(*random);
        }
}

/// Who buys the ticket of a past sea gets its clothes, however far he had come there.
void WorldCruiseTicketOffers::AddPastClothes(const Offer& offer, CashData& reward) const {
    // Amounts are set to 1, not added, so a piece that several presents share comes once. An offer
    // whose id is no sea's past offer leaves the reward as it is.
    for (const WorldCruiseEventInfo& event : cruise.Data().eventDatas)
        for (const WorldCruiseEventBlockData& block : event.blocks)
            for (const WorldCruiseBlockRewardData& present : block.rewards)
                if (block.pastTicketOfferId == offer.OfferId && present.blockRewardType == WorldCruiseBlockRewardType::Paid)
                    for (const std::string& piece : wardrobe.GetWardrobeParts(cruise.Data().GetReward(present.rewardId)))
                        reward.SetItemAmount(piece, 1);
}

/// From the press on it names its cruise.
void WorldCruiseTicketOffers::ModifyReward(const Offer& offer, CashData& reward) {
    if (offer.OfferType != OfferType::WorldCruiseTicketOffer) return;
    // Items are taken out and put back one by one under their final names, while the rest of the
    // reward stays. A ticket thus becomes something like
    // "Cruise[cruise-Cruise-04.02.27]_WorldCruiseTicket-1", and one that is paid late still counts
    // for the cruise in which it was bought.
    CashData named = reward;
    named.ClearItems();
    for (const auto& [item, amount] : reward.Items())
        named.Add(cruise.IsWorldCruiseTicket(item) ? cruise.StampedTicket(item) : item, amount);
    AddPastClothes(offer, named);
    reward = std::move(named);
}

OfferPtr WorldCruiseTicketOffers::OfferOf(int number) {
    const WorldCruiseEventBlockData* block = cruise.FindBlockData(cruise.EventId(), number);
    // A sea that the ship hasn't reached sells nothing yet.
    if (!block || number > cruise.ActiveBlockNumber()) return nullptr;
    // A purchase under way keeps its offer on show, even when the sea's time would by now call for
    // another price.
    for (const std::string& id : {block->ticketOfferId, block->discountTicketOfferId, block->pastTicketOfferId})
        if (purchases->IsPurchaseOpen(id)) return offers->GetOfferById(id);
    if (number < cruise.ActiveBlockNumber()) return offers->GetOfferById(block->pastTicketOfferId);
    // The start time is negative once a sea has begun, so its negation is the time since then.
    // With a delay of 3600 seconds, a sea that began 4000 seconds ago has the discount; at exactly
    // 3600 it still has the full price.
    const bool isLater = -cruise.GetStartBlockTime(number) > TimeSpan::FromSeconds(double(block->discountTicketOfferDelay));
    return offers->GetOfferById(isLater ? block->discountTicketOfferId : block->ticketOfferId);
}

// The items

WorldCruiseWalletController::WorldCruiseWalletController() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

// A ticket is either there or not, so an amount above 1 brings nothing more, and taking items away
// (0 or less) is ignored.
void WorldCruiseWalletController::Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) {
    for (const auto& [item, amount] : reward.Items())
        if (amount > 0 && cruise.IsWorldCruiseTicket(item)) cruise.ReceiveTicket(item);
}

// Sets 1 rather than adding, to match what Payroll will really bring.
void WorldCruiseWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [item, amount] : reward.Items())
        if (amount > 0 && cruise.IsWorldCruiseTicket(item)) predicted.SetItemAmount(item, 1);
}

// No value means that the item isn't a cruise ticket, which differs from 0, a ticket that the
// player lacks.
std::optional<int> WorldCruiseWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    return cruise.IsWorldCruiseTicket(itemId) ? std::optional(int(cruise.HasTicket(itemId))) : std::nullopt;
}

}
