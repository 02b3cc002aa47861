#pragma once
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"
#include <map>
#include <vector>

namespace velmora {

/// How opponents up to a place behave.
struct FakeLeaderboardParticipantConfig {
    int place = 0;               // from 0
    bool isFixedPlace = false;   // who begins there stays so, wherever he comes
    float maxScoreChance = 0;    // that a win brings all that the level has
    float loseChance = 0;
    int maxDailyScore = 0;   // also how far he may be ahead of the player

    void Describe(Fields& f);
};

/// Opponents for somebody who usually wins so much.
struct FakeLeaderboardParticipantsGroupConfig {
    int playerMinWinsPerDay = 0;
    std::vector<FakeLeaderboardParticipantConfig> participants;   // places rise

    const FakeLeaderboardParticipantConfig& GetConfig(int place) const;
    void Describe(Fields& f);
};

/// Spans are numbers of ticks.
struct LocalLeaderBoardConfig {
    std::int64_t onlineAttemptsInterval = 0;    // of their levels, while the player is there
    std::int64_t offlineAttemptsInterval = 0;   // while he is not, in the hours of the day
    int dayStartHour = 0, dayEndHour = 24;
    std::string maxScoreEvaloFormula;   // what a level can bring: of "difficulty", "doubleOrders" and "minScore"
    int targetRegion = 0, targetLocation = 0;
    int firstLevel = 0, firstCyclicLevel = 0, lastLevel = 0;
    int participantsCount = 1;   // with the player
    int levelMinScore = 0, levelScoreMultiplicity = 1;
    std::vector<FakeLeaderboardParticipantsGroupConfig> participantGroups;   // wins rise

    // They play less while the player has no luck.
    int playerMaxLoseStreak = 0;
    std::int64_t loseStreakAttemptsIntervalTicks = 0;
    std::int64_t hasNoLiveAttemptInterval = 0;
    std::int64_t pauseByOfferSpanTicks = 0, pauseBySecondChanceSpanTicks = 0;
    std::vector<std::string> observableOffersToPause;
    std::int64_t minSpanBeforeEndTicks = 0;   // then they win no more

    const FakeLeaderboardParticipantsGroupConfig& GetParticipantsGroupConfig(int averageWinsPerDay) const;
    const FakeLeaderboardParticipantsGroupConfig& GetParticipantsGroupConfig() const {
        return participantGroups[participantGroups.size() / 2];
    }
    int CalcMaxAvailableScore(bool isHard, int doubleOrders) const;

    void Describe(Fields& f);
    void Check() const;
};

struct PlaceReward {
    int place = 0;   // the last one that gets it
    CashData reward;
    void Describe(Fields& f);
};

/// What the places of a tournament bring.
struct LocalTournamentConfig {
    std::string tournamentId;   // the schedule's settingId
    std::vector<PlaceReward> leaderRewards;
    int minScore = 1;   // who has less gets no prize

    std::map<int, CashData> PlacePrizes() const;
    void Describe(Fields& f);
    void Check() const;
};

struct LocalLeaderBoardConfigProvider {
    struct KeyedConfig {
        std::string key;   // the schedule's settingId
        LocalLeaderBoardConfig config;
        void Describe(Fields& f) { f(FIELDS(key, config)); }
    };
    LocalLeaderBoardConfig defaultConfig;
    std::vector<KeyedConfig> configsList;

    const LocalLeaderBoardConfig& FindConfig(std::string_view key) const;
    void Describe(Fields& f) { f(FIELDS(defaultConfig, configsList)); }
};

/// Tournaments that the game runs by itself: who plays in them, and for what.
struct LocalTournamentModelConfig {
    LocalLeaderBoardConfigProvider leaderBoardConfigProvider;
    std::vector<LocalTournamentConfig> tournamentConfigs;   // the first one is for all that are not named

    const LocalTournamentConfig& FindTournamentConfig(std::string_view settingId) const;
    void Describe(Fields& f) { f(FIELDS(leaderBoardConfigProvider, tournamentConfigs)); }
    void Check() const;
};

}
