#include "tournaments/tasks/TournamentQuestController.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "state/conditions/ConditionComparer.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/stats/PlayerStatistics.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include <algorithm>
#include <cmath>

namespace velmora {

QuestCoreData* TournamentQuestFacade::Saved() const { return &owner.Saved().questData.OrNew(); }
bool TournamentQuestFacade::IsResting() const { return owner.contest.Phase() != ContestPhase::Running; }
WalletFlowMessage TournamentQuestFacade::GetRewardFlowMessage(const CashData& reward) {
    return {std::string(owner.contest.row.source), reward.CashId};
}

TournamentQuestController::TournamentQuestController(Contest& contest, ContestTasks names, const TournamentQuestConfigBase& config)
    : contest(contest), names(std::move(names)), config(config), seen(this->names.file) {
    Ticker& ticker = Inject();
    Listen<&TournamentQuestController::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<&TournamentQuestController::Refresh>(contest.OnChanged);
    Listen<State_Loaded, &TournamentQuestController::OnStateLoaded>();
    Listen<&TournamentQuestController::OnQuestAdded>(TournamentQuestFacade.QuestAddedSignal);
    Listen<&TournamentQuestController::OnQuestCompleted>(TournamentQuestFacade.QuestCompletedSignal);
    Listen<&TournamentQuestController::OnQuestFailed>(TournamentQuestFacade.QuestFailedSignal);
    Listen<&TournamentQuestController::OnChanged>(TournamentQuestFacade.QuestConditionChangedSignal);
}

static std::string DayOf(DateTime time) { return time.ToText("yyyy-MM-dd"); }

TournamentQuestData& TournamentQuestController::Saved() const { return (state.State().*names.saved).OrNew(); }

/// The save may be another one, whose tasks go on. Nobody is told how those of the old one ended.
void TournamentQuestController::OnStateLoaded() {
    TournamentQuestFacade.Clear();
    isActive = false;
    std::erase_if(seen.Data().shownQuestDeactivations, [this](const auto& change) {
        const auto isIt = [&](const FinishedQuestData& ended) { return ended.id == change.questId; };
        return !Saved().archiveQuests.Find(isIt) && !TournamentQuestFacade.IsQuestCompletedOrFailed(change.questId);
    });
    Refresh();
}

void TournamentQuestController::OnOneSecondTick() {
    Refresh();
    TournamentQuestFacade.TickTimerUpdate();
}

/// What the contest and the calendar ask for. While nobody knows of a contest all stays as it is.
void TournamentQuestController::Refresh() {
    if (!progress.IsReady()) return;
    if (TournamentQuestFacade.QuestConfigs().empty()) {
        std::vector<const QuestData*> all;
        for (const QuestData& quest : config.questData) all.push_back(&quest);
        TournamentQuestFacade.SetQuestConfigs(all);   // what runs goes on, and what ran out meanwhile ends now
    }
    const ContestPhase phase = contest.Phase();
    if (IsListOver(phase)) End();
    const bool isRunning = phase == ContestPhase::Running;
    if (isRunning && contest.IsLeagueKnown() && (Saved().questPoolIds.empty() || Saved().dailyResetLastDate != Today())) DrawList();
    if (std::exchange(isActive, isRunning && !Saved().questPoolIds.empty()) == isActive) return;
    TournamentQuestFacade.CheckAllQuestsCondition();   // what was done while they rested
    OnChanged();
}

/// It stays while the player looks for another union, and when he has not yet been told of the contest on this device.
bool TournamentQuestController::IsListOver(ContestPhase phase) const {
    if (phase == ContestPhase::Calculation) return names.endWithCalculation;
    if (phase == ContestPhase::Announced)
        return Saved().dailyResetLastDate < DayOf(DateTime::FromUnixSeconds(contest.Current()->StartTime));
    return phase == ContestPhase::None;
}

std::string TournamentQuestController::Today() const { return DayOf(time.DateTimeNowUtc()); }
TimeSpan TournamentQuestController::GetTimeUntilNextReset() const {
    const DateTime now = time.DateTimeNowUtc();
    return now.Date() + TimeSpan::FromDays(1) - now;
}
bool TournamentQuestController::IsLastDay() const { return contest.TournamentTimeLeft() <= GetTimeUntilNextReset(); }

// The list

void TournamentQuestController::End() {
    if (Saved().questPoolIds.empty()) return;
    EndDay();
    for (QuestRuntime* quest : GetTakenQuests()) {
        const std::string id = quest->Id();
        TournamentQuestFacade.FailQuest(id, QuestEndReason::ResetPool);
        TournamentQuestFacade.ResetQuest(id);
    }
    Saved().questPoolIds.clear();
    seen.Data().shownQuestDeactivations.clear();
    seen.Set(&TournamentQuestPersistentData::oldCurrentQuestProgress, 0);
    StateChangedEvent::Fire();
    OnChanged();
}

/// What is over goes to the archive and may come again. The task that runs stays.
void TournamentQuestController::EndDay() {
    TournamentQuestData& saved = Saved();
    saved.archiveQuests.clear();
    for (QuestRuntime* quest : TournamentQuestFacade.GetQuestsByStatus({QuestStatus::Completed, QuestStatus::Failed})) {
        const std::string id = quest->Id();
        FinishedQuestData& archived = saved.archiveQuests.Add();
        archived.id = id;
        archived.status = quest->Status();
        TournamentQuestFacade.ResetQuest(id);
    }
    saved.questPoolIds.clear();
    for (QuestRuntime* quest : GetTakenQuests()) saved.questPoolIds.Add(quest->Id());
    saved.addedAdditionalQuestCount = 0;
    saved.dailyResetLastDate = Today();
}

void TournamentQuestController::DrawList() {
    EndDay();
    QuestDraw draw = MakeDraw(QuestPoolType::Free);
    Saved().questDifficulty = ToText(draw.difficulty);
    for (const QuestData* quest : CalculateQuestPool(draw)) Saved().questPoolIds.Add(quest->id);
    seen.Set(&TournamentQuestPersistentData::dailyLimitDropAmount, seen.Data().dailyLimitDropAmount + 1);
    StateChangedEvent::Fire();
    OnChanged();
}

/// Those that are on the list already don't come again; those of yesterday only when there are no others.
QuestDraw TournamentQuestController::MakeDraw(QuestPoolType pool) const {
    const League league = contest.Current() ? contest.Current()->LeagueType() : League::Iron;
    QuestDraw draw;
    for (const QuestData& quest : config.questData)
        if (quest.poolType == pool && !IsOnList(quest.id)) draw.quests.push_back(&quest);
    for (const QuestLeagueTheme& theme : config.questThemeRequirement)
        if (theme.leagueType == league && theme.poolType == pool) draw.themes.push_back(theme);
    if (pool == QuestPoolType::Paid && !config.tournamentQuestMainData.useAllPaidQuestInPool)
        std::erase_if(draw.quests,
                      [&](const QuestData* quest) { return !std::ranges::count(draw.themes, quest->theme, &QuestLeagueTheme::theme); });
    for (const FinishedQuestData& quest : Saved().archiveQuests) draw.used.push_back(quest.id);
    const float average = wins.GetAverageValue(config.tournamentQuestMainData.cohortActiveDaysCount);
    draw.difficulty = CalculateQuestDifficulty(config.questDifficultyItem, config.winPlayerCohortsConfig.TryGetCohortId(average));
    draw.maxQuests = pool == QuestPoolType::Free ? config.LimitOf(league) : 1;
    return draw;
}

bool TournamentQuestController::IsOnList(std::string_view questId) const { return Contains(Saved().questPoolIds, questId); }

std::vector<const QuestData*> TournamentQuestController::GetAvailableQuestsConfigs() {
    std::vector<const QuestData*> available;
    if (!isActive) return available;
    for (const QuestData& quest : config.questData)
        if (IsOnList(quest.id) && TournamentQuestFacade.AvailableQuestsConfig(quest)) available.push_back(&quest);
    return available;
}

std::vector<QuestRuntime*> TournamentQuestController::GetTakenQuests() const { return TournamentQuestFacade.GetAllQuests(); }

QuestRuntime* TournamentQuestController::GetActiveQuest() const {
    const std::vector<QuestRuntime*> active = TournamentQuestFacade.GetQuestsByStatus({QuestStatus::Active});
    return active.empty() ? nullptr : active.front();
}

int TournamentQuestController::GetUsedQuestCount(QuestPoolType pool) const {
    return int(std::ranges::count_if(TournamentQuestFacade.GetQuestsByStatus({QuestStatus::Completed, QuestStatus::Failed}),
                                     [&](QuestRuntime* quest) { return quest->SourceData().poolType == pool; }));
}

int TournamentQuestController::GetCurrentPoolQuestCount(QuestPoolType pool) const {
    if (pool != QuestPoolType::Free) return 1;
    const auto isMeant = [&](const QuestData& quest) { return quest.poolType == pool && IsOnList(quest.id); };
    return int(std::ranges::count_if(config.questData, isMeant));
}

bool TournamentQuestController::QuestsAreOver() { return !GetActiveQuest() && GetAvailableQuestsConfigs().empty(); }
const List<FinishedQuestData>& TournamentQuestController::GetArchiveQuests() const { return Saved().archiveQuests; }

// One task

bool TournamentQuestController::StartQuest(std::string_view questId) {
    const QuestData* quest = config.Find(questId);
    if (!isActive || !quest || !IsOnList(questId) || GetActiveQuest() || !TournamentQuestFacade.AvailableQuestsConfig(*quest)) return false;
    TournamentQuestFacade.RunQuest(*quest);
    return TournamentQuestFacade.TryGetQuest(questId);
}

void TournamentQuestController::CancelQuest(std::string_view questId) {
    TournamentQuestFacade.FailQuest(questId, QuestEndReason::UserCanceled);
}

std::pair<int, int> TournamentQuestController::GetQuestProgress(const QuestData& quest) {
    const auto whole = [](double amount) { return std::isfinite(amount) ? int(std::clamp(amount, 0.0, 1e9)) : 0; };
    if (const ConditionAmount amount = TournamentQuestFacade.GetQuestProgress(quest.id); amount.target > 0)
        return {whole(amount.target), whole(amount.current)};
    const ConditionData* condition = quest.GetSingleCondition();
    return {condition ? whole(ConditionComparer::GetTargetAmount(*condition)) : 0, 0};
}

TimeSpan TournamentQuestController::GetQuestRemainingTime(const QuestData& quest) const {
    const TimeSpan contestLeft = contest.TournamentTimeLeft();
    if (quest.timer <= 0) return contestLeft;
    const QuestRuntime* running = TournamentQuestFacade.TryGetQuest(quest.id);
    const bool isRunning = running && running->Status() == QuestStatus::Active;
    return std::min(contestLeft, isRunning ? TournamentQuestFacade.GetQuestRemainingTime(*running) : TimeSpan::FromSeconds(quest.timer));
}

// One more

const QuestData* TournamentQuestController::CalcAdditionalQuest() const {
    const TournamentQuestMainData& rules = config.tournamentQuestMainData;
    if (!rules.useAllPaidQuestInPool && Saved().addedAdditionalQuestCount >= rules.additionalQuestLimit) return nullptr;
    const std::vector<const QuestData*> drawn = CalculateQuestPool(MakeDraw(QuestPoolType::Paid));
    return drawn.empty() ? nullptr : drawn.front();
}

/// Nobody pays for one that he can hardly finish.
bool TournamentQuestController::HasAdditionalQuest() {
    return isActive && !GetActiveQuest() && contest.TournamentTimeLeft() >= TimeSpan::FromHours(1) && CalcAdditionalQuest();
}

CashData TournamentQuestController::AdditionalQuestCost() const {
    CashData price{{ItemIds::Crystals, config.tournamentQuestMainData.additionalQuestCostCrystals}};
    price.CashId = names.extraTask;
    return price;
}

bool TournamentQuestController::TryPayAdditionalQuestPool() {
    const QuestData* quest = HasAdditionalQuest() ? CalcAdditionalQuest() : nullptr;
    if (!quest) return false;
    const WalletFlowMessage message{"tournament_quest_additional_quests", ""};
    if (!wallet.CanAfford(AdditionalQuestCost())) return IBankUIProvider::ShowBank(message.source), false;
    if (!wallet.Debit(AdditionalQuestCost(), message)) return false;
    Saved().questPoolIds.Add(quest->id);
    ++Saved().addedAdditionalQuestCount;
    TournamentQuestFacade.RunQuest(*quest, true);
    return true;
}

// What is told

void TournamentQuestController::ForgetChange(std::string_view questId) {
    std::erase_if(seen.Data().shownQuestDeactivations, [&](const auto& change) { return change.questId == questId; });
    seen.SaveData();
}

int TournamentQuestController::UnseenPoints() const {
    int points = 0;
    for (const auto& change : seen.Data().shownQuestDeactivations)
        if (const QuestData* quest = config.Find(change.questId); quest && change.status == QuestStatus::Completed)
            points += quest->reward.GetItemAmount(contest.row.points);
    return points;
}

void TournamentQuestController::NoteEnd(const std::string& questId, QuestStatus status) {
    ForgetChange(questId);
    seen.Data().shownQuestDeactivations.push_back({questId, status});
    seen.SaveData();
    OnChanged();
}

void TournamentQuestController::OnQuestAdded(const std::string& questId, bool) {
    ForgetChange(questId);
    seen.Set(&TournamentQuestPersistentData::oldCurrentQuestProgress, 0);
    SendTaskChange(questId, "Launched");
    OnChanged();
}

void TournamentQuestController::OnQuestCompleted(const std::string& questId) {
    SendTaskChange(questId, "Completed");
    NoteEnd(questId, QuestStatus::Completed);
}

void TournamentQuestController::OnQuestFailed(const std::string& questId, QuestEndReason reason) {
    if (reason == QuestEndReason::ResetPool) return SendTaskChange(questId, "PoolUpdated");
    if (reason == QuestEndReason::UserCanceled) SendTaskChange(questId, "CancelledByPlayer");
    if (reason == QuestEndReason::TimeOver) SendTaskChange(questId, "TimedOut");
    NoteEnd(questId, QuestStatus::Failed);
}

void TournamentQuestController::SendTaskChange(const std::string& questId, std::string_view action) {
    const ContestState* current = contest.Current();
    const QuestData* quest = config.Find(questId);
    if (!current || !quest) return;
    analytics.SendEvent(names.change,
                        {{"id", current->Id},
                         {"room_id", current->RoomId},
                         {"node_id", questId},
                         {"action", action},
                         {"type", quest->theme + ":" + std::string(ToText(quest->poolType))},
                         {"count", seen.Data().dailyLimitDropAmount},
                         {"public_points", std::to_string(quest->reward.GetItemAmount(ItemIds::RegataPoints))}});   // a race has none
}

// For testers

QuestDifficulty TournamentQuestController::CurrentQuestDifficulty() const {
    QuestDifficulty difficulty{};
    FromText(Saved().questDifficulty, difficulty);
    return difficulty;
}

void TournamentQuestController::DebugAddAllQuestsOnPool() {
    for (const QuestData& quest : config.questData)
        if (quest.poolType == QuestPoolType::Free && quest.difficulty == QuestDifficulty::Easy && !IsOnList(quest.id))
            Saved().questPoolIds.Add(quest.id);
    StateChangedEvent::Fire();
    OnChanged();
}

}
