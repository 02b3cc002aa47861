/*
 * Sums up what a level would still have brought and turns it into text for the log. Add filters
 * the bonuses, each contribution carries its kind inside its Source path, and the info's ToString
 * uses that kind to total count and gold per group below the single lines.
 */
#include "level/early/EarlyLevelCompletionInfo.h"
#include "engine/Format.h"

namespace velmora {

bool MissedLevelBonuses::IsBonusObjective(ObjectiveType type) {
    using enum ObjectiveType;
    return type == Likes || type == Smile || type == Key || type == MatchKey || type == ScorePoints || type == Pearls;
}

void MissedLevelBonuses::Add(ObjectiveType type, int amount) {
    // Amounts of one type add up. Zero and negative ones leave no entry, so an empty map means
    // that nothing is missed.
    if (amount > 0 && IsBonusObjective(type)) amounts[type] += amount;
}

std::string EarlyLevelCompletionBonusContribution::Kind() const {
    // In "lifecycle/MoveIn/MoveInStandard" the slashes are at 9 and 16, so 6 characters are taken
    // from 10 on. Without a slash npos + 1 wraps to 0, and the whole Source is the kind.
    const std::size_t begin = Source.find('/') + 1;
    return Source.substr(begin, Source.find('/', begin) - begin);
}

std::string EarlyLevelCompletionBonusContribution::ToString() const {
    // Gold is told even when it is 0, the others only from 1 on.
    std::string text = Format("{0}: gold={1}", Source, Reward[ObjectiveType::Gold]);
    using enum ObjectiveType;
    const std::pair<const char*, ObjectiveType> told[] = {{"likes", Likes}, {"smiles", Smile}, {"keys", Key}, {"matchKeys", MatchKey}};
    for (const auto& [name, type] : told)
        if (Reward[type] >= 1) text += Format(", {0}={1}", name, Reward[type]);
    return text;
}

std::string EarlyLevelCompletionInfo::ToString() const {
    std::string text = Format("Extra bonus. IsEarlyVictory: {0}. Bonuses:\nCoins: {1} (gold={2}, doubleIncome={3})\n",
                              IsEarlyVictory ? "True" : "False", BonusCoins, BonusGold, DoubleIncomeApplied ? "x2" : "off");
    struct Kind {
        int count = 0, gold = 0;
    };
    OrderedMap<std::string, Kind> kinds;
    if (!BonusBreakdown.empty()) text += "BonusCoins breakdown:\n";
    for (const EarlyLevelCompletionBonusContribution& each : BonusBreakdown) {
        text += Format("  {0}\n", each.ToString());
        Kind& kind = kinds[each.Kind()];
        ++kind.count;
        kind.gold += each.Reward[ObjectiveType::Gold];
    }
    if (!BonusBreakdown.empty()) text += "BonusCoins by kind:\n";
    for (const auto& [name, kind] : kinds) text += Format("  {0}: count={1}, gold={2}\n", name, kind.count, kind.gold);
    for (const auto& [type, amount] : MissedBonuses.Enumerate()) text += Format("{0}: {1}\n", type, amount);
    return text;
}

}
