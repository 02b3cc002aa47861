/*
 * Turns a streak from the hotel's balance into the config that is saved when it begins, and
 * answers questions about a level from that config. Config gives the steps in ascending order of
 * level, and the lookups in WinStreakConfigUtils depend on it. Since a begun streak carries its
 * own numbers, it does not need the balance entry any more.
 */
#include "level/streak/WinStreakData.h"
#include "messages/LevelReward.h"
#include "messages/MilestoneConfig.h"
#include "state/progress/LevelId.h"
#include "state/wallet/SavedRewards.h"
#include <algorithm>

namespace velmora {

void WinStreakLevelData::Describe(Fields& f) { f(FIELDS(WinStreakIndex, LevelId, RewardId, Reward, IsMilestone, Orders)); }

void WinStreakData::Describe(Fields& f) {
    f(FIELDS(WinStreakIndex, StartLevelId, EndLevelId, InitialOrders, TimeMinutes, EventType, EventSubtype, ProlongPrice, ProlongTime));
    f(FIELDS(WinReward, LoseReward, WinRewardData, LoseRewardData, LevelsData));
}

static int LevelOf(const std::string& id) { return LevelId::TryLoadFromString(id).level; }

void WinStreakData::Check() const {
    if (LevelOf(StartLevelId) < 1) throw std::runtime_error("a streak begins after a won level");
    // WonLevels clamps between these two numbers, which needs the start not to lie above the end.
    if (LevelOf(EndLevelId) <= LevelOf(StartLevelId)) throw std::runtime_error("a streak ends after its start");
    if (TimeMinutes <= 0) throw std::runtime_error("a streak lasts for some time");
}

// An empty reward becomes none, even if it has an id, so readers must test the pointer. The
// reward's own CashId goes before the given one.
static Shared<RewardDataState> Saved(CashData reward, const std::string& id) {
    if (reward.IsEmpty()) return {};
    if (reward.CashId.empty()) reward.CashId = id;
    return ConvertToRewardDataState(reward);
}

Shared<WinStreakConfig> WinStreakData::Config() const {
    auto config = New<WinStreakConfig>();
    config->startLevel = LevelOf(StartLevelId);
    config->endLevel = LevelOf(EndLevelId);
    config->initialGoldenOrders = InitialOrders;
    config->timeMinutes = TimeMinutes;
    config->prolongPrice = ProlongPrice;
    config->prolongTime = ProlongTime;
    config->eventType = EventType;
    config->eventSubtype = EventSubtype;
    config->winReward = Saved(WinRewardData, WinReward);
    config->loseReward = Saved(LoseRewardData, LoseReward);

    std::vector<WinStreakLevelData> levels = LevelsData;
    // FindStep takes the last match in the list, so an unsorted list would give the wrong step.
    // The milestones below get the same order.
    std::ranges::sort(levels, {}, [](const WinStreakLevelData& each) { return LevelOf(each.LevelId); });
    for (const WinStreakLevelData& each : levels) {
        state::win_streak::LevelReward& paid = config->levelRewards.Add();
        paid.level = LevelOf(each.LevelId);
        paid.reward = Saved(each.Reward, each.RewardId);
        if (!each.IsMilestone) continue;
        state::win_streak::MilestoneConfig& milestone = config->milestones.Add();
        milestone.level = LevelOf(each.LevelId);
        milestone.goldenOrdersCount = each.Orders;
    }
    return config;
}

/// The last of them that is reached with this level, or none.
template <class List> static auto FindStep(const List& steps, int level) {
    // With steps at 11 and 14, level 10 finds none, 12 finds the step at 11, and 14 finds its own.
    // The pointer leads into the list and is good only as long as that is.
    decltype(&steps[0]) last = nullptr;
    for (auto& each : steps)
        if (each.level <= level) last = &each;
    return last;
}

int WinStreakConfigUtils::GetOrdersCount(const WinStreakConfig& streak, int level) {
    const auto* milestone = FindStep(streak.milestones, level);
    return milestone ? milestone->goldenOrdersCount : streak.initialGoldenOrders;
}

bool WinStreakConfigUtils::IsMilestoneLevel(const WinStreakConfig& streak, int level) {
    return std::ranges::any_of(streak.milestones, [level](const auto& each) { return each.level == level; });
}

CashData WinStreakConfigUtils::GetLevelReward(const WinStreakConfig& streak, int level) {
    const auto* paid = FindStep(streak.levelRewards, level);
    // A step saved without a reward pays nothing and does not fall back to an earlier one. A
    // milestone that should go on paying must therefore carry its reward too.
    return paid && paid->reward ? ConvertToRewardData(*paid->reward) : CashData();
}

}
