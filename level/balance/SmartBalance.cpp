/*
 * Works out how a level's numbers shift with a player's efficiency, and how that efficiency moves
 * once a level is over. GetBalancedVariables applies the shift and notes each number it sets in a
 * list, which TellVariables later reads to put changed values ahead of configured ones.
 * GetNextEfficiency gives the efficiency from which a later shift is worked out. Nothing is
 * remembered between calls: callers hand in rules, efficiency and outcome, and keep what comes
 * back.
 */
#include "level/balance/SmartBalance.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include <algorithm>
#include <charconv>
#include <cstdlib>

namespace velmora {

// Each name is both a column and the key looked up in the level's numbers, where only case is
// ignored. A spelling altered here, such as that of "ConcurentOrders", would no longer find its
// value.
static constexpr const char* ParameterSet[] = {"WaitTime",
                                               "ConcurentOrders",
                                               "GuestInitialWait",
                                               "Guestwait-1min",
                                               "Guestwait-1max",
                                               "Guestwait-2min",
                                               "Guestwait-2max",
                                               "Guestwait-3min",
                                               "Guestwait-3max",
                                               "GuestSpan-1",
                                               "GuestSpan-2",
                                               "UniqueGuestsInitialWait",
                                               "UniqueGuestWait-min",
                                               "UniqueGuestWait-max",
                                               "UniqueWaitTime",
                                               "MaximalConcurrentDoubleOrders"};

// The whole text has to be the number: "12" gives 12, while "12s", "+12", " 12" and a number too
// large for an int give 0.
static int WholeNumberOr0(const std::string& text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

BehaviorVariables GetBalancedVariables(const SmartBalanceLocationInfo& rules, int efficiency, const BehaviorVariables& base,
                                       std::vector<BalancedVariable>& changes) {
    BehaviorVariables balanced = base;
    if (efficiency == 0) return balanced;
    int rounds = 0;
    for (const PriorityData& each : rules.priorityDates) rounds = std::max(rounds, each.priority);
    if (rounds < 1) return Log::Error("Smart balance: nothing has a priority"), balanced;
    const int steps = std::abs(efficiency);
    OrderedMap<std::string, int> deltas;
    for (const PriorityData& each : rules.priorityDates) {
        // With priorities 1 to 3 and an efficiency of -5, each gets 5 / 3 = 1 step and the 2 left
        // over go to priorities 1 and 2, which makes 2, 2 and 1.
        const int own = steps / rounds + (steps % rounds >= each.priority ? 1 : 0);
        const auto rule = std::ranges::find(rules.parameterDates, each.variableId, &ParameterData::variableId);
        if (steps < each.priority || own < 1) continue;
        if (rule == rules.parameterDates.end()) Log::Error("Smart balance: nothing says how to change {0}", each.variableId);
        else deltas[each.variableId] += own * (efficiency > 0 ? rule->difDifficultyUp : rule->difDifficultyDown);
    }
    // Only ids with a rule have got into deltas, so the rule is found again here. Steps of an id
    // listed under several priorities are summed first, and the limits apply once to the sum.
    for (const auto& [id, delta] : deltas) {
        const auto rule = std::ranges::find(rules.parameterDates, id, &ParameterData::variableId);
        const int value = WholeNumberOr0(balanced.Get(id)) + delta;
        changes.push_back({id, value < rule->minStat ? rule->minStat : std::min(value, rule->maxStat)});
        balanced[id] = std::to_string(changes.back().value);
    }
    return balanced;
}

BehaviorVariables TellVariables(const SmartBalanceLocationInfo& rules, const BehaviorVariables& configured,
                                const std::vector<BalancedVariable>& changes) {
    BehaviorVariables told;
    for (const char* name : ParameterSet) told[name] = "null";
    for (const ParameterData& own : rules.parameterDates) told[own.variableId] = "null";
    for (auto& [name, value] : told) {
        const std::string lower = ToLower(name);
        const auto changed = std::ranges::find(changes, lower, [](const BalancedVariable& each) { return ToLower(each.id); });
        const auto usual = std::ranges::find(configured, lower, [](const auto& each) { return ToLower(each.key); });
        // The changed value goes first, then the configured one of exactly that name, then one
        // that differs in case only.
        if (changed != changes.end()) value = std::to_string(changed->value);
        else if (const std::string* exact = configured.Find(name)) value = *exact;
        else if (usual != configured.end()) value = usual->value;
    }
    return told;
}

int GetNextEfficiency(int efficiency, const LevelOutcome& level, int maxFailRate) {
    // With a baseDifficulty of 3, a win without help adds 2 at the first try, 1 at the second and
    // nothing from the third on.
    if (level.isWon) return level.hadHelp ? efficiency : efficiency + std::max(0, level.baseDifficulty - level.failsBefore - 1);
    // Has to come before the lowering: from 4, with a baseDifficulty of 2 and a maxFailRate of 5,
    // five losses in a row give 4, -1, -2, -3 and 0. A maxFailRate below 1 means no such reset,
    // and keeps the remainder from dividing by zero.
    if (maxFailRate >= 1 && level.failsNow % maxFailRate == 0) return 0;
    return level.failsNow >= level.baseDifficulty ? std::min(efficiency, 0) - 1 : efficiency;
}

}
