#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/wallet/CashData.h"
#include <optional>

namespace velmora {

class IStateProvider;
class WalletController;

/// What may be drawn for a place in a reward.
struct RandomRewardGroupConfigItem {
    std::string itemName;
    int itemCount = 0;
    bool canBeAdded = false;   // false: there is only one of it, and who has it never draws it
    void Describe(Fields& f) { f(FIELDS(itemName, itemCount, canBeAdded)); }
};
struct RandomRewardGroupConfig {
    std::vector<RandomRewardGroupConfigItem> items;
    void Describe(Fields& f) { f(FIELDS(items)); }
};
struct RandomRewardConfigItem {
    RandomRewardGroupConfig rewardGroup;
    int itemsCount = 0;        // so many are drawn from the group
    std::string altItemName;   // for each that finds nothing
    int altItemCount = 0;
    void Describe(Fields& f) { f(FIELDS(rewardGroup, itemsCount, altItemName, altItemCount)); }
};

/// A reward of which chance decides what is in it.
struct RandomRewardConfig {
    std::string id;
    std::vector<RandomRewardConfigItem> items;
    bool IsEmpty() const { return items.empty(); }
    void Describe(Fields& f) { f(FIELDS(id, items)); }
};

/// Draws rewards, and keeps them in the save: the player gets what he was shown. Each belongs to a holder, mostly a feature,
/// which forgets it when it has been paid.
class RandomRewardProvider : public Object {
public:
    CashData CreateReward(const RandomRewardConfig& config);
    /// Drawn at the first call; the same from then on.
    CashData LoadOrAddSavedReward(const std::string& holderId, const std::string& rewardKey, const RandomRewardConfig& config);

    /// Of two parts: one is fixed, the other, if there is any, drawn at the first call and kept. It has the fixed part's name,
    /// or else the other's.
    CashData UniversalReward(CashData defaultReward, const std::string& holderId, const std::string& rewardKey,
                             const RandomRewardConfig& config);

    std::optional<CashData> LoadReward(const std::string& holderId, const std::string& rewardKey) const;
    void SaveReward(const std::string& holderId, const std::string& rewardKey, const CashData& reward);
    std::vector<std::string> SavedKeys(const std::string& holderId) const;
    void ResetSavedReward(const std::string& holderId, const std::string& rewardKey);
    void ResetAllSavedRewards(const std::string& holderId);
    CallbackList<std::string, std::string> OnChangeRandomReward;   // holder and key; no key: all of the holder's

private:
    const RandomRewardGroupConfigItem* Draw(const RandomRewardGroupConfig& group, const CashData& drawn);
    bool IsReserved(const std::string& itemId) const;

    IStateProvider& stateProvider = Inject();
    WalletController& wallet = Inject();
};

}
