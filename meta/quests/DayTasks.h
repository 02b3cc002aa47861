#pragma once
#include "core/IStateProvider.h"
#include "core/files/PersistentDataProvider.h"
#include "messages/TournamentQuestData.h"
#include "meta/quests/QuestFacade.h"
#include "meta/quests/QuestPool.h"

namespace velmora {

class DayTasks;
class ProgressControllerFacade;
struct QuestsExpeditionCompletedStatistic;
class WinPlayerStatistic;

struct DayTasksRules {
    int additionalQuestCostCrystals = 0;
    bool useAllPaidQuestInPool = false;   // no limit, and any of them may come
    int additionalQuestLimit = 0;         // a day
    int cohortActiveDaysCount = 0;
    void Describe(Fields& f) { f(FIELDS(additionalQuestCostCrystals, useAllPaidQuestInPool, additionalQuestLimit, cohortActiveDaysCount)); }
};

/// All tasks of a feature, and how a day's list is drawn from them.
struct DayTasksConfig {
    DayTasksRules rules;
    std::vector<QuestData> questData;
    std::vector<velmora::QuestDifficultyItem> questDifficultyItem;
    CohortsConfigCollection winPlayerCohortsConfig, questsExpeditionCohortsConfig;

    const QuestData* Find(std::string_view questId) const;
};

/// What the player has seen of his tasks: the next look goes on from there.
struct DayTasksPersistentData : PersistentDataBase {
    static constexpr int LocalVersion = 0;

    struct QuestChangeData {
        std::string questId;
        QuestStatus status{};
        void Describe(Fields& f) { f(FIELDS(questId, status)); }
    };
    std::vector<QuestChangeData> shownQuestDeactivations;   // ended, and not shown yet
    int oldCurrentQuestProgress = 0;                        // of the running one
    int dailyLimitDropAmount = 0;                           // lists that were drawn, ever
    void Describe(Fields& f) { f(FIELDS(shownQuestDeactivations, oldCurrentQuestProgress, dailyLimitDropAmount)); }
};

/// The engine of the tasks. It knows all that there are, so none that runs is lost; the day's list only says which may begin.
class DayTasksFacade : public QuestFacade {
public:
    explicit DayTasksFacade(DayTasks& owner) : owner(owner) {}
    using QuestFacade::Clear;

private:
    QuestCoreData* Saved() const override;
    bool IsRewardTakenAtOnce() const override { return true; }
    /// While nobody would count its points a task waits; only its clock goes on.
    bool IsResting() const override;
    WalletFlowMessage GetRewardFlowMessage(const CashData& reward) override;

    DayTasks& owner;
};

/// A short list of tasks for each day. One runs at a time, with a clock, and pays as soon as it is done.
///
/// A new list comes at midnight (UTC). The task that runs then goes on beside it, as it does while the game is closed. A feature derives
/// from it and says until when there are tasks, how many a day, and what is reported.
class DayTasks : public Object {
public:
    /// There is a list, and tasks may begin.
    bool IsActivate() const { return isActive; }
    /// The list, a task, how far one is.
    CallbackList<> OnChanged;

    // The list of today
    std::vector<const QuestData*> GetAvailableQuestsConfigs();   // they may begin
    std::vector<QuestRuntime*> GetTakenQuests() const;           // the one that runs, and those that are over
    QuestRuntime* GetActiveQuest() const;
    int GetUsedQuestCount(QuestPoolType pool) const;           // over, however they ended
    int GetCurrentPoolQuestCount(QuestPoolType pool) const;    // of so many
    bool QuestsAreOver();                                      // none runs and none may begin
    const List<FinishedQuestData>& GetArchiveQuests() const;   // of the last day with a list

    // One task
    /// False while another one runs, or when it is not on the list.
    bool StartQuest(std::string_view questId);
    /// It counts as one of today's.
    void CancelQuest(std::string_view questId);
    /// Target and what is done of it, as whole numbers.
    std::pair<int, int> GetQuestProgress(const QuestData& quest);
    /// Its own time; no longer than there are tasks.
    TimeSpan GetQuestRemainingTime(const QuestData& quest) const;
    TimeSpan GetTimeUntilNextReset() const;
    bool IsLastDay() const;   // no new ones come after today's

    // One more for crystals. It begins at once.
    bool HasAdditionalQuest();
    CashData AdditionalQuestCost() const;
    /// Opens the bank when the player can't pay.
    bool TryPayAdditionalQuestPool();

    /// What ended since the player last looked, and how far the running task was then.
    PersistentDataProvider<DayTasksPersistentData>& Seen() const { return seen; }
    void ForgetChange(std::string_view questId);

    // For testers
    QuestDifficulty CurrentQuestDifficulty() const;
    void DebugAddAllQuestsOnPool();
    void DebugDrawList() { DrawList(); }

    const DayTasksConfig& config;
    DayTasksFacade quests{*this};

protected:
    struct Names {
        Shared<TournamentQuestData> PlayerState::*saved;
        std::string_view file;
        std::string_view extraTask;   // the name of its price
        std::string_view source;      // of what a task pays, in reports
    };
    DayTasks(Names names, const DayTasksConfig& config);
    /// To be called when one of these answers changes; once a second it is asked anyway.
    void Refresh();
    bool IsListOlderThan(DateTime start) const;

    /// Over: the list goes. Resting: all stays as it is, and nothing counts.
    enum class Time { Over, Resting, Running };
    virtual Time Now() const = 0;
    virtual TimeSpan TimeLeft() const = 0;
    struct Wanted {
        int tasks = 0;   // a day
        std::vector<QuestThemeRequirement> themes;
    };
    virtual Wanted TodaysList() const = 0;
    virtual bool IsListKnown() const { return true; }   // it can be drawn
    virtual void Report(const QuestData& quest, std::string_view action) = 0;

private:
    friend class DayTasksFacade;
    TournamentQuestData& Saved() const;
    void OnStateLoaded();
    void OnOneSecondTick();
    void End();
    void EndDay();
    void DrawList();
    bool IsOnList(std::string_view questId) const;
    std::string Today() const;
    QuestDraw MakeDraw(QuestPoolType pool) const;
    const QuestData* CalcAdditionalQuest() const;
    void NoteEnd(const std::string& questId, QuestStatus status);
    void OnQuestAdded(const std::string& questId, bool isRestart);
    void OnQuestCompleted(const std::string& questId);
    void OnQuestFailed(const std::string& questId, QuestEndReason reason);
    void Tell(const std::string& questId, std::string_view action);

    const Names names;
    mutable PersistentDataProvider<DayTasksPersistentData> seen;
    bool isActive = false;
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    WinPlayerStatistic& wins = Inject();
    QuestsExpeditionCompletedStatistic& islandQuests = Inject();
};

}
