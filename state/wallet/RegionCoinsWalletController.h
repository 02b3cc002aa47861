#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/IExternalWalletController.h"
#include <vector>

namespace velmora {

class WalletController;

/// How a feature changes what is added to the coins of its regions: it may set a limit.
class ICoinsWalletControllerBehavior {
public:
    virtual ~ICoinsWalletControllerBehavior() = default;
    virtual bool IsTargetRegion(int regionIndex) const = 0;
    virtual int CalcCoinAddResult(int currentCount, int addCount) const = 0;   // the new balance
};

/// Keeps the coins of regions and hotels. "Coin-2" means those of the branch that the call names;
/// "Branch[Bonus]_Coin-2" names its own.
class RegionCoinsWalletController : public IExternalWalletController {
public:
    RegionCoinsWalletController();

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    /// Where one item of coins lies.
    struct Purse {
        HotelActualCoinStrategy* coins = nullptr;
        HotelCoin coin;
        bool operator==(const Purse&) const = default;

        std::optional<int> Balance() const;
        bool IsOpen() const;
    };
    struct Coins {
        std::string itemId;
        Purse purse;
        int amount = 0;
    };

    std::optional<Purse> FindPurse(std::string_view itemId, const WalletTarget& target) const;
    std::vector<Coins> FindCoins(const CashData& record, const WalletTarget& target) const;
    int GetAddCoinCount(const Coins& coins) const;
    void Change(const Purse& purse, int difference, const WalletFlowMessage& message);

    All<ICoinsWalletControllerBehavior> customBehaviors = Inject();
    HotelActualCoinProvider& actualCoins = Inject();
    WalletController& wallet = Inject();
};

}
