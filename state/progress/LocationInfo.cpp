/*
 * Looks up levels, rewards, chapters and upgrades in the configuration of a hotel. LocationInfo
 * chooses one balance variant through Balance, and the LocationBalanceInfo it returns answers the
 * questions about levels and economy. Counting and finding levels share one phase test, and the
 * chapter lookup builds on that count to know where the story ends. LevelJustCompleted is filled
 * here in two steps, and the Describe methods list the fields of each record.
 */
#include "state/progress/LocationInfo.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/progress/LevelJustCompleted.h"
#include "state/progress/ProgressRewardInfoUtils.h"
#include "state/wallet/SavedRewards.h"
#include <algorithm>
#include <ranges>
#include <set>
#include <stdexcept>

namespace velmora {

// A level whose phase is empty or only whitespace belongs to "default" and to no other phase.
static bool IsPhase(const LevelInfo& level, std::string_view phase) {
    bool isBlank = level.Phase.find_first_not_of(" \t\r\n") == std::string::npos;
    return isBlank ? phase == "default" : level.Phase == phase;
}

// The set counts a repeated number once, as FindLevel also lets one entry stand for it: levels 0,
// 1, 1, 2 give 3. Levels of other phases are left out.
int LocationBalanceInfo::DefaultLevelsCount() const {
    std::set<int> numbers;
    for (const LevelInfo& level : Levels)
        if (IsPhase(level, "default")) numbers.insert(level.GetLevelId().level);
    return int(numbers.size());
}

// The result points into Levels, so it lasts only until that vector changes.
const LevelInfo* LocationBalanceInfo::FindLevel(int level, std::string_view phase) const {
    for (const LevelInfo& info : std::views::reverse(Levels))   // a later one replaces an earlier one
        if (IsPhase(info, phase) && info.GetLevelId().level == level) return &info;
    return nullptr;
}

// An empty id means no reward, so it is never compared with the list.
static const CashData* FindReward(const std::vector<CashData>& rewards, std::string_view id) {
    return id.empty() ? nullptr : FindBy(rewards, id, &CashData::CashId);
}

// Hard and super-hard levels share one reward id.
const CashData* LocationBalanceInfo::FindWinReward(const LevelInfo& level) const {
    return FindReward(Rewards,
                      level.IsHard || level.IsSuperHard() ? LevelWinSettings.HardLevelRewardId : LevelWinSettings.NormalLevelRewardId);
}

std::vector<Shared<ProgressRewardInfoUtils::ProgressRewardInfo>> ProgressRewardInfoUtils::GetRewards(const ChapterInfo& chapter) {
    std::vector<Shared<ProgressRewardInfo>> rewards;
    for (const ChapterLevelsData& level : chapter.ChapterLevels) {
        auto& reward = *rewards.emplace_back(New<ProgressRewardInfo>());
        reward.level = level.ChapterLevel;
        reward.rewardId = level.RewardId;
    }
    return rewards;
}

// An empty id falls back to the old content, or to a default CashData when there is none. Only an
// id that the list does not have gives nullopt, so callers can tell the two apart.
std::optional<CashData> ProgressRewardInfoUtils::GetRewardData(const ProgressRewardInfo& reward, const std::vector<CashData>& rewards) {
    if (reward.rewardId.empty()) return reward.oldRewardContent ? ConvertToRewardData(*reward.oldRewardContent) : CashData();
    const CashData* found = FindReward(rewards, reward.rewardId);
    return found ? std::optional(*found) : std::nullopt;
}

bool LocationBalanceInfo::IsRateUsLevel(int level) const {
    return std::any_of(RateUsLevelsData.begin(), RateUsLevelsData.end(),
                       [level](const auto& data) { return LevelId::TryLoadFromString(data.LevelId).level == level; });
}

// The first entry of a type wins; 0 means that the type is not listed.
int LocationBalanceInfo::GetBonusValue(std::string_view correctSuiteType) const {
    for (const MoveInData& data : MoveInAssetsData)
        if (data.correctSuiteType == correctSuiteType) return data.BonusReward;
    return 0;
}

const UpgradeItemData* LocationBalanceInfo::FindUpgrade(std::string_view itemId) const {
    return FindBy(UpgradesList, itemId, &UpgradeItemData::ItemId);
}

// With chapters of 10 and 5 levels and a story of 15, level 12 is level 2 of chapter 1, and level
// 22 is (22 - 15) % 5 = 2 of the same chapter. The lower bound of 1 keeps the remainder from
// dividing by zero.
LocationBalanceInfo::ChapterPlace LocationBalanceInfo::FindChapter(int level) const {
    int story = DefaultLevelsCount();
    if (level >= story && !Chapters.empty())
        return {int(Chapters.size()) - 1, (level - story) % std::max(Chapters.back().LevelsCount(), 1)};
    // Chapter starts are summed from the counts, so the order of Chapters matters. A negative
    // level ends the loop at once and, like a level that no chapter covers, gives chapter 0, level
    // 0.
    int start = 0;
    for (std::size_t i = 0; i < Chapters.size() && level >= start; start += Chapters[i++].LevelsCount())
        if (level < start + Chapters[i].LevelsCount()) return {int(i), level - start};
    return {};
}

// An id that names no variant falls back to the first in the dictionary; only an empty dictionary
// throws. The reference points into the dictionary.
const LocationBalanceInfo& LocationInfo::Balance() const {
    if (const LocationBalanceInfo* balance = BalanceDictionary.Find(CurrentBalanceId)) return *balance;
    if (BalanceDictionary.IsEmpty()) throw std::out_of_range(Name + " has no balance");
    return BalanceDictionary.begin()->value;
}

// Adds up the chapters before the first cycled one: after 10 and 5 levels it begins at level 15.
LevelId LocationInfo::FirstCycledLevel() const {
    int level = 0;
    for (const ChapterInfo& chapter : Balance().Chapters) {
        if (chapter.IsCycled) return {Main.RegionIndex, Main.LocationIndex, level};
        level += chapter.LevelsCount();
    }
    return LevelId::Unknown;
}

// Keeps a copy of the level's description, and a null level clears the one from before.
void LevelJustCompleted::Set(const LevelInfo* level, LevelId id, bool isOnLastLocation) {
    PreviousLevelId = id;
    PrevLevelInfo = level ? Opt<LevelInfo>(*level) : Opt<LevelInfo>();
    WasOnLastLocation = isOnLastLocation;
}

// Sets all four flags together, so a loss also clears what the lobby has not yet shown. Reading
// resets only playButton and chestBar.
void LevelJustCompleted::Set(bool value) { playButton = chestBar = Unlocks = MenuTutorOnce = value; }

// Fields is given just what these lists name, so a new member has to be added to the list of its
// type.
void ChapterLevelsData::Describe(Fields& f) { f(FIELDS(Chapter, ChapterLevel, RewardId)); }
void ChapterInfo::Describe(Fields& f) { f(FIELDS(Chapter, StartLevelId, EndLevelId, IsCycled, ChapterLevels)); }
void RateUsLevelsData::Describe(Fields& f) { f(FIELDS(LevelId)); }

void PhaseData::Describe(Fields& f) { f(FIELDS(Name, Priority, Filter)); }

void LocationBalanceInfo::Describe(Fields& f) {
    f(FIELDS(Main, RateUsLevelsData, Chapters, Levels, LevelBehaviorVariables, SuperHardLevels, SuperHardLevelBehaviorVariables));
    f(FIELDS(Prices, Rewards, LevelWinSettings, OrderDecksData, OrderItemAssetsData, MoveInAssetsData, MultiOrderItemAssetsData));
    f(FIELDS(CustomRoutineOrderAssetsData, VariableOrderItemData, UpgradesList, CharacterSettings, Phases, Combo, SmartBalanceLocationInfo,
             HotelQuestMainData, HotelTourInfo, WinStreaks, Version));
}

// CurrentBalanceId is listed too, so the chosen variant goes along with the configuration.
void LocationInfo::Describe(Fields& f) {
    f(FIELDS(Name, LocationGeneralInfo, Main, LocationMainInfoDictionaryVariants, BalanceDictionary, lastProgressLevel, CurrentBalanceId));
}

}
