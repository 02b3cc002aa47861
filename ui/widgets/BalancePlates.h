#pragma once
#include "state/wallet/ItemIds.h"
#include "ui/widgets/BalanceWidget.h"

namespace velmora {

class HotelActualCoinProvider;
class IProgressControllerFacade;
class WalletController;
struct Currency_CountChange;

/// The coins of the region where the player is, or of another one.
class BalanceCoinsWidget : public BalanceWidget {
public:
    void Describe(Fields& f) override;
    bool Takes(std::string_view itemId) const override { return ItemIds::GetItemType(itemId) == ItemType::Coins; }
    /// Shows these from now on.
    void UpdateOverrideRegion(std::string branch, int region);

protected:
    int ActualBalance() const override;
    void OnEnable() override;

private:
    HotelActualCoinProvider& actualCoins = Inject();
    IProgressControllerFacade& progress = Inject();
    std::string targetProgressId;   // empty: the branch that is being played
    int overrideRegionNum = int(ItemIds::CoinsRegionsConstants::Current);
};

class BalanceCrystalWidget : public BalanceWidget {
public:
    bool Takes(std::string_view itemId) const override { return itemId == ItemIds::Crystals; }

protected:
    int ActualBalance() const override;
    void OnEnable() override;

private:
    void OnCurrencyChange(const Currency_CountChange& event);

    WalletController& wallet = Inject();
};

}
