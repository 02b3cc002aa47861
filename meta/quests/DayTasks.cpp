/*
 * Draws a list of tasks for each day, lets one of them run and archives what has ended. Each
 * second, and after a load, Refresh asks the feature for its Time and then ends the list, draws a
 * new one or leaves it. Tasks begin through StartQuest or TryPayAdditionalQuestPool; the signals
 * of quests come back to the OnQuest methods, which report them and note in seen what the player
 * has yet to be shown. The list, its date and the archive live in the player state, apart from
 * those notes.
 */
#include "meta/quests/DayTasks.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeLeft.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "state/conditions/ConditionComparer.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/stats/PlayerStatistics.h"
#include "state/wallet/WalletController.h"
#include "ui/PayOrShowBank.h"
#include <algorithm>
#include <cmath>

namespace velmora {

const QuestData* DayTasksConfig::Find(std::string_view questId) const { return FindBy(questData, questId, &QuestData::id); }

QuestCoreData* DayTasksFacade::Saved() const { return &owner.Saved().questData.OrNew(); }
// Over counts as resting too, not only Resting itself.
bool DayTasksFacade::IsResting() const { return owner.Now() != DayTasks::Time::Running; }
WalletFlowMessage DayTasksFacade::GetRewardFlowMessage(const CashData& reward) { return {std::string(owner.names.source), reward.CashId}; }

// The config is kept by reference and the names as views, so both must outlive this object.
DayTasks::DayTasks(Names names, const DayTasksConfig& config) : config(config), names(names), seen(names.file) {
    Ticker& ticker = Inject();
    Listen<&DayTasks::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<State_Loaded, &DayTasks::OnStateLoaded>();
    Listen<&DayTasks::OnQuestAdded>(quests.QuestAddedSignal);
    Listen<&DayTasks::OnQuestCompleted>(quests.QuestCompletedSignal);
    Listen<&DayTasks::OnQuestFailed>(quests.QuestFailedSignal);
    Listen<&DayTasks::OnChanged>(quests.QuestConditionChangedSignal);
}

// The year comes first and the widths are fixed, so comparing the texts compares the days: month
// 09 sorts before month 10.
static std::string DayOf(DateTime time) { return time.ToText("yyyy-MM-dd"); }

// The feature names the member of the player state, so each one can keep its tasks in a record of
// its own.
TournamentQuestData& DayTasks::Saved() const { return (state.State().*names.saved).OrNew(); }

/// The save may be another one, whose tasks go on. Nobody is told how those of the old one ended.
void DayTasks::OnStateLoaded() {
    quests.Clear();
    isActive = false;
    // A note stays only if this save also knows its task as ended, in the archive or among the
    // tasks of today.
    std::erase_if(seen.Data().shownQuestDeactivations, [this](const auto& change) {
        const auto isIt = [&](const FinishedQuestData& ended) { return ended.id == change.questId; };
        return !Saved().archiveQuests.Find(isIt) && !quests.IsQuestCompletedOrFailed(change.questId);
    });
    Refresh();
}

void DayTasks::OnOneSecondTick() {
    Refresh();
    quests.TickTimerUpdate();
}

/// What the feature and the calendar ask for.
void DayTasks::Refresh() {
    if (!progress.IsReady()) return;
    if (quests.QuestConfigs().empty()) {
        std::vector<const QuestData*> all;
        for (const QuestData& quest : config.questData) all.push_back(&quest);
        quests.SetQuestConfigs(all);   // what runs goes on, and what ran out meanwhile ends now
    }
    const Time now = Now();
    if (now == Time::Over) End();
    const bool isRunning = now == Time::Running;
    // Any other date than today's calls for a new list, also an later one after the clock was set
    // back. A list that isn't known yet leaves the old one standing.
    if (isRunning && IsListKnown() && (Saved().questPoolIds.empty() || Saved().dailyResetLastDate != Today())) DrawList();
    if (std::exchange(isActive, isRunning && !Saved().questPoolIds.empty()) == isActive) return;
    quests.CheckAllQuestsCondition();   // what was done while they rested
    OnChanged();
}

bool DayTasks::IsListOlderThan(DateTime start) const { return Saved().dailyResetLastDate < DayOf(start); }
std::string DayTasks::Today() const { return DayOf(time.DateTimeNowUtc()); }
TimeSpan DayTasks::GetTimeUntilNextReset() const { return LeftOfToday(time); }
// With 5 hours of tasks left and 6 until midnight no further list can come.
bool DayTasks::IsLastDay() const { return TimeLeft() <= GetTimeUntilNextReset(); }

// The list

void DayTasks::End() {
    // Refresh comes here every second while the time is over; an empty list means that all is done
    // already.
    if (Saved().questPoolIds.empty()) return;
    // This archives what has ended, so the loop below meets only tasks that have not, and fails
    // those.
    EndDay();
    for (QuestRuntime* quest : GetTakenQuests()) {
        // A copy, because the id is still needed after the task has been failed.
        const std::string id = quest->Id();
        quests.FailQuest(id, QuestEndReason::ResetPool);
        quests.ResetQuest(id);
    }
    Saved().questPoolIds.clear();
    seen.Data().shownQuestDeactivations.clear();
    seen.Set(&DayTasksPersistentData::oldCurrentQuestProgress, 0);
    StateChangedEvent::Fire();
    OnChanged();
}

/// What is over goes to the archive and may come again. The task that runs stays.
void DayTasks::EndDay() {
    // With A completed, B running and C never begun, the archive holds A alone afterwards and the
    // list B alone. C is dropped without a trace and may be drawn again.
    TournamentQuestData& saved = Saved();
    saved.archiveQuests.clear();
    for (QuestRuntime* quest : quests.GetQuestsByStatus({QuestStatus::Completed, QuestStatus::Failed})) {
        const std::string id = quest->Id();
        FinishedQuestData& archived = saved.archiveQuests.Add();
        archived.id = id;
        archived.status = quest->Status();
        quests.ResetQuest(id);
    }
    saved.questPoolIds.clear();
    // The finished ones were reset above, so what is still taken is what goes on.
    for (QuestRuntime* quest : GetTakenQuests()) saved.questPoolIds.Add(quest->Id());
    saved.addedAdditionalQuestCount = 0;
    saved.dailyResetLastDate = Today();
}

void DayTasks::DrawList() {
    // Must come before MakeDraw, which reads the archive and the list that this leaves behind. A
    // task that goes on is kept on top of the drawn ones: with 3 wanted, the list can hold 4.
    EndDay();
    QuestDraw draw = MakeDraw(QuestPoolType::Free);
    Saved().questDifficulty = ToText(draw.difficulty);
    for (const QuestData* quest : CalculateQuestPool(draw)) Saved().questPoolIds.Add(quest->id);
    seen.Set(&DayTasksPersistentData::dailyLimitDropAmount, seen.Data().dailyLimitDropAmount + 1);
    StateChangedEvent::Fire();
    OnChanged();
}

/// Those that are on the list already don't come again; those of yesterday only when there are no others.
QuestDraw DayTasks::MakeDraw(QuestPoolType pool) const {
    const Wanted wanted = TodaysList();
    QuestDraw draw;
    for (const QuestData& quest : config.questData)
        if (quest.poolType == pool && !IsOnList(quest.id)) draw.quests.push_back(&quest);
    for (const QuestThemeRequirement& theme : wanted.themes)
        if (theme.poolType == pool) draw.themes.push_back(theme);
    // Unless the rules allow every paid task, only those whose theme is asked for today remain;
    // with no paid theme today, none does.
    if (pool == QuestPoolType::Paid && !config.rules.useAllPaidQuestInPool)
        std::erase_if(draw.quests, [&](const QuestData* quest) {
            return !std::ranges::count(draw.themes, quest->theme, &QuestThemeRequirement::theme);
        });
    for (const FinishedQuestData& quest : Saved().archiveQuests) draw.used.push_back(quest.id);
    const int days = config.rules.cohortActiveDaysCount;
    // The averages of wins and of island quests over the same number of days each pick a cohort,
    // and the two cohorts together pick the difficulty.
    draw.difficulty =
        CalculateQuestDifficulty(config.questDifficultyItem, config.winPlayerCohortsConfig.TryGetCohortId(wins.GetAverageValue(days)),
                                 config.questsExpeditionCohortsConfig.TryGetCohortId(islandQuests.GetAverageValue(days)));
    // A paid draw is for a single extra task, however many the day's list wants.
    draw.maxQuests = pool == QuestPoolType::Free ? wanted.tasks : 1;
    return draw;
}

bool DayTasks::IsOnList(std::string_view questId) const { return Contains(Saved().questPoolIds, questId); }

std::vector<const QuestData*> DayTasks::GetAvailableQuestsConfigs() {
    std::vector<const QuestData*> available;
    if (!isActive) return available;
    for (const QuestData& quest : config.questData)
        if (IsOnList(quest.id) && quests.AvailableQuestsConfig(quest)) available.push_back(&quest);
    return available;
}

std::vector<QuestRuntime*> DayTasks::GetTakenQuests() const { return quests.GetAllQuests(); }

QuestRuntime* DayTasks::GetActiveQuest() const {
    const std::vector<QuestRuntime*> active = quests.GetQuestsByStatus({QuestStatus::Active});
    return active.empty() ? nullptr : active.front();
}

int DayTasks::GetUsedQuestCount(QuestPoolType pool) const {
    // EndDay resets finished tasks, so these are the ones that ended since the last list was
    // drawn.
    return int(std::ranges::count_if(quests.GetQuestsByStatus({QuestStatus::Completed, QuestStatus::Failed}),
                                     [&](QuestRuntime* quest) { return quest->SourceData().poolType == pool; }));
}

int DayTasks::GetCurrentPoolQuestCount(QuestPoolType pool) const {
    // For paid tasks the answer is 1 whatever the list holds, as they are offered one at a time.
    if (pool != QuestPoolType::Free) return 1;
    const auto isMeant = [&](const QuestData& quest) { return quest.poolType == pool && IsOnList(quest.id); };
    return int(std::ranges::count_if(config.questData, isMeant));
}

// While the feature is not active nothing is available, so this is true then unless a task is
// still running.
bool DayTasks::QuestsAreOver() { return !GetActiveQuest() && GetAvailableQuestsConfigs().empty(); }
const List<FinishedQuestData>& DayTasks::GetArchiveQuests() const { return Saved().archiveQuests; }

// One task

bool DayTasks::StartQuest(std::string_view questId) {
    const QuestData* quest = config.Find(questId);
    if (!isActive || !quest || !IsOnList(questId) || GetActiveQuest() || !quests.AvailableQuestsConfig(*quest)) return false;
    quests.RunQuest(*quest);
    // Asks the engine whether the task is really there now, instead of taking the start for
    // granted.
    return quests.TryGetQuest(questId);
}

void DayTasks::CancelQuest(std::string_view questId) { quests.FailQuest(questId, QuestEndReason::UserCanceled); }

std::pair<int, int> DayTasks::GetQuestProgress(const QuestData& quest) {
    // Converting an infinite or far too large double to int is undefined, so the amount is bounded
    // first: 2.9 gives 2, -5 gives 0, and infinity gives 0.
    const auto whole = [](double amount) { return std::isfinite(amount) ? int(std::clamp(amount, 0.0, 1e9)) : 0; };
    if (const ConditionAmount amount = quests.GetQuestProgress(quest.id); amount.target > 0)
        return {whole(amount.target), whole(amount.current)};
    // A task without progress of its own shows the target from its config and nothing done;
    // without a single condition both are 0.
    const ConditionData* condition = quest.GetSingleCondition();
    return {condition ? whole(ConditionComparer::GetTargetAmount(*condition)) : 0, 0};
}

TimeSpan DayTasks::GetQuestRemainingTime(const QuestData& quest) const {
    const TimeSpan allLeft = TimeLeft();
    // A timer of 0 or less means no clock of its own. Otherwise the shorter time wins: a task of
    // 7200 seconds that has not begun shows 3600 when the feature has only 3600 left.
    if (quest.timer <= 0) return allLeft;
    const QuestRuntime* running = quests.TryGetQuest(quest.id);
    const bool isRunning = running && running->Status() == QuestStatus::Active;
    return std::min(allLeft, isRunning ? quests.GetQuestRemainingTime(*running) : TimeSpan::FromSeconds(quest.timer));
}

// One more

const QuestData* DayTasks::CalcAdditionalQuest() const {
    const DayTasksRules& rules = config.rules;
    // The daily limit holds only when the rules don't open the whole paid pool.
    if (!rules.useAllPaidQuestInPool && Saved().addedAdditionalQuestCount >= rules.additionalQuestLimit) return nullptr;
    const std::vector<const QuestData*> drawn = CalculateQuestPool(MakeDraw(QuestPoolType::Paid));
    return drawn.empty() ? nullptr : drawn.front();
}

/// Nobody pays for one that he can hardly finish.
bool DayTasks::HasAdditionalQuest() {
    return isActive && !GetActiveQuest() && TimeLeft() >= TimeSpan::FromHours(1) && CalcAdditionalQuest();
}

CashData DayTasks::AdditionalQuestCost() const {
    CashData price{{ItemIds::Crystals, config.rules.additionalQuestCostCrystals}};
    price.CashId = names.extraTask;
    return price;
}

bool DayTasks::TryPayAdditionalQuestPool() {
    // Picked before the payment and used after it, so the player gets the very task that was
    // found, and pays nothing when there is none.
    const QuestData* quest = HasAdditionalQuest() ? CalcAdditionalQuest() : nullptr;
    if (!quest) return false;
    if (!PayOrShowBank(AdditionalQuestCost(), {"tournament_quest_additional_quests", ""})) return false;
    // On the list before it runs, so that whoever hears of the start finds it there.
    Saved().questPoolIds.Add(quest->id);
    ++Saved().addedAdditionalQuestCount;
    quests.RunQuest(*quest, true);
    return true;
}

// What is told

void DayTasks::ForgetChange(std::string_view questId) {
    std::erase_if(seen.Data().shownQuestDeactivations, [&](const auto& change) { return change.questId == questId; });
    seen.SaveData();
}

void DayTasks::NoteEnd(const std::string& questId, QuestStatus status) {
    // Removing an older note first leaves one note for each task, with its latest end.
    ForgetChange(questId);
    seen.Data().shownQuestDeactivations.push_back({questId, status});
    seen.SaveData();
    OnChanged();
}

void DayTasks::OnQuestAdded(const std::string& questId, bool) {
    // A task that begins again is no longer one that ended, and its shown progress starts from 0.
    ForgetChange(questId);
    seen.Set(&DayTasksPersistentData::oldCurrentQuestProgress, 0);
    Tell(questId, "Launched");
    OnChanged();
}

void DayTasks::OnQuestCompleted(const std::string& questId) {
    Tell(questId, "Completed");
    NoteEnd(questId, QuestStatus::Completed);
}

void DayTasks::OnQuestFailed(const std::string& questId, QuestEndReason reason) {
    // Leaves no note, as the player did not bring this end about; End clears the notes and calls
    // OnChanged itself. A reason not named here goes unreported but is still noted.
    if (reason == QuestEndReason::ResetPool) return Tell(questId, "PoolUpdated");
    if (reason == QuestEndReason::UserCanceled) Tell(questId, "CancelledByPlayer");
    if (reason == QuestEndReason::TimeOver) Tell(questId, "TimedOut");
    NoteEnd(questId, QuestStatus::Failed);
}

void DayTasks::Tell(const std::string& questId, std::string_view action) {
    // An id that the config doesn't know is passed over, since a report needs the task's data.
    if (const QuestData* quest = config.Find(questId)) Report(*quest, action);
}

// For testers

QuestDifficulty DayTasks::CurrentQuestDifficulty() const {
    QuestDifficulty difficulty{};
    FromText(Saved().questDifficulty, difficulty);
    return difficulty;
}

void DayTasks::DebugAddAllQuestsOnPool() {
    // Adds the easy free tasks to the present list without EndDay, so the archive, the date and a
    // running task stay as they are.
    for (const QuestData& quest : config.questData)
        if (quest.poolType == QuestPoolType::Free && quest.difficulty == QuestDifficulty::Easy && !IsOnList(quest.id))
            Saved().questPoolIds.Add(quest.id);
    StateChangedEvent::Fire();
    OnChanged();
}

}
