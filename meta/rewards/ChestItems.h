#pragma once
#include "meta/rewards/RandomRewardProvider.h"
#include "state/wallet/IExternalWalletController.h"
#include "ui/items/CashDataUICountDecorator.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

class Texts;
class UICashDataProvider;

/// An item of a reward that stands for other items.
struct ChestItemConfig {
    std::string visualKey;   // its picture
    std::string nameTerm, titleTerm, descriptionTerm, postfixTerm;
    CashData innerConstantReward;
    RandomRewardConfig innerRandomRewardConfig;   // goes before the constant one
    void Describe(Fields& f);
};

/// The chests of one feature, by item id. A feature whose rewards hold some binds it.
class IChestItems {
public:
    virtual ~IChestItems() = default;
    virtual const OrderedMap<std::string, ChestItemConfig>& ChestItemDatas() const = 0;
};

/// Knows what is in the chests of all features.
class ChestItemsController : public Object {
public:
    const ChestItemConfig* TryGetChestItemConfig(std::string_view itemId) const;
    CashData GetChests(const CashData& record) const;   // and nothing else of it
    /// None for another item, and for a chest whose content has not been drawn yet.
    std::optional<CashData> TryGetInnerReward(std::string_view itemId) const;

    /// Draws what chance puts into the chests of this reward, once: the player gets what he is shown.
    void RegisterRandomInnerItemRewards(const CashData& reward);
    void UnRegisterRandomInnerItemsRewards(const CashData& reward);
    /// The reward with all chests unpacked, those in other chests too. Each is unpacked once, whatever its amount.
    CashData GetPayrollCashData(const CashData& reward) const;

private:
    std::vector<std::string> FindAllChests(const CashData& reward, bool draw);
    void Unpack(const CashData& reward, std::vector<std::string_view>& around, CashData& out) const;

    RandomRewardProvider& randomRewards = Inject();
    All<IChestItems> features = Inject();
};

/// A chest that reaches the wallet is unpacked there. It is no price.
class ChestItemWalletController : public IExternalWalletController {
public:
    ChestItemWalletController();
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    ChestItemsController& chests = Inject();
    WalletController& wallet = Inject();
};

/// A chest shows as one, however many there are, and tells what is in it.
class ChestItemVisuals : public IItemVisualDataProvider, public ICashDataCountDecorator {
public:
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view branchId) override;
    std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const override;
    OrderedMap<std::string, int> GetItems(const CashData& reward) const override;

private:
    std::shared_ptr<const ItemsVisualData> GetInnerItemsVisualData(const std::string& itemId);

    ChestItemsController& chests = Inject();
    Texts& texts = Inject();
    Lazy<UICashDataProvider> visuals = Inject();
    std::vector<std::string> open;   // whose contents are being looked up
};

}
