/*
 * Declares the wallet's extension for quest points, which are paid in and counted but never
 * debited.
 */
#pragma once
#include "events/hotelquests/HotelQuestController.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

/// Rewards carry the points of hotel quests like any other item. They can't be spent.
class HotelQuestWalletController : public IExternalWalletController {
public:
    HotelQuestWalletController();
    // Takes nothing away itself: it answers false for a price with points in it and true for one
    // without.
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    // Returns nullopt for other items, which is not the same as a count of 0.
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    HotelQuestController& quests = Inject();
};

}
