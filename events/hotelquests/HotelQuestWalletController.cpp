/*
 * Connects quest points to the wallet: payments go on to HotelQuestController, and its score
 * answers for the count. TryGetHotel decides for each item whether it belongs here.
 */
#include "engine/Log.h"
#include "events/hotelquests/HotelQuestWalletController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

HotelQuestWalletController::HotelQuestWalletController() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

/// "Regrata_HotelQuestPoints" are those of that hotel.
static std::optional<std::string> TryGetHotel(std::string_view itemId) {
    // An empty name means points without a hotel, while nullopt means no points at all, so callers
    // test the optional and not the string.
    if (itemId == ItemIds::HotelQuestPoints) return "";
    if (!itemId.ends_with(ItemIds::HotelQuestPoints) || !itemId.substr(0, itemId.size() - ItemIds::HotelQuestPoints.size()).ends_with('_')) return {};
    return std::string(itemId.substr(0, itemId.size() - ItemIds::HotelQuestPoints.size() - 1));
}

void HotelQuestWalletController::Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget& target) {
    if (!quests.IsInitialized()) return;
    for (const auto& [id, amount] : reward.Items())
        if (std::optional<std::string> hotel = TryGetHotel(id)) {
            // A hotel named in the id wins over the target's branch. With neither, or with the
            // core branch, the points go to the current hotel.
            if (hotel->empty() && target.branch != HotelsId::CoreHotelId) hotel = target.branch;
            quests.AddHotelQuestPoint(hotel->empty() ? quests.CurrentHotel() : *hotel, amount);
        }
}

bool HotelQuestWalletController::CanAfford(const CashData& price, const WalletTarget&) {
    // One item of points refuses the whole price, and Debit with it.
    for (const auto& [id, amount] : price.Items())
        if (TryGetHotel(id)) return Log::Error("Debit operation is not supported for an item with id {0}", ItemIds::HotelQuestPoints), false;
    return true;
}

void HotelQuestWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    // The prediction uses the plain id, so the hotel's prefix is dropped.
    for (const auto& [id, amount] : reward.Items())
        if (TryGetHotel(id)) predicted.Add(ItemIds::HotelQuestPoints, amount);
}

std::optional<int> HotelQuestWalletController::GetItemCount(std::string_view itemId, const WalletTarget&) {
    return TryGetHotel(itemId) ? std::optional(quests.Score()) : std::nullopt;
}

}
