#pragma once
#include "core/time/WrittenTimeSpan.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What earns a skip: a won level on which the opponents stand still.
ENUM(SkipperType, SessionLooseSkipper, SessionWinsSkipper, SecondChanceSkipper, BoostersSkipper);

/// The rules of a race against invented opponents. An event runs several sprints, each by the rows of its setting and its number.
struct RaceDataSet : ConfigDataSet {
    struct GeneralConfig {
        int PlayersCount = 0;   // for who reads the file; the opponents are those of their list
        WrittenTimeSpan TimeForDisplayEndWindow;
        std::vector<ConditionContainer> LaunchConditions;   // for an event, and for each sprint
        void Describe(Fields& f) {
            f("PlayersCount, TimeForDisplayEndWindowTicks, LaunchConditions", PlayersCount, TimeForDisplayEndWindow, LaunchConditions);
        }
    };
    struct MapConfig {
        int MapId = 0, LevelCount = 0;   // the finish
        int SprintWinCount = 0;          // from so many won sprints on
        void Describe(Fields& f) { f(FIELDS(MapId, LevelCount, SprintWinCount)); }
    };
    struct SprintConfig {
        std::string SettingId;
        int SprintNumber = 0;   // from 1
        std::string ResultRewardForPlace_1, ResultRewardForPlace_2, ResultRewardForPlace_3;
        const std::string& Reward(int place) const;
        void Describe(Fields& f);
    };
    /// A present on the way, for who comes there first.
    struct IntermediateRewardConfig {
        std::string SettingId;
        int MapId = 0, SprintNumber = 0, Level = 0;
        std::string RewardId;
        void Describe(Fields& f) { f(FIELDS(SettingId, MapId, SprintNumber, Level, RewardId)); }
    };
    /// An opponent.
    struct BotConfig {
        std::string SettingId;
        int BotId = 0;                  // above 0, and his alone
        int MinSprintNumber = 0;        // a sprint has those of the highest one that it has reached
        int WinLevelCount = 0;          // with each so many wins of the player he goes on...
        WrittenTimeSpan TimeInterval;   // and by one point in so much time, while the game is closed; 0: never
        int ChangeLevelProgressForFirstWin = 0, ChangeLevelProgressForWinsCondition = 0;   // ...by so many points
        void Describe(Fields& f);
    };
    struct SkippingProgressBotConfig {
        velmora::SkipperType SkipperType{};
        int SkipWinCount = 0;   // what it earns
        int LoseLevelCountForSkipBotsProgress = 0, SecondChanceCountForSkipBotsProgress = 0, UseBoosterCountForSkipBotsProgress = 0;
        int WinCountInRow = 0;
        int Target() const;
        void Describe(Fields& f);
    };

    GeneralConfig generalConfig;
    std::vector<MapConfig> mapConfigCollection;
    std::vector<SprintConfig> sprintConfigCollection;
    std::vector<IntermediateRewardConfig> intermediateRewardConfigCollection;
    std::vector<CashData> rewardCollection;   // by their CashId
    std::vector<BotConfig> botConfigCollection;
    std::vector<SkippingProgressBotConfig> skippingProgressBotConfigCollection;

    const MapConfig* FindMap(int mapId) const;
    const MapConfig* ChooseMap(int wonSprints) const;
    const SprintConfig* FindSprint(std::string_view settingId, int number) const;
    int HighestSprintNumber(std::string_view settingId) const;
    std::vector<const BotConfig*> FindOpponents(std::string_view settingId, int sprintNumber) const;
    const BotConfig* FindOpponent(int botId) const;
    const CashData* FindReward(std::string_view id) const;
    /// What lies at a point of the way; null: nothing.
    const CashData* FindPresent(const SprintConfig& sprint, int mapId, int level) const;

    void Describe(Fields& f);
    /// Refuses a sprint that could not begin or end, and presents that nobody could be given.
    void Check() const;
};

}
