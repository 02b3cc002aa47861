#pragma once
#include "core/StateController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletCommon.h"
#include <vector>

namespace velmora {

/// The player's one wallet. Every price is paid and every reward credited here:
/// `if (wallet.Exchange(price, reward, {"shop", offer.id})) ...`
///
/// It keeps nothing itself: each family of items has an IExternalWalletController.
class WalletController : public StateControllerBase {
public:
    /// Before the state has loaded, a reward waits for that and counts as given.
    bool Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target = {});
    /// All of the price or nothing. Whether the player has so much is the question of CanAfford.
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target = {});
    bool CanAfford(const CashData& price, const WalletTarget& target = {});
    /// Pays the price, if the player can, and gives the reward.
    bool Exchange(const CashData& price, const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target = {});

    int GetItemCount(std::string_view itemId, const WalletTarget& target = {});
    /// Whether the game counts such items at all.
    bool IsKept(std::string_view itemId, const WalletTarget& target = {});
    /// Adds what a reward would really give.
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target = {});
    WalletCommon Commons;

    CallbackList<int, int, WalletFlowMessage> OnCoinsChanged;   // region, difference
    CallbackList<CurrencyName, int, WalletFlowMessage> OnCurrencyChanged;
    CallbackList<BoosterName, int, WalletFlowMessage> OnBoosterChanged;
    CallbackList<BoosterName, int, WalletFlowMessage> OnTokensChanged;
    CallbackList<BuffName, ItemCountDiff> OnBuffCountChanged;
    CallbackList<ItemCountDiff> OnInventoryItemChanged;
    CallbackList<CashData, WalletFlowMessage> OnPayrollSuccess;
    CallbackList<CashData, CashData, WalletFlowMessage> OnBeforeExchangeStart;   // price, reward
    CallbackList<CashData, CashData, WalletFlowMessage> OnSuccessfulExchange;
    CallbackList<> OnPostLoadCompleted;

    void SubscribeExternalController(IExternalWalletController& controller);
    void UnsubscribeExternalController(IExternalWalletController& controller);

    void PostLoad() override;

private:
    struct WaitingReward {
        CashData reward;
        WalletFlowMessage message;
        std::string branch;
        bool currentHotel = false;
    };

    using Controllers = std::vector<Ref<IExternalWalletController>>;
    Controllers Present();
    /// A price in what nobody keeps costs nothing, and as a reward it is lost.
    void ReportUnkept(const CashData& record, const WalletFlowMessage& message, const WalletTarget& target);
    bool Refuse(std::string_view operation) const;

    Controllers externalControllers;   // by priority
    std::vector<WaitingReward> payrollRewardsQueue;
    bool isLoaded = false;
};

}
