#pragma once
#include "core/files/PersistentDataProvider.h"
#include "events/quests/QuestContentProvider.h"
#include "events/quests/QuestFacade.h"
#include "messages/TournamentQuestData.h"
#include "tournaments/contest/Contest.h"
#include "tournaments/tasks/TournamentQuestConfig.h"

namespace velmora {

class TournamentQuestController;
class IProgressControllerFacade;
class TimeController;
class WinPlayerStatistic;

/// What belongs to the tasks of one contest.
struct ContestTasks {
    Shared<TournamentQuestData> PlayerState::*saved;
    PersistentDataFileName file;
    std::string_view extraTask;   // the name of its price
    std::string_view change;      // the event that tells of a task
    bool endWithCalculation;      // or with the contest
};

/// What the player has seen of his tasks: the next look goes on from there.
struct TournamentQuestPersistentData : PersistentDataBase {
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

/// What another member of the union does.
struct TaskOfMember {
    std::string questId, avatar, name;
    int progress = 0;
};

/// The engine of the tasks. It knows all that there are, so none that runs is lost; the day's list only says which may begin.
class TournamentQuestFacade : public QuestFacade {
public:
    explicit TournamentQuestFacade(TournamentQuestController& owner) : owner(owner) {}
    using QuestFacade::Clear;

private:
    QuestCoreData* Saved() const override;
    bool IsRewardTakenAtOnce() const override { return true; }
    /// While nobody would count its points a task waits; only its clock goes on.
    bool IsResting() const override;
    WalletFlowMessage GetRewardFlowMessage(const CashData& reward) override;

    TournamentQuestController& owner;
};

/// The pictures of the tasks. Race and regatta share them.
struct TournamentQuestContentProvider : QuestContentProvider {
    TournamentQuestContentProvider() : QuestContentProvider("tournament_quest_common", "TournamentQuestContentConfig") {}
};

/// A short list of tasks for each day of a contest. One runs at a time, with a clock, and pays points as soon as it is done.
///
/// A new list comes at midnight (UTC). The task that runs then goes on beside it, as it does while the game is closed.
class TournamentQuestController : public Object {
public:
    TournamentQuestController(Contest& contest, ContestTasks names, const TournamentQuestConfigBase& config);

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
    /// Where several gather points together: what the others do, as it was said last.
    virtual std::vector<TaskOfMember> GetTasksOfMembers() const { return {}; }
    virtual void AskForTasksOfMembers() {}
    int GetQuestCountByLeague(League league) const { return config.LimitOf(league); }

    // One task
    /// False while another one runs, or when it is not on the list.
    bool StartQuest(std::string_view questId);
    /// It counts as one of today's.
    void CancelQuest(std::string_view questId);
    /// Target and what is done of it, as whole numbers.
    std::pair<int, int> GetQuestProgress(const QuestData& quest);
    /// Its own time; no longer than the contest lasts.
    TimeSpan GetQuestRemainingTime(const QuestData& quest) const;
    TimeSpan GetTimeUntilNextReset() const;
    bool IsLastDay() const;   // no new ones come after today's

    // One more for crystals. It begins at once.
    bool HasAdditionalQuest();
    CashData AdditionalQuestCost() const;
    /// Opens the bank when the player can't pay.
    bool TryPayAdditionalQuestPool();

    /// What ended since the player last looked, and how far the running task was then.
    PersistentDataProvider<TournamentQuestPersistentData>& Seen() const { return seen; }
    void ForgetChange(std::string_view questId);
    int UnseenPoints() const;   // of tasks that are done

    // For testers
    QuestDifficulty CurrentQuestDifficulty() const;
    void DebugAddAllQuestsOnPool();
    void DebugDrawList() { DrawList(); }

    Contest& contest;
    const ContestTasks names;
    const TournamentQuestConfigBase& config;
    velmora::TournamentQuestFacade TournamentQuestFacade{*this};

private:
    friend class velmora::TournamentQuestFacade;
    TournamentQuestData& Saved() const;
    void OnStateLoaded();
    void OnOneSecondTick();
    void Refresh();
    bool IsListOver(ContestPhase phase) const;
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
    void SendTaskChange(const std::string& questId, std::string_view action);

    mutable PersistentDataProvider<TournamentQuestPersistentData> seen;
    bool isActive = false;
    IStateProvider& state = Inject();
    IProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    WinPlayerStatistic& wins = Inject();
    AnalyticsController& analytics = Inject();
};

struct RaceTournamentQuestController : TournamentQuestController {
    RaceTournamentQuestController();
};

/// The union is told which task its member does.
class RegataTournamentQuestController : public TournamentQuestController {
public:
    RegataTournamentQuestController();
    std::vector<TaskOfMember> GetTasksOfMembers() const override;
    void AskForTasksOfMembers() override;

private:
    void TellUnion();
    std::optional<std::string> told;   // not yet: the union may still see one that is over
};

}
