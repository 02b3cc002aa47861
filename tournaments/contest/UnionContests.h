#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "tournaments/contest/Contest.h"

namespace velmora {

class SuperHardLevelController;
class UnionController;
struct Level_End;
struct LevelInfo;

struct UnionsTournamentSettingsData {
    LevelId UnlockLevel;
    int DefaultLevelCups = 0, HardLevelCups = 0;   // for a won level
    void Describe(Fields& f) { f(FIELDS(UnlockLevel, DefaultLevelCups, HardLevelCups)); }
};
struct UnionsTournamentSettingsDataSet : ConfigDataSet {
    UnionsTournamentSettingsData UnionsTournamentSettings;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(UnionsTournamentSettings));
    }
};
struct RegataSettingsDataSet : UnionsTournamentSettingsDataSet {};

/// A contest in which unions meet. The members gather its points together.
class UnionContest : public Contest {
protected:
    explicit UnionContest(ContestRow row);
    UnionController& unions = Inject();

private:
    void OnUnionMayChange();
    std::string home;
};

/// What won levels are worth to the union.
ENUM(TournamentGoalType, Unknown, Cleaning, Likes, Cups, Smiles, Keys);
TournamentGoalType GoalOf(const ContestState& state);
std::string GoalPicture(TournamentGoalType goal);

/// Won levels of the newest hotel count, each by the goal of the week.
class UnionsTournamentController : public UnionContest {
public:
    UnionsTournamentController();

    TournamentGoalType Goal() const;
    int GetLevelEndScoreByGoal(TournamentGoalType goal, const Level_End& level) const;
    /// What the player's next level can bring, about.
    int GetApproximateMaxScoreByGoal(TournamentGoalType goal) const;

private:
    void HandleLevelEnd(const Level_End& level);
    int Cups(const LevelInfo& level) const;
    int Doubled(int score, const LevelInfo& level) const;

    SuperHardLevelController& superHard = Inject();
    AnalyticsController& analytics = Inject();
};

/// A task that a member does.
struct RegataQuestRequestData {
    std::string Id;
    float Progress = 0;
    void Describe(Fields& f) { f(FIELDS(Id, Progress)); }
};
struct RegataQuestResponseData {
    std::string Id, UserId;
    float Progress = 0;
    void Describe(Fields& f) { f(FIELDS(Id, UserId, Progress)); }
};
struct RegataGetQuestsPayload {
    std::string UnionId, UserId;
    void Describe(Fields& f) { f(FIELDS(UnionId, UserId)); }
};
struct RegataGetQuestsResponse {
    std::vector<RegataQuestResponseData> Quests;
    void Describe(Fields& f) { f(FIELDS(Quests)); }
};
struct RegataUpdateQuestsPayload {
    std::string UnionId;
    std::vector<RegataQuestRequestData> Quests;
    void Describe(Fields& f) { f(FIELDS(UnionId, Quests)); }
};

/// The union's yacht is driven by the tasks of its members, who see what the others do.
class RegataTournamentController : public UnionContest {
public:
    RegataTournamentController();

    /// As they were told last.
    const std::vector<RegataQuestResponseData>& ServerActiveQuestsCache() const { return others; }
    Task<> TryUpdateServeActiveQuests();
    /// Nothing when the player does none. While one report is under way only the newest waits.
    void UpdatePlayerQuests(std::vector<RegataQuestRequestData> quests);

private:
    Task<> AskTasks();
    void TellIfNew();
    Task<> Tell();

    std::vector<RegataQuestResponseData> others;
    std::vector<RegataQuestRequestData> toTell;
    bool hasNews = false;
    Task<> telling, asking;
    ServerCalls taskCalls;
};

}
