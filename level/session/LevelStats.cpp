/*
 * Counts what happens in a level and turns it, with what the goals, orders and progress know, into
 * analytics events. OnLevelStarted clears the counters and sends the start; LevelEnded sends a row
 * of events about the end and clears them again. Features add their own values through ILevelScore
 * on the way. Closing the application during play also ends in LevelEnded.
 */
#include "level/session/LevelStats.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/utils/ApplicationDisabler.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/StringUtils.h"
#include "engine/ui/ComponentTypes.h"
#include "level/balance/SmartBalanceFacade.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/goals/ObjectivesController.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/goals/OrderStats.h"
#include "level/secondchance/SecondChanceController.h"
#include "level/session/LevelController.h"
#include "state/configs/AnalyticsInfoDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"

namespace velmora {

template struct Components<LevelStats>;

void LevelStats::OnCreate() {
    Listen<Level_Started, &LevelStats::OnLevelStarted>();
    Listen<&LevelStats::OnGuestLeave>();
    Listen<&LevelStats::OnLuggageSpawned>();
    Listen<SuiteClean, &LevelStats::OnSuiteClean>();
    Listen<&LevelStats::OnQuit>(application.OnQuit);
}

// Runs at the start and as the last step of LevelEnded, so SuiteCleanCount and LeavedGuests have
// to be read before that is through.
void LevelStats::ResetStats() { SuiteCleanCount = leftAtMoveIn = leftAtMoveOut = maxLuggagesAtLevel = 0; }

void LevelStats::OnGuestLeave(const Game_GuestLeaveFromReception& e) { ++(e.MoveOut ? leftAtMoveOut : leftAtMoveIn); }
// Keeps the peak and not the sum: counts of 2, 5 and 3 leave 5.
void LevelStats::OnLuggageSpawned(const Game_LuggageSpawned& e) { maxLuggagesAtLevel = std::max(maxLuggagesAtLevel, e.Count); }

static std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) c = char(std::tolower(c));
    return lower;
}

std::string LevelStats::GetLoseReasonString() const {
    const std::pair<const ILevelConstraint*, const char*> reasons[] = {
        {&objectives.NoTrash, "trash"}, {&objectives.NoBanished, "banished"}, {&objectives.NoExpired, "expired"}};
    // The order of the table decides when several constraints are broken: with trash and expired
    // both broken, "trash" is told. If no active one is broken, the goal itself was missed.
    for (const auto& [constraint, name] : reasons)
        if (constraint->IsActive() && !constraint->IsComplete()) return name;
    return "goal";
}

std::string LevelStats::GetLevelReasonsString() const {
    std::string reasons;
    const std::pair<const ILevelConstraint*, const char*> all[] = {
        {&objectives.NoTrash, "trash"}, {&objectives.NoBanished, "banished"}, {&objectives.NoExpired, "expired"}};
    // Names all active constraints, broken or not, such as "trash,expired". Without any the text
    // is empty.
    for (const auto& [constraint, name] : all)
        if (constraint->IsActive()) reasons += (reasons.empty() ? "" : ",") + std::string(name);
    return reasons;
}

void LevelStats::OnLevelStarted() {
    ResetStats();
    // The attempt counts from one: after two fails this is the third.
    EventParameters start{{"attempt", progress.CurrentProgress().FailCount() + 1},
                          {"lose_condition", GetLevelReasonsString()},
                          {"type", LowerCase(ToText(objectives.ScoreObjective.Type()))},
                          {"amount", objectives.ScoreObjective.CurrentGoal()},
                          {"smart_balance_enabled", IsSmartBalanceEnabled()}};
    // These values go in before Tell, whose own round through the features comes later and can
    // still overwrite them.
    for (const ILevelScore& each : scoresOfFeatures) each.UpdateLevelStart(start);
    Tell("level_start", std::move(start));
}

bool LevelStats::IsSmartBalanceEnabled() const {
    return smartBalance.IsEnabled(smartBalance.CurrentLocation(), progress.CurrentProgress().CurrentLevelId());
}

// The parameters are taken by value, so what the features add stays in this one event and does not
// reach the caller's copy.
void LevelStats::Tell(std::string event, EventParameters parameters) {
    for (const ILevelScore& each : scoresOfFeatures) each.UpdateLevelParameters(parameters);
    analytics.SendEvent(event, parameters);
}

void LevelStats::OnQuit() {
    // Outside a level there is nothing to report.
    if (LevelController::IsPlayingToGame()) LevelEnded(false, false, true);
}

// Attempt and level are read from the current progress, so this has to run before the progress
// moves on to another level.
void LevelStats::LevelEnded(bool allComplete, bool exited, bool ragequit, bool isEarlyCompletion) {
    const IScoreObjective& score = objectives.ScoreObjective;
    const int attempt = progress.CurrentProgress().FailCount() + 1;
    const int goal = score.CurrentGoal();
    // The share of the goal is rounded to two decimals: 2 of 3 gives 66.67, then 67, then 0.67. It
    // can exceed 1 when the score passes the goal. The divisor is at least 1, so a goal of 0 does
    // not divide by zero.
    EventParameters common{{"attempt", attempt},
                           {"timeleft", int(objectives.TimeObjective.TimeLeft())},
                           {"goal_percent", std::round(100.0 * score.CurrentScore() / std::max(1, goal)) / 100},
                           {"second_chance", secondChance.UsedChancesCount()},
                           {"type", LowerCase(ToText(score.Type()))},
                           {"amount", goal},
                           {"smart_balance_enabled", IsSmartBalanceEnabled()}};
    // The first that holds wins: closing the application counts as "ragequit" even if all is
    // complete. The word names the event and also decides below what is sent only for a win or a
    // loss.
    const std::string result = ragequit ? "ragequit" : exited ? "quit" : allComplete ? "win" : "lose";
    if (result == "win") common["is_early_completion"] = isEarlyCompletion;
    if (result == "lose") common["lose_condition"] = GetLoseReasonString();
    Tell("level_" + result, common);
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    // An extra event for chosen levels, sent to the attribution adapter alone. The level is part
    // of its name.
    if (result == "win" && Contains(analyticsConfig.DataSet().analyticsWinLevels, level))
        analytics.SendEventTo({AnalyticsAdapterType::Attribution}, "level_win_" + level.ToString());

    HotelLocationInfosProvider& hotels = locations.LocationInfosProvider();
    // A hotel counts as won when the level after this one is the first that repeats: if that is
    // 41, winning 40 sends the event.
    if (LocationInfoRef hotel = hotels.GetLocationInfo(level, true); hotel && result == "win") {
        LevelId next = level;
        ++next.level;
        if (next == hotel->FirstCycledLevel())
            analytics.SendEvent(
                "hotel_win", {{"hotel", hotels.GlobalLocation(level)}, {"hotel_name", hotel->Name}, {"global_level", level.GlobalLevel()}});
    }

    EventParameters boosters;
    for (const auto& [name, count] : usedBoosters.GetActivatedBoostersPerLevel()) boosters[LowerCase(name)] = count;
    boosters["result"] = result;
    boosters["attempt"] = attempt;
    boosters["wardrobe"] = GetEffectiveWardrobeBuffsCount();
    analytics.SendEvent("level_boosters", boosters);

    EventParameters orders;
    for (Order_Speed speed : {Order_Speed::FAST, Order_Speed::MEDIUM, Order_Speed::SLOW}) {
        // The speed becomes part of the key: FAST gives "fast_orders", "finish_double_fast" and
        // "start_double_fast".
        const std::string name = LowerCase(ToText(speed));
        orders[name + "_orders"] = singleOrders.GetCompletedOrdersCount(speed);
        orders["finish_double_" + name] = multiOrders.GetCompletedOrdersCount(speed);
        orders["start_double_" + name] = multiOrders.GetStartedOrdersCount(speed);
    }
    orders["expired_orders"] = singleOrders.ExpiredOrdersCount();
    orders["expired_double_oders"] = multiOrders.ExpiredOrdersCount();
    orders["result"] = result;
    // Only those who left at move-in. Those who left at move-out show up in LeavedGuests.
    orders["banished_guest"] = leftAtMoveIn;
    orders["attempt"] = attempt;
    orders["granprix_show"] = Format("1:{0}, 2:{1}", shows.TotalCompletedOrders(), doubleShows.TotalCompletedOrders());
    analytics.SendEvent("level_orders", orders);

    using enum ObjectiveType;
    EventParameters scores{{"result", result}};
    const std::pair<const char*, ObjectiveType> counted[] = {
        {"scores_gold", Gold},           {"scores_early_completion_gold", EarlyCompletionGold},
        {"scores_likes", Likes},         {"scores_smiles", Smile},
        {"scores_matches", MatchKey},    {"scores_keys", Key},
        {"scores_fireworks", Fireworks}, {"scores_pearl", Pearls}};
    for (const auto& [name, type] : counted) scores[name] = score.Score()[type];
    scores["attempt"] = attempt;
    // The features come last, so they can add to the scores above or replace them.
    for (const ILevelScore& each : scoresOfFeatures) each.UpdateLevelScoresParameter(scores);
    analytics.SendEvent("level_scores", scores);
    analytics.SendEvent("luggage_active", {{"count", maxLuggagesAtLevel}});
    // Has to stay last, as the events above still read the counters.
    ResetStats();
}

}
