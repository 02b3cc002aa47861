/*
 * Adds up what the orders of a level bring and tells the rest of the game by events. ApplyReward
 * takes the reward of one order, ApplyExtraBonuses those of an early victory, and both go through
 * Earn, which changes the total and reports the change. The total and the order counts start
 * afresh on Level_Reset, while the level info that goes out with the events comes from
 * Level_Started. The tutor flags in the player's progress decide whether likes and smiles are
 * counted.
 */
#include "level/goals/ObjectivesRewardController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/early/EarlyLevelCompletionInfo.h"
#include "level/goals/ObjectivesController.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/wallet/BoostersController.h"
#include <algorithm>

namespace velmora {

static const Installer objectivesRewardControllerInstaller("ObjectivesRewardController", [](Container& c) {
    c.Single<ObjectivesRewardController>().As<IObjectivesRewardController>().As<IStateControllerInterface>();
});

// Takes a delta, not just one, because ApplyExtraBonuses adds whole counts at once. Unknown orders
// are in no count.
void RewardOrderStats::Add(RewardOrderCategory category, int delta) {
    switch (category) {
        case RewardOrderCategory::MoveIn: MoveInOrders += delta; break;
        case RewardOrderCategory::MoveOut: MoveOutOrders += delta; break;
        case RewardOrderCategory::Food: FoodOrders += delta; break;
        case RewardOrderCategory::MultiOrder: MultiOrders += delta; break;
        case RewardOrderCategory::Unknown: break;
    }
}

void ObjectivesRewardController::Init() {
    Listen<Level_Reset, &ObjectivesRewardController::Reset>();
    Listen<&ObjectivesRewardController::OnLevelStarted>();
}

// Leaves levelInfo alone, so it goes on naming the level last started until another start brings
// new info.
void ObjectivesRewardController::Reset() {
    TotalReward = {};
    orderStats = {};
}

void ObjectivesRewardController::OnLevelStarted(const Level_Started& e) {
    // Copies the info, so that later events do not depend on how long the sender keeps its own. A
    // start without info keeps the earlier one.
    if (e.LevelInfo) levelInfo = *e.LevelInfo;
}

void ObjectivesRewardController::ApplyReward(OrderReward& reward, BoosterName usedBooster, RewardOrderCategory category,
                                             bool accountCompletedOrder) {
    // Writes the multiplied gold back into the caller's reward, and does so before the loop, so
    // the total and the event both carry it. With a factor of 2, 15 gold becomes 30; a factor of 1
    // or less changes nothing.
    if (const int factor = boosters->IncomeFactor(usedBooster); factor > 1)
        reward.Set(ObjectiveType::Gold, factor * reward[ObjectiveType::Gold]);
    if (accountCompletedOrder) orderStats.Add(category, 1);
    // Remembers which types passed the check, so that their Objective_Update can wait until the
    // whole reward is in the total and the reward event has gone out.
    std::vector<ObjectiveType> counted;
    for (const auto& [type, amount] : reward.Rewards) {
        if (!ShouldApplyObjectiveReward(type)) continue;
        Earn(type, amount);
        counted.push_back(type);
    }
    // Carries the reward whole, with types that were held back; those are missing just from
    // TotalReward and from the updates below.
    EventManager::Fire(
        ObjectivesRewardController_OrderReward_Recieved{.Reward = reward, .TotalReward = TotalReward, .LevelInfo = levelInfo});
    for (ObjectiveType type : counted) EventManager::Fire(Objective_Update{type});
}

// Sets the total before firing, so that a listener who reads it finds the new amount: 3 and a gain
// of 2 store 5 and report 3 to 5. A gain of 0 fires nothing.
void ObjectivesRewardController::Earn(ObjectiveType type, int amount) {
    const int before = TotalReward[type];
    TotalReward.Set(type, before + amount);
    if (amount != 0) EventManager::Fire(Objective_CountChanged{type, before, before + amount});
}

// Does nothing unless the victory was early. Bonuses are gathered in one reward first, so that a
// single event can carry them all, marked as extra. Unlike in ApplyReward, likes and smiles are
// not checked against the tutor flags here, and no Objective_Update is sent.
void ObjectivesRewardController::ApplyExtraBonuses(const EarlyLevelCompletionInfo& info) {
    if (!info.IsEarlyVictory) return;
    OrderReward extra;
    for (const auto& [type, amount] : info.MissedBonuses.Enumerate()) extra.Set(type, amount);
    // Kept under a type of its own, apart from Gold, so that the summary can show these coins
    // separately.
    if (info.BonusCoins > 0) extra.Set(ObjectiveType::EarlyCompletionGold, info.BonusCoins);
    for (const auto& [type, amount] : extra.Rewards) Earn(type, amount);
    for (auto [category, count] : {std::pair{RewardOrderCategory::MoveIn, info.OrderStats.MoveInOrders},
                                   std::pair{RewardOrderCategory::MoveOut, info.OrderStats.MoveOutOrders},
                                   std::pair{RewardOrderCategory::Food, info.OrderStats.FoodOrders},
                                   std::pair{RewardOrderCategory::MultiOrder, info.OrderStats.MultiOrders}})
        orderStats.Add(category, count);
    EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{
        .Reward = extra, .TotalReward = TotalReward, .LevelInfo = levelInfo, .IsExtraBonus = true});
}

// Holds likes and smiles back just when their flag is stored as false. With no progress or no
// entry they count, whereas IsObjectiveTutorPassed answers false in that same case, so the two
// can't stand in for each other.
bool ObjectivesRewardController::ShouldApplyObjectiveReward(ObjectiveType type) const {
    if (type != ObjectiveType::Likes && type != ObjectiveType::Smile) return true;
    const auto& progress = stateProvider.State().progress;
    const bool* isExplained = progress ? progress->objectivesTutors.Find(int(type)) : nullptr;
    return !isExplained || *isExplained;
}

void ObjectivesRewardController::PassObjectiveTuror(ObjectiveType type) {
    // The key is the number of the enum value, so renumbering ObjectiveType would tie existing
    // flags to other types.
    stateProvider.State().progress.OrNew().objectivesTutors[int(type)] = true;
    EventManager::Fire(StateChangedEvent());
}

bool ObjectivesRewardController::IsObjectiveTutorPassed(ObjectiveType type) const {
    const auto& progress = stateProvider.State().progress;
    const bool* isPassed = progress ? progress->objectivesTutors.Find(int(type)) : nullptr;
    return isPassed && *isPassed;
}

void ObjectivesRewardController::LogTotalRewardSummary(bool isEarlyVictory, int preVictoryGold) const {
    ObjectivesController& objectives = Inject();
    // Not a plain read: the call refreshes the controller's map, and this reference points into
    // it.
    const OrderedMap<ObjectiveType, int>& coins = objectives.GetEarnedCoins();
    // The total is asked for with isHard false, so the log shows the coins undoubled on hard
    // levels too.
    std::string text = Format(
        "[ObjectivesRewardController] TotalReward summary:\nLevelId: {0}\nIsEarlyVictory: {1}\nLevel goal: {2} {3}\n"
        "Total coins on level: {4}\nPre-victory gold (no bonus conversion): {5}\nExtra coins: {6}\n",
        levelInfo ? levelInfo->LevelId : "unknown", isEarlyVictory ? "True" : "False", objectives.ScoreObjective.Type(),
        objectives.ScoreObjective.CurrentGoal(), ObjectivesController::GetLevelWinTotalCoins(coins, false), preVictoryGold,
        TotalReward[ObjectiveType::EarlyCompletionGold]);
    text += Format("--Orders in reward--\nmoveIn: {0}\nmoveOut: {1}\nfood: {2}\nmulti: {3}\n", orderStats.MoveInOrders,
                   orderStats.MoveOutOrders, orderStats.FoodOrders, orderStats.MultiOrders);
    using enum ObjectiveType;
    // This table feeds both the lines below and the check in the last loop, so a type added here
    // is written once, with its coins, and left out of the rest.
    const std::pair<const char*, ObjectiveType> converted[] = {{"Likes", Likes}, {"Smiles", Smile}, {"Keys", Key}, {"MatchKeys", MatchKey}};
    // Shows the amount collected and, after the colon, the coins it earned, or 0 if the map has no
    // entry.
    for (const auto& [name, type] : converted) text += Format("{0} ({1}): {2}\n", name, TotalReward[type], coins.Get(type, 0));
    for (const auto& [type, amount] : TotalReward.Rewards) {
        const bool isTold = type == Gold || type == EarlyCompletionGold ||
                            std::any_of(std::begin(converted), std::end(converted), [&](const auto& each) { return each.second == type; });
        if (!isTold && amount >= 1) text += Format("{0}: {1}\n", type, amount);
    }
    Log::Info("{0}", text);
}

}
