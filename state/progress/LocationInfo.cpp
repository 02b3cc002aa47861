#include "state/progress/LocationInfo.h"
#include "engine/Format.h"
#include "state/progress/LevelJustCompleted.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static bool IsPhase(const LevelInfo& level, std::string_view phase) {
    bool isBlank = level.Phase.find_first_not_of(" \t\r\n") == std::string::npos;
    return isBlank ? phase == "default" : level.Phase == phase;
}

int LocationBalanceInfo::DefaultLevelsCount() const {
    return int(std::count_if(Levels.begin(), Levels.end(), [](const LevelInfo& level) { return IsPhase(level, "default"); }));
}

const LevelInfo* LocationBalanceInfo::FindLevel(int level, std::string_view phase) const {
    for (const LevelInfo& info : Levels)
        if (IsPhase(info, phase) && info.GetLevelId().level == level) return &info;
    return nullptr;
}

bool LocationBalanceInfo::IsRateUsLevel(int level) const {
    return std::any_of(RateUsLevelsData.begin(), RateUsLevelsData.end(),
                       [level](const auto& data) { return LevelId::TryLoadFromString(data.LevelId).level == level; });
}

int LocationBalanceInfo::GetBonusValue(std::string_view correctSuiteType) const {
    for (const MoveInData& data : MoveInAssetsData)
        if (data.correctSuiteType == correctSuiteType) return data.BonusReward;
    return 0;
}

LocationBalanceInfo::ChapterPlace LocationBalanceInfo::FindChapter(int level) const {
    int story = DefaultLevelsCount();
    if (level >= story && !Chapters.empty())
        return {int(Chapters.size()) - 1, (level - story) % std::max(Chapters.back().LevelsCount(), 1)};
    int start = 0;
    for (std::size_t i = 0; i < Chapters.size() && level >= start; start += Chapters[i++].LevelsCount())
        if (level < start + Chapters[i].LevelsCount()) return {int(i), level - start};
    return {};
}

const LocationBalanceInfo& LocationInfo::Balance() const {
    if (const LocationBalanceInfo* balance = BalanceDictionary.Find(CurrentBalanceId)) return *balance;
    throw std::out_of_range(Format("{0} has no balance '{1}'", Name, CurrentBalanceId));
}

LevelId LocationInfo::FirstCycledLevel() const {
    for (const ChapterInfo& chapter : Balance().Chapters)
        if (chapter.IsCycled) return {Main.RegionIndex, Main.LocationIndex, chapter.StartLevel()};
    return LevelId::Unknown;
}

void LevelJustCompleted::Set(const LevelInfo* level, LevelId id, bool isOnLastLocation) {
    PreviousLevelId = id;
    PrevLevelInfo = level ? Opt<LevelInfo>(*level) : Opt<LevelInfo>();
    WasOnLastLocation = isOnLastLocation;
}

void LevelJustCompleted::Set(bool value) { playButton = chestBar = tableResult = grandPrixChestBar = Unlocks = MenuTutorOnce = value; }

void ChapterLevelsData::Describe(Fields& f) { f(FIELDS(Chapter, ChapterLevel, RewardId)); }
void ChapterInfo::Describe(Fields& f) { f(FIELDS(Chapter, StartLevelId, EndLevelId, IsCycled, ChapterLevels)); }
void RateUsLevelsData::Describe(Fields& f) { f(FIELDS(LevelId)); }

void LocationBalanceInfo::Describe(Fields& f) {
    f(FIELDS(Main, RateUsLevelsData, Chapters, Levels, LevelBehaviorVariables, SuperHardLevels, SuperHardLevelBehaviorVariables));
    f(FIELDS(LevelWinSettings, OrderDecksData, OrderItemAssetsData, MoveInAssetsData, MultiOrderItemAssetsData));
    f(FIELDS(CustomRoutineOrderAssetsData, VariableOrderItemData, CharacterSettings, Version));
}

void LocationInfo::Describe(Fields& f) {
    f(FIELDS(Name, LocationGeneralInfo, Main, LocationManinInfoDictionaryVariants, BalanceDictionary, lastProgressLevel, CurrentBalanceId));
}

}
