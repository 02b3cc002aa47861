#pragma once
#include "engine/time/DateTime.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What a tap on a chip does: one drop by chance, an item for the wallet, or the drops of a list one after another.
ENUM(ChipUseActionType, NoAction, DropChip, GiveItem, DropChipSerially);

/// One thing on the merge board. Two that are equal become `mergeResult`.
struct ChipConfig {
    std::string eventId, chipId, nameTerm, infoTerm, viewKey, mergeResult;
    int useLimit = 0;        // in its life; 0: without end
    int maxUseCharges = 0;   // then it rests
    int reloadTime = 0;      // seconds
    int useCost = 0;         // ingredients
    ChipUseActionType useActionType{};
    std::string useActionParameter;   // a drop, or an item
    int delayTimeInSeconds = 0;       // after its birth
    bool isDestructible = false;
    std::string sourceGroup;
    float bubbleChance = 0;   // that a merge gives a second one, in a bubble
    int bubbleDuration = 0;   // seconds
    bool bubbleAdUnlockable = false, bubbleCrystalUnlockable = false;
    int bubbleUnlockCrystalPrice = 0;
    int bubbleRemainingCoins = 0;   // what is left of the bubble when it bursts
    void Describe(Fields& f);

    TimeSpan ReloadTime() const { return TimeSpan::FromSeconds(reloadTime); }
    TimeSpan DelayTime() const { return TimeSpan::FromSeconds(delayTimeInSeconds); }
    std::string GivenItem() const { return useActionParameter.substr(0, useActionParameter.find(',')); }
    bool IsGenerator() const {
        return useActionType == ChipUseActionType::DropChip || useActionType == ChipUseActionType::DropChipSerially;
    }
};

struct ChipDropConfig {
    std::string chip;
    int weight = 1;
    int amount = 1;
    void Describe(Fields& f) { f(FIELDS(chip, weight, amount)); }
    void Check();
};

/// Kept by weight, the lightest first.
struct ChipDrop {
    std::vector<ChipDropConfig> chipDropConfigs;
    void Describe(Fields& f) { f(FIELDS(chipDropConfigs)); }
    void Check();
};

struct ChipDropGroup {
    std::vector<ChipDrop> chipDrops;
    void Describe(Fields& f) { f(FIELDS(chipDrops)); }
    std::vector<ChipDropConfig> PossibleDrops() const;   // of all its tables
};

struct MergeMilestoneConfig {
    int index = 0;
    int targetScore = 0;   // of a cyclic one: within its round
    CashData reward;
    bool isCyclic = false;
    void Describe(Fields& f) { f(FIELDS(index, targetScore, reward, isCyclic)); }
};

struct MergeOrderTaskConfig {
    std::string chipId;
    int amount = 1;
    void Describe(Fields& f) { f(FIELDS(chipId, amount)); }
};

/// What a guest wants, and pays. From the first cyclic order on the list comes again and again.
struct MergeOrderConfig {
    static constexpr int mostTasks = 3;   // the plate has no room for more
    std::string id;
    bool isCyclic = false;
    int crystalReward = 0, banknotsReward = 0;
    std::vector<MergeOrderTaskConfig> taskConfigs;
    void Describe(Fields& f) { f(FIELDS(id, isCyclic, crystalReward, banknotsReward, taskConfigs)); }
    CashData Reward() const;
};

struct CellData {
    int CellGroup = 0;   // which cloud covers it
    std::string ChipId;
    bool ChipLocked = false;
    int Amount = 1;
    void Describe(Fields& f) { f(FIELDS(CellGroup, ChipId, ChipLocked, Amount)); }
};

struct MergeCloud {
    int group = 0;
    int guestAmount = 0;     // after so many served guests it opens; 0: it doesn't by itself
    int crystalAmount = 0;   // for all of its guests; 0: not for sale
    void Describe(Fields& f) { f(FIELDS(group, guestAmount, crystalAmount)); }
};

/// The board as it is at first, row by row.
struct BoardData {
    int LevelWidth = 0, LevelHeight = 0;
    std::vector<CellData> CellInfo;
    std::vector<MergeCloud> Clouds;
    void Describe(Fields& f) { f(FIELDS(LevelWidth, LevelHeight, CellInfo, Clouds)); }
    const MergeCloud* FindCloud(int group) const;
};

struct MergeStoreLotConfig {
    std::string chipId;
    int stockAmount = 0, crystalPrice = 0, coinPrice = 0;
    void Describe(Fields& f) { f(FIELDS(chipId, stockAmount, crystalPrice, coinPrice)); }
    CashData Price() const;
};
struct MergeStoreLotLayoutConfig {
    std::vector<MergeStoreLotConfig> lots;
    void Describe(Fields& f) { f(FIELDS(lots)); }
};
struct MergeStoreConfig {
    int updateFreaquency = 0;   // seconds
    int updateCrystalPrice = 0;
    OrderedMap<std::string, MergeStoreLotLayoutConfig> inLayoutConfigs;
    void Describe(Fields& f) { f(FIELDS(updateFreaquency, updateCrystalPrice, inLayoutConfigs)); }
};

struct MergeWinIngredientsRange {
    int minLevel = 0, maxLevel = 0;          // within the hotel
    int core = 0, premium = 0, unique = 0;   // by the line of hotels
    void Describe(Fields& f) { f(FIELDS(minLevel, maxLevel, core, premium, unique)); }
};
struct MergeIngredientsConfig {
    std::vector<MergeWinIngredientsRange> winIngredients;
    int hardLevelMultiplier = 1;
    int ingredientsForWatchingAd = 0;
    int ingredientsForPurchasingByCrystals = 0, priceOfPurchasingIngredientsByCrystals = 0;
    void Describe(Fields& f);
    int GetWinAmount(int level, std::string_view branch, bool isHard) const;
};

struct MergeSimultaneousOrders {
    std::vector<int> targetTotalCompletedOrders;
    void Describe(Fields& f) { f(FIELDS(targetTotalCompletedOrders)); }
    int Count(int completedOrders) const;
};

struct MergeConfig {
    std::string id;
    ConditionContainers unlockConditions;
    std::vector<MergeMilestoneConfig> milestones, cyclicMilestones;
    std::vector<MergeOrderConfig> orders;
    MergeStoreConfig storeConfig;
    BoardData startingBoardData;
    MergeIngredientsConfig ingredientsConfig;
    MergeSimultaneousOrders simultaneousOrders;
    OrderedMap<std::string, ChipDropGroup> dropConfigs;
    void Describe(Fields& f);
    const MergeOrderConfig* FindOrder(std::string_view id) const;
};

/// All by which the merge board plays.
struct DizerUzuzaDataSet : ConfigDataSet {
    MergeConfig config;
    std::vector<ChipConfig> chipConfigs;
    float speedUpCrystalCostPerSecond = 0;
    void Describe(Fields& f);
    /// Refuses what would trap a player or give him goods without end.
    void Check() const;

    const ChipConfig* FindChip(std::string_view id) const;   // of this event
    std::string GetMergeSource(std::string_view id) const;   // what it grows out of, or nothing
    std::vector<std::string> GetFullOrderedChipChain(std::string_view id) const;
    int GetChipTierInChain(std::string_view id) const;   // from 1
    bool IsLastInChain(std::string_view id) const;       // of more than one
    /// What a drop may give; a chip's own id is a drop, too.
    std::vector<ChipDropConfig> GetPossibleDrop(std::string_view dropId) const;
};

}
