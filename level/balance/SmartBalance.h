#pragma once
#include "state/objectives/SmartBalanceInfo.h"

namespace velmora {

using BehaviorVariables = OrderedMap<std::string, std::string>;

/// One number of a level that was changed.
struct BalancedVariable {
    std::string id;
    int value = 0;
};

/// A level's numbers for somebody whose efficiency that is: as many steps as it says, shared out by their priority. Above 0 the level
/// becomes harder, below it easier. What was changed is added to `changes`.
BehaviorVariables GetBalancedVariables(const SmartBalanceLocationInfo& rules, int efficiency, const BehaviorVariables& base,
                                       std::vector<BalancedVariable>& changes);

/// What the table of those who balance levels tells of a level's numbers: the same columns each time, with "null" for what the level has
/// not got, then the hotel's own ones.
BehaviorVariables TellVariables(const SmartBalanceLocationInfo& rules, const BehaviorVariables& configured,
                                const std::vector<BalancedVariable>& changes);

/// How a level has gone, as far as it tells something about the player.
struct LevelOutcome {
    bool isWon = false;
    bool hadHelp = false;     // a booster, or a second chance
    int baseDifficulty = 1;   // so many tries are usual
    int failsBefore = 0;      // in a row in that hotel
    int failsNow = 0;
};

/// Quick wins without help raise it, losses beyond what is usual lower it: from 0 at most, so that help comes at once, however well he
/// did before.
int GetNextEfficiency(int efficiency, const LevelOutcome& level, int maxFailRate);

}
