#pragma once
#include "state/wallet/ItemIds.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class ActualCoinIconProvider;
class HotelActualCoinProvider;
class IBankUIProvider;
class ProgressControllerFacade;
class WalletController;
struct Currency_CountChange;
struct HotelCoin;
struct ItemCountDiff;

/// The coins of the region where the player is, or of another one.
class BalanceCoinsWidget : public BalanceWidget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override { return Counts(itemId, {}); }
    bool Counts(std::string_view itemId, const WalletTarget& target) const override;
    /// Shows these from now on; without a region those of the newest.
    void UpdateOverrideRegion(std::string branch, int region);
    void OverrideRegionFunc(int region);

protected:
    int ActualBalance() const override;
    void OnEnable() override;

private:
    void ResetTargetBranch() { targetProgressId.clear(); }
    std::optional<HotelCoin> Coin() const;
    void Refresh();
    void UpdateIcon();

    HotelActualCoinProvider& actualCoins = Inject();
    ActualCoinIconProvider& coinIcons = Inject();
    ProgressControllerFacade& progress = Inject();
    std::string targetProgressId;   // empty: the branch that is being played
    int overrideRegionNum = int(ItemIds::CoinsRegionsConstants::Current);
};

/// Anything that the wallet counts, by its id: {"template": "widgets/BalancePlate", "data": {"icon": "..."}, "components":
/// {"BalanceItemWidget": {"itemId": "HQ_Coin"}}}
class BalanceItemWidget : public BalanceWidget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view id) const override { return id == itemId; }

protected:
    int ActualBalance() const override;
    void OnEnable() override;

private:
    void OnItemChanged(const ItemCountDiff& change);
    std::string itemId;
    WalletController& wallet = Inject();
};

/// One of the wallet's currencies.
class BalanceCurrencyWidget : public BalanceWidget {
public:
    bool Takes(std::string_view itemId) const override;

protected:
    virtual CurrencyName Currency() const = 0;
    int ActualBalance() const override;
    void OnEnable() override;

private:
    void OnCurrencyChange(const Currency_CountChange& event);

    WalletController& wallet = Inject();
};

/// With a way into the bank.
class BalanceCrystalWidget : public BalanceCurrencyWidget {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    CurrencyName Currency() const override { return CurrencyName::Crystal; }
    void UpdatePlus();
    void ShowShopWindow();

    bool ignoreClick = false;   // as in the bank itself
    Ref<Button> plus;
    Ref<Node> news;
    All<IBankUIProvider> banks = Inject();   // one, or none in a test
};

class BalanceSecondChanceCouponWidget : public BalanceCurrencyWidget {
    CurrencyName Currency() const override { return CurrencyName::SecondChanceCoupon; }
};

}
