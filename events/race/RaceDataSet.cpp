/*
 * Holds the tables a race runs by: maps, sprints, opponents, presents, rewards and skips. The
 * Describe methods name the fields of each row, the look-ups find rows for Race, and Check()
 * throws where the tables do not fit together. Rows are handed out as pointers into the
 * collections, so these must not change while a race uses them. Where nothing fits, the pointer is
 * null.
 */
#include "events/race/RaceDataSet.h"
#include "engine/Format.h"
#include <algorithm>
#include <set>

namespace velmora {

const std::string& RaceDataSet::SprintConfig::Reward(int place) const {
    // Static, because a reference to it is returned for a place outside 1 to 3.
    static const std::string none;
    const std::string* const rewards[] = {&ResultRewardForPlace_1, &ResultRewardForPlace_2, &ResultRewardForPlace_3};
    return place >= 1 && place <= 3 ? *rewards[place - 1] : none;
}

void RaceDataSet::SprintConfig::Describe(Fields& f) {
    f(FIELDS(SettingId, SprintNumber, ResultRewardForPlace_1, ResultRewardForPlace_2, ResultRewardForPlace_3));
}

void RaceDataSet::BotConfig::Describe(Fields& f) {
    f(FIELDS(SettingId, BotId, MinSprintNumber, WinLevelCount));
    // Named by hand, as the name in the data differs from that of the member.
    f("TimeIntervalTicks", TimeInterval);
    f(FIELDS(ChangeLevelProgressForFirstWin, ChangeLevelProgressForWinsCondition));
}

// Each kind of skip has its count in a column of its own; Race::Help() compares its counter with
// the one chosen here.
int RaceDataSet::SkippingProgressBotConfig::Target() const {
    switch (SkipperType) {
        case SkipperType::SessionLooseSkipper: return LoseLevelCountForSkipBotsProgress;
        case SkipperType::SessionWinsSkipper: return WinCountInRow;
        case SkipperType::SecondChanceSkipper: return SecondChanceCountForSkipBotsProgress;
        case SkipperType::BoostersSkipper: return UseBoosterCountForSkipBotsProgress;
    }
    return 0;
}

void RaceDataSet::SkippingProgressBotConfig::Describe(Fields& f) {
    f(FIELDS(SkipperType, SkipWinCount, LoseLevelCountForSkipBotsProgress, SecondChanceCountForSkipBotsProgress,
             UseBoosterCountForSkipBotsProgress, WinCountInRow));
}

void RaceDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(generalConfig, mapConfigCollection, sprintConfigCollection, intermediateRewardConfigCollection, rewardCollection,
             botConfigCollection, skippingProgressBotConfigCollection));
}

// Look-ups

template <class Row, class Fits> static const Row* FindRow(const std::vector<Row>& rows, Fits fits) {
    const auto found = std::ranges::find_if(rows, fits);
    return found == rows.end() ? nullptr : &*found;
}

const RaceDataSet::MapConfig* RaceDataSet::FindMap(int mapId) const {
    return FindRow(mapConfigCollection, [&](const MapConfig& map) { return map.MapId == mapId; });
}

// The map with the greatest SprintWinCount that the player has reached: of 0, 3 and 6, four won
// sprints choose 3. Of equal ones the first stays.
const RaceDataSet::MapConfig* RaceDataSet::ChooseMap(int wonSprints) const {
    const MapConfig* chosen = nullptr;
    for (const MapConfig& map : mapConfigCollection)
        if (map.SprintWinCount <= wonSprints && (!chosen || map.SprintWinCount > chosen->SprintWinCount)) chosen = &map;
    return chosen;
}

const RaceDataSet::SprintConfig* RaceDataSet::FindSprint(std::string_view settingId, int number) const {
    return FindRow(sprintConfigCollection,
                   [&](const SprintConfig& sprint) { return sprint.SettingId == settingId && sprint.SprintNumber == number; });
}

int RaceDataSet::HighestSprintNumber(std::string_view settingId) const {
    // Gives 1 even for a setting without sprints; Race::Begin() then finds no row and begins
    // nothing. Otherwise it keeps to the last row there is, so with 4 as the highest the sixth
    // sprint runs by row 4.
    int highest = 1;
    for (const SprintConfig& sprint : sprintConfigCollection)
        if (sprint.SettingId == settingId) highest = std::max(highest, sprint.SprintNumber);
    return highest;
}

std::vector<const RaceDataSet::BotConfig*> RaceDataSet::FindOpponents(std::string_view settingId, int sprintNumber) const {
    // Groups replace each other and do not add up. With opponents from sprint 1 and others from
    // sprint 4, sprint 3 has the first group and sprint 5 the second alone.
    int group = 0;
    for (const BotConfig& bot : botConfigCollection)
        if (bot.SettingId == settingId && bot.MinSprintNumber <= sprintNumber) group = std::max(group, bot.MinSprintNumber);
    std::vector<const BotConfig*> opponents;
    for (const BotConfig& bot : botConfigCollection)
        if (bot.SettingId == settingId && bot.MinSprintNumber == group) opponents.push_back(&bot);
    return opponents;
}

// Searches by the id alone, without the setting, which is why Check() wants ids that are unique
// over all settings.
const RaceDataSet::BotConfig* RaceDataSet::FindOpponent(int botId) const {
    return FindRow(botConfigCollection, [&](const BotConfig& bot) { return bot.BotId == botId; });
}

const CashData* RaceDataSet::FindReward(std::string_view id) const {
    return FindRow(rewardCollection, [&](const CashData& reward) { return reward.CashId == id; });
}

// A present belongs to a setting, a sprint, a map and a point at once. Null means that either its
// row or the reward named there is gone.
const CashData* RaceDataSet::FindPresent(const SprintConfig& sprint, int mapId, int level) const {
    const auto* row = FindRow(intermediateRewardConfigCollection, [&](const IntermediateRewardConfig& present) {
        return present.SettingId == sprint.SettingId && present.SprintNumber == sprint.SprintNumber && present.MapId == mapId &&
               present.Level == level;
    });
    return row ? FindReward(row->RewardId) : nullptr;
}

// What the data must keep to

void RaceDataSet::Check() const {
    // Throws, so Check() ends at the first thing that is wrong. `which` is auto because both
    // numbers and names are passed.
    auto refuse = [](std::string_view what, auto which, std::string_view why) {
        throw std::runtime_error(Format("{0} {1} of a race {2}", what, which, why));
    };
    // A map that is open with no won sprint is open to everybody, so ChooseMap() then finds one
    // for any count from 0 up.
    if (!ChooseMap(0)) refuse("the map", 1, "is not there for who has won no sprint");
    for (const MapConfig& map : mapConfigCollection)
        if (map.LevelCount < 1) refuse("the map", map.MapId, "has no way");
    // Ids start at 1 because a race uses -1 for the player and 0 for a present that nobody has.
    std::set<int> ids;
    for (const BotConfig& bot : botConfigCollection)
        if (bot.BotId < 1 || !ids.insert(bot.BotId).second) refuse("the opponent", bot.BotId, "has no id of his own");
    for (const SprintConfig& sprint : sprintConfigCollection) {
        if (FindOpponents(sprint.SettingId, sprint.SprintNumber).empty()) refuse("the setting", sprint.SettingId, "has no opponents");
        for (int place = 1; place <= 3; ++place)
            if (!FindReward(sprint.Reward(place))) refuse("the reward", sprint.Reward(place), "is not there");
    }
    // A present lies strictly between start and finish: on a way of 5 points, on 1 to 4. Race
    // leaves out saved presents beyond these limits, and at the finish there are the prizes.
    for (const IntermediateRewardConfig& present : intermediateRewardConfigCollection) {
        const MapConfig* map = FindMap(present.MapId);
        if (!map || present.Level < 1 || present.Level >= map->LevelCount)
            refuse("a present at point", present.Level, "lies beside its way");
        if (!FindReward(present.RewardId)) refuse("the reward", present.RewardId, "is not there");
    }
}

}
