#pragma once
#include "engine/asset/DataFile.h"
#include "expedition/StoryData.h"
#include "meta/rewards/RandomRewardProvider.h"
#include "state/configs/ScheduleDataSet.h"

namespace velmora {

struct ExpEnergyParams {
    int EnergyStart = 0, EnergyMax = 0;
    int EnergyRegenAmount = 0, EnergyRegenTime = 0;   // so much comes back in so many seconds
    void Describe(Fields& f) { f(FIELDS(EnergyStart, EnergyMax, EnergyRegenAmount, EnergyRegenTime)); }
};

/// A present on the way of the event's points.
struct CompendiumMilestone {
    std::string EventId;
    int Milestone = 0, TargetScore = 0;
    CashData Reward;
    RandomRewardConfig RandomReward;
    void Describe(Fields& f) { f(FIELDS(EventId, Milestone, TargetScore, Reward, RandomReward)); }
};

/// Energy for crystals.
struct ExpeditionShopItem {
    std::string Key, Valuation;
    int Price = 0, Reward = 0;
    void Describe(Fields& f) { f(FIELDS(Key, Valuation, Price, Reward)); }
};

/// What is negative is paid, what is positive comes out.
using Exchanged = OrderedMap<std::string, int>;

/// What it takes to bring a thing on from one of its looks.
struct ObjectsTransitionData {
    std::string AssetKey;   // the look
    Exchanged prices;
    std::string characterAnimation, particleKey;
    bool isActiveOneResourceWindow = false;   // it has a window, though only one thing is asked for
    void Describe(Fields& f) { f(FIELDS(AssetKey, prices, characterAnimation, particleKey, isActiveOneResourceWindow)); }
};

struct ResourcesPool {
    std::string CashId;
    Exchanged items;
    void Describe(Fields& f) { f(FIELDS(CashId, items)); }
};

ENUM(ConditionEnum, Free, Quest, Dialog);
/// It must be over.
struct RecipeCondition {
    std::uint64_t id = 0;
    int type = 0;   // a ConditionEnum
    void Describe(Fields& f) { f(FIELDS(id, type)); }
};

/// A recipe of a station.
struct CraftData {
    std::string StationKey, CraftId;
    int CraftTimer = 0;   // seconds
    bool OnceCraft = false, FirstCraftInstant = false, CanBeBoosted = false, CanBeReplaced = false;
    std::string Resources;   // of the pool: what goes in and comes out
    int EnergyAmount = 0;    // only to be shown: it stands in the pool
    std::vector<RecipeCondition> UnlockConditions;
    void Describe(Fields& f) {
        f(FIELDS(StationKey, CraftId, CraftTimer, OnceCraft, FirstCraftInstant, CanBeBoosted, CanBeReplaced, Resources, EnergyAmount));
        f(FIELDS(UnlockConditions));
    }
};

/// What grows again.
struct GeneratorData {
    std::string GeneratorKey, GenerationId;
    int GenerationTimer = 0;   // seconds
    bool FirstGenerationInstant = false, CanBeBoosted = false;
    std::string Resource;   // of the pool
    void Describe(Fields& f) {
        f(FIELDS(GeneratorKey, GenerationId, GenerationTimer, FirstGenerationInstant, CanBeBoosted));
        f(FIELDS(Resource));
    }
};

/// What of the screen a flag of the story brings out.
struct UIActivationSettingsItem {
    std::string FlagId;
    std::vector<std::string> Waypoints;
    void Describe(Fields& f) { f(FIELDS(FlagId, Waypoints)); }
};
struct MapObjectLocalizationItem {
    std::string assetKey, localizationNameKey;
    void Describe(Fields& f) { f(FIELDS(assetKey, localizationNameKey)); }
};

struct ResourcesPrice {
    std::string EventId, Resource;
    float CrystalPrice = 0;
    void Describe(Fields& f) { f(FIELDS(EventId, Resource, CrystalPrice)); }
};
struct ComplexResourcePrice {
    std::string EventId, ComplexResource;
    OrderedMap<std::string, int> resourcePrice;
    std::int64_t CraftTime = 0;
    float coef = 0;
    void Describe(Fields& f) { f(FIELDS(EventId, ComplexResource, resourcePrice, CraftTime, coef)); }
};
struct CrystalPriceFormulas {
    std::string ExpCrystalPriceType, ExpCrystalPriceFormula;
    void Describe(Fields& f) { f(FIELDS(ExpCrystalPriceType, ExpCrystalPriceFormula)); }
};
struct CrystalPriceConvertData {
    std::vector<ResourcesPrice> resourcesPrice;
    std::vector<ComplexResourcePrice> complexResourcePrice;
    std::vector<CrystalPriceFormulas> crystalPriceFormulas;
    void Describe(Fields& f) { f(FIELDS(resourcesPrice, complexResourcePrice, crystalPriceFormulas)); }
};

/// All of an expedition but its island, which assets/islands/SKIN.json draws.
struct ExpeditionEventData : EventTimeConfig {
    std::string skinId;
    std::vector<std::string> blockingEventIds;   // whoever has been on one of these doesn't go on it
    std::int64_t startLaunchDateTimeTicks = 0, endLaunchDateTimeTicks = 0;
    int duration = 0, cooldown = 0;   // seconds, from its beginning; after the expedition before
    std::uint64_t offerActivityUnlockQuestId = 0;
    std::vector<ResourcesPool> rewardsPool;
    std::vector<ExpeditionShopItem> shopItems;
    std::vector<ObjectsTransitionData> objectTransitionData;
    std::vector<CompendiumMilestone> milestones;
    std::vector<CraftData> craftData;
    std::vector<GeneratorData> generatorData;
    CrystalPriceConvertData priceConvertData;
    ExpEnergyParams energyParams;
    std::vector<IslandDialog> dialogDates;
    std::vector<IslandQuest> expeditionQuestDates;
    std::vector<IslandTask> eventQuestDates;
    std::vector<std::string> tags;
    std::vector<LocationResource> locationResourceDates;
    std::vector<UIActivationSettingsItem> uiActivationSettingsItems;
    std::vector<MapObjectLocalizationItem> mapObjectLocalizationData;
    void Describe(Fields& f);

    const ObjectsTransitionData* FindTransition(std::string_view look) const;
    const GeneratorData* FindGenerator(std::string_view key) const;
    const Exchanged& Pool(std::string_view cashId) const;   // empty, with an error in the log, when there is none
};

/// The file of one expedition.
struct ExpeditionConfigDataSet : ConfigDataSet {
    static constexpr std::string_view folder = "Configs";
    ExpeditionEventData expeditionEvent;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(expeditionEvent));
    }
};

struct ExpeditionMainInfo {
    std::string ConfigPath, Spreadsheet, RemoteURL, EventId;
    void Describe(Fields& f) { f(FIELDS(ConfigPath, Spreadsheet, RemoteURL, EventId)); }
    /// Null, with an error in the log, when its file is missing or wrong.
    const ExpeditionEventData* Read() const;
};

struct ExpeditionEventModelConfig {
    std::vector<EventTimeConfig> eventsSchedule;
    LevelId teaserLevel;
    int contextualOfferEnergyThreshold = 0;
    void Describe(Fields& f) { f(FIELDS(eventsSchedule, teaserLevel, contextualOfferEnergyThreshold)); }
};

/// For whoever was on an expedition that was withdrawn.
struct ExpeditionCompensationConfig {
    std::int64_t startDateTimeUtcTicks = 0, endDateTimeUtcTicks = 0;
    CashData commonReward, specialReward;
    void Describe(Fields& f);
};

/// Which expeditions there are, in their order.
struct ExpeditionListDataSet : ConfigDataSet {
    std::vector<ExpeditionMainInfo> expeditionMainInfos;
    ExpeditionEventModelConfig modelConfig;
    ExpeditionCompensationConfig compensationConfig;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(expeditionMainInfos, modelConfig, compensationConfig));
    }
};
struct TemporaryExpeditionListDataSet : ExpeditionListDataSet {};

/// What a won level brings, by the name of its hotel.
struct ExpeditionCoreEnergyData {
    std::string locationName;
    int energyNormalLevel = 0, energyHardLevelFirstTry = 0, energyHardLevelNextTry = 0;
    void Describe(Fields& f) { f(FIELDS(locationName, energyNormalLevel, energyHardLevelFirstTry, energyHardLevelNextTry)); }
};
struct ExpeditionCoreEnergyDataSet : ConfigDataSet {
    std::vector<ExpeditionCoreEnergyData> coreEnergyDataList;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(coreEnergyDataList));
    }
};

}
