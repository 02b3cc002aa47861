#pragma once
#include "engine/message/Records.h"
#include "events/race/RaceDataSet.h"
#include <algorithm>
#include <array>
#include <optional>

namespace velmora {

/// How a sprint stands for the player. None: there is no sprint.
ENUM(SprintState, None, InProcess, Win, Lose);

/// What a sprint follows: the data, and the rows that the event of these days has in it.
struct RaceRules {
    const RaceDataSet& data;
    std::string settingId;
};

/// One who takes part, as he is saved.
struct Racer {
    int id;            // below 0: the player
    int& level;        // how far he is
    int& order;        // which one he was to come there; -1: he has just come
    int& shownLevel;   // where the player saw him last
    int* shownOrder;   // null: that is not kept
    bool IsPlayer() const { return id < 0; }
};

/// A present for who comes first, as it is saved.
struct RacePresent {
    int at;                   // which place at the finish, or which point of the way
    const CashData* reward;   // null: it left the data
    int& racerId;             // who has it; 0: nobody yet
    bool& isReached;
    bool& isReceived;   // he has been given it
    bool IsPending() const { return isReached && !isReceived; }
};

/// One sprint of a race against invented opponents: its rules, over the saved message. The player goes on with each won level, the
/// opponents as their rows say; the first three at the finish have a prize each.
///
/// It keeps nothing itself: `Race(sprint, rules).Win();`. Both PetShowSprintData and SprintData are such messages.
class Race {
public:
    static constexpr int Places = 3, PlayerId = -1;

    /// A new sprint, without faces and names; null where the data has none for who has won so many.
    template <class Sprint> static Shared<Sprint> Begin(const RaceRules& rules, int serialNumber, int wonSprints);
    template <class Sprint> Race(Sprint& sprint, const RaceRules& rules);
    Race(Race&&) = default;
    /// False while the data lacks what it runs by. It then rests, and must not be asked for anything else.
    bool IsSound() const { return map && config && player && racers.size() > 1 && prizes.size() == Places; }

    // What happens. Judge() comes after each of them.
    void EndLevel(bool isWon);     // one that counts: earned skips, then the opponents, then the player
    void Help(SkipperType kind);   // a second chance, a booster
    void Away(TimeSpan time);      // the game was closed for so long
    /// For testers: the ship, the pet goes there.
    void Put(int racerId, int level);
    /// Gives away what was reached. `isTimeOver`: nobody goes on any more.
    void Judge(bool isTimeOver);
    /// It isn't over yet: only a clock that was ahead had ended it.
    void GoOnInTime() { isFinished = isFinished && IsRun(); }

    // How it stands
    SprintState State() const;
    bool IsRun() const;   // to its end; what time has stopped is finished, too
    int Finish() const { return map->LevelCount; }
    int Number() const { return config->SprintNumber; }
    const std::vector<Racer>& Racers() const { return racers; }   // the player first
    const Racer& Player() const { return *player; }
    /// From the first to the last: further on, there earlier, the player, the list's order.
    std::vector<const Racer*> Ranking() const { return Rank(false); }
    std::vector<const Racer*> ShownRanking() const { return Rank(true); }
    int Place(const Racer& racer) const;   // from 1
    bool HasMoved() const { return WayToShow() > 0; }
    /// The most points that anybody has gone since the player looked.
    int WayToShow() const;
    /// He has seen how everybody who was behind went on by one.
    void MarkSeen();
    /// There is something to be seen: somebody has gone on, or has a prize that he hasn't been given.
    bool HasNews() const { return HasMoved() || std::ranges::any_of(prizes, &RacePresent::IsPending); }
    const std::vector<RacePresent>& Prizes() const { return prizes; }   // by their places
    const std::vector<RacePresent>& PresentsOnTheWay() const { return presents; }
    /// All that the player has reached and not been given.
    std::vector<const RacePresent*> Owed() const;
    /// After which time away the first opponent passes the player; none: never.
    std::optional<TimeSpan> UntilOvertaken() const;

    int& skips;         // how many won levels the opponents will stand still for
    int& earnedSkips;   // those that join them with the next win

private:
    struct Opponent {
        std::size_t racer;
        const RaceDataSet::BotConfig* config;   // null: he left the data, and stands still
        int& playerWins;
    };
    void GoOn(Racer& racer, int points);
    void OpponentsGoOn();
    bool HasPrize(const Racer& racer) const;
    void SendBackWhoFindsNoPlace();
    void NoteArrivals();
    void GivePrizes();
    std::vector<const Racer*> Rank(bool asShown) const;

    const RaceDataSet& data;
    const RaceDataSet::MapConfig* map;
    const RaceDataSet::SprintConfig* config;
    std::vector<Racer> racers;
    std::vector<Opponent> opponents;
    std::vector<RacePresent> prizes, presents;
    Racer* player = nullptr;
    bool& isFinished;
    std::array<int*, 4> helped;   // by SkipperType: how often since it last earned a skip
};

template <class Sprint>
Race::Race(Sprint& sprint, const RaceRules& rules)
    : skips(sprint.skipData.OrNew().skipWinCount),
      earnedSkips(sprint.skipData->skipWinCountEarnedInLevel),
      data(rules.data),
      map(data.FindMap(sprint.mapId)),
      config(data.FindSprint(rules.settingId, sprint.sprintNumber)),
      isFinished(sprint.isFinished),
      helped{&sprint.skipData->numberLoseLevelsInRow, &sprint.skipData->numberWinsLevelsInRow,
             &sprint.skipData->numberOfBoughtSecondChances, &sprint.skipData->numberOfUsedBoosters} {
    for (auto& saved : sprint.players) {
        int* shownOrder = nullptr;
        if constexpr (requires { saved.lastDisplayPlaceLevelOrder; }) shownOrder = &saved.lastDisplayPlaceLevelOrder;
        racers.push_back({saved.id, saved.sprintLevel, saved.placeLevelOrder, saved.lastDisplaySprintLevel, shownOrder});
    }
    for (Racer& racer : racers)
        if (racer.IsPlayer()) player = &racer;
    for (auto& saved : sprint.bots)
        if (const int racer = sprint.players.FindIndex([&](auto& one) { return one.id == saved.playerDataId; }); racer >= 0)
            opponents.push_back({std::size_t(racer), data.FindOpponent(saved.botConfigId), saved.playerWinLevelCount});
    if (!map || !config) return;
    for (Racer& racer : racers) {   // the way may be shorter now
        racer.level = std::clamp(racer.level, 0, Finish());
        racer.shownLevel = std::clamp(racer.shownLevel, 0, racer.level);
    }
    for (auto& saved : sprint.resultRewards)
        if (saved.winPlace == int(prizes.size()) + 1)
            prizes.push_back(
                {saved.winPlace, data.FindReward(config->Reward(saved.winPlace)), saved.playerId, saved.isReached, saved.isRewardReceived});
    if constexpr (requires { sprint.intermediateRewards; })
        for (auto& saved : sprint.intermediateRewards)
            if (saved.sprintLevel > 0 && saved.sprintLevel < Finish())
                presents.push_back({saved.sprintLevel, data.FindPresent(*config, map->MapId, saved.sprintLevel), saved.playerId,
                                    saved.isReached, saved.isRewardReceived});
}

template <class Sprint> Shared<Sprint> Race::Begin(const RaceRules& rules, int serialNumber, int wonSprints) {
    const int number = std::min(serialNumber, rules.data.HighestSprintNumber(rules.settingId));
    const RaceDataSet::MapConfig* map = rules.data.ChooseMap(wonSprints);
    const auto opponents = rules.data.FindOpponents(rules.settingId, number);
    if (!map || !rules.data.FindSprint(rules.settingId, number) || opponents.empty()) return {};
    auto sprint = New<Sprint>();
    sprint->sprintNumber = number;
    sprint->mapId = map->MapId;
    sprint->skipData.OrNew();
    auto add = [&](int id) {
        auto& racer = sprint->players.Add();
        racer.id = id;
        racer.placeLevelOrder = -1;
    };
    add(PlayerId);
    for (const RaceDataSet::BotConfig* row : opponents) {
        add(row->BotId);
        auto& opponent = sprint->bots.Add();
        opponent.botConfigId = opponent.playerDataId = row->BotId;
    }
    for (int place = 1; place <= Places; ++place) sprint->resultRewards.Add().winPlace = place;
    if constexpr (requires { sprint->intermediateRewards; })
        for (const auto& present : rules.data.intermediateRewardConfigCollection)
            if (present.SettingId == rules.settingId && present.MapId == map->MapId && present.SprintNumber == number)
                sprint->intermediateRewards.Add().sprintLevel = present.Level;
    return sprint;
}

}
