#pragma once
#include "state/configs/ConfigFilter.h"
#include "state/configs/LocationMainInfo.h"
#include "state/objectives/CharacterConfigSettings.h"
#include "state/objectives/ComboHotelData.h"
#include "state/objectives/LevelInfo.h"
#include "state/objectives/OrderData.h"
#include "state/objectives/SmartBalanceInfo.h"
#include "state/objectives/UpgradeData.h"
#include "state/wallet/CashData.h"
#include <memory>

namespace velmora {

/// The reward at a level of a chapter.
struct ChapterLevelsData {
    int Chapter = 0;
    int ChapterLevel = 0;   // counted in the chapter
    std::string RewardId;

    void Describe(Fields& f);
};

/// A run of levels that belong together.
struct ChapterInfo {
    int Chapter = 0;
    std::string StartLevelId;
    std::string EndLevelId;
    bool IsCycled = false;   // begins anew when the story has ended; its levels may be those of the chapter before
    std::vector<ChapterLevelsData> ChapterLevels;

    int StartLevel() const { return LevelId::TryLoadFromString(StartLevelId).level; }
    int EndLevel() const { return LevelId::TryLoadFromString(EndLevelId).level; }
    int LevelsCount() const { return EndLevel() - StartLevel() + 1; }
    void Describe(Fields& f);
};

/// A level after which the player may be asked to rate the game.
struct RateUsLevelsData {
    std::string LevelId;

    void Describe(Fields& f);
};

/// A variant of a hotel's levels: each LevelInfo names the one that it belongs to.
struct PhaseData {
    std::string Name;
    int Priority = 0;
    ConfigFilter Filter;   // for whom it is

    void Describe(Fields& f);
};

/// One variant of a location's levels and economy.
struct LocationBalanceInfo {
    BalanceLocationMainInfo Main;
    std::vector<velmora::RateUsLevelsData> RateUsLevelsData;
    std::vector<ChapterInfo> Chapters;
    std::vector<LevelInfo> Levels;
    std::vector<velmora::LevelBehaviorVariables> LevelBehaviorVariables;
    std::vector<LevelInfo> SuperHardLevels;
    std::vector<velmora::LevelBehaviorVariables> SuperHardLevelBehaviorVariables;
    std::vector<CashData> Prices;
    std::vector<CashData> Rewards;   // by their CashId
    LevelWinData LevelWinSettings;
    std::vector<OrderDeckData> OrderDecksData;
    std::vector<GuestRoutineOrderData> OrderItemAssetsData;
    std::vector<MoveInData> MoveInAssetsData;
    std::vector<MultiOrderItemAssetData> MultiOrderItemAssetsData;
    std::vector<GuestRoutineOrderData> CustomRoutineOrderAssetsData;
    std::vector<GuestRoutineOrderData> VariableOrderItemData;
    std::vector<UpgradeItemData> UpgradesList;
    CharacterConfigSettings CharacterSettings;
    std::vector<PhaseData> Phases;
    ComboHotelData Combo;
    velmora::SmartBalanceLocationInfo SmartBalanceLocationInfo;
    JsonText HotelQuestMainData, HotelTourInfo, WinStreaks;   // records of the features' own
    double Version = 0;

    /// Levels of the story: those of the usual phase.
    int DefaultLevelsCount() const;
    const LevelInfo* FindLevel(int level, std::string_view phase = "default") const;
    /// Null for a level that is won for nothing.
    const CashData* FindWinReward(const LevelInfo& level) const;
    bool IsRateUsLevel(int level) const;
    int GetBonusValue(std::string_view correctSuiteType) const;
    const UpgradeItemData* FindUpgrade(std::string_view itemId) const;

    /// Where a level stands among the chapters. After the story the last chapter begins again and again.
    struct ChapterPlace {
        int chapter = 0;
        int level = 0;
    };
    ChapterPlace FindChapter(int level) const;

    void Describe(Fields& f);
};

/// A hotel as it is configured.
class LocationInfo {
public:
    std::string Name;
    velmora::LocationGeneralInfo LocationGeneralInfo;
    LocationMainInfo Main;
    OrderedMap<std::string, LocationMainInfo> LocationMainInfoDictionaryVariants;   // all after the first are more names for it
    OrderedMap<std::string, LocationBalanceInfo> BalanceDictionary;                  // "Default" is the usual one
    LevelId lastProgressLevel;                                                       // of the story
    std::string CurrentBalanceId;

    /// The variant in use.
    const LocationBalanceInfo& Balance() const;
    void SwitchBalance(std::string_view balanceId) { CurrentBalanceId = balanceId; }
    /// Unknown when no chapter begins anew.
    LevelId FirstCycledLevel() const;

    void Describe(Fields& f);
};

/// How others hold a hotel's description, which lives as long as the configuration.
using LocationInfoRef = std::shared_ptr<const LocationInfo>;

}
