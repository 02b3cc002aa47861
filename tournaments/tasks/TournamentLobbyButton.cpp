/*
 * Keeps two looks of the tile apart: the one the player saw last, read from saved data, and the
 * one that holds now. Events of the contest or the tasks only redraw the saved look. ChangeState
 * plays what happened to the saved task, then saves the present look and draws it, which makes the
 * two equal again. The dot is worked out separately, from presents and from the tasks that have
 * ended.
 */
#include "tournaments/tasks/TournamentLobbyButton.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/Variant.h"
#include <algorithm>

namespace velmora {

static constexpr float progressBarShowDuration = 0.9f, secondsOfMark = 1;

TournamentLobbyButtonWidgetBase::TournamentLobbyButtonWidgetBase(TournamentQuestController& tasks) : tasks(tasks) {}

void TournamentLobbyButtonWidgetBase::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(vehicle, taskCard, taskIcon, progressBar, timer, mark, stamp));
}

void TournamentLobbyButtonWidgetBase::OnEnable() {
    Listen<&TournamentLobbyButtonWidgetBase::Refresh>(tasks.OnChanged);
    Listen<&TournamentLobbyButtonWidgetBase::Refresh>(tasks.contest.OnChanged);
    stamp->SetActive(false);
    Draw();
    LobbyButton::OnEnable();
}

// The order decides. A missing contest comes first, and an announcement not yet shown outranks the
// calculation. In the calculation a player who hasn't played in the last 30 days falls through to
// the last line and gets a task state instead of the rating.
TournamentLobbyButtonWidgetBase::State TournamentLobbyButtonWidgetBase::CalcState() const {
    const Contest& contest = tasks.contest;
    if (!contest.Current()) return State::NoActivate;
    if (contest.Phase() == ContestPhase::WithoutMe || !contest.IsAnnounceShown()) return State::Announcement;
    if (contest.Phase() == ContestPhase::Calculation && contest.HasPlayedInLast30Days()) return State::RatingPreview;
    return tasks.GetActiveQuest() ? State::ActiveQuest : State::Active;
}

// Id and progress are filled in for ActiveQuest alone, so in the other states two looks are equal
// as soon as their states are.
TournamentLobbyButtonWidgetBase::Look TournamentLobbyButtonWidgetBase::Now() const {
    const State state = CalcState();
    if (state != State::ActiveQuest) return {state};
    const QuestData& task = tasks.GetActiveQuest()->SourceData();
    return {state, task.id, tasks.GetQuestProgress(task).second};
}

// The saved number is cast straight back to State, so reordering the enum would change the meaning
// of existing saves. A progress left over from an earlier task is dropped unless the state is
// ActiveQuest; otherwise the look could never equal Now().
TournamentLobbyButtonWidgetBase::Look TournamentLobbyButtonWidgetBase::Shown() const {
    const ContestData& seen = tasks.contest.File().Data();
    const State state = State(seen.lobbyButtonState);
    if (state != State::ActiveQuest) return {state};
    return {state, seen.lobbyQuestId, tasks.Seen().Data().oldCurrentQuestProgress};
}

void TournamentLobbyButtonWidgetBase::Refresh() {
    // A redraw in the middle of a play would set the bar back to the saved progress. Nothing is
    // lost by skipping it, since ChangeState draws at its end.
    if (!IsChanging()) Draw();
}

void TournamentLobbyButtonWidgetBase::Draw() {
    const Look look = Shown();
    // A look without a task and one whose task has left the config both end up showing the
    // vehicle.
    const QuestData* task = tasks.config.Find(look.questId);
    vehicle->SetActive(!task);
    taskCard->SetActive(task);
    if (task) {
        taskIcon->Show(*task);
        // The bar starts from the saved progress: with 3 saved and 5 of 10 reached it stands at 3
        // of 10 until PlayTask moves it. The lower bound of 1 keeps the bar's maximum above zero.
        progressBar->Init(float(look.progress), float(std::max(tasks.GetQuestProgress(*task).first, 1)));
    }
    RefreshDot();
}

bool TournamentLobbyButtonWidgetBase::HasPresent() { return !tasks.contest.MilestonesToTake().empty(); }

/// Asked once a second: the time goes on, too. What has just ended is marked when that was played.
bool TournamentLobbyButtonWidgetBase::HasDot() {
    const QuestRuntime* running = tasks.GetActiveQuest();
    const Contest& contest = tasks.contest;
    const TimeSpan left = contest.Phase() == ContestPhase::Calculation ? contest.CalculationTimeLeft() : contest.TournamentTimeLeft();
    // The timer is set before the early returns below, so it moves on whatever the dot shows. A
    // running task's own time takes precedence over the contest's.
    timer->Set(running ? tasks.GetQuestRemainingTime(running->SourceData()) : left);
    if (HasPresent()) return mark->Show("Present"), true;
    const auto& ended = tasks.Seen().Data().shownQuestDeactivations;
    // If the last task to end is the one the tile still shows, PlayTask has yet to play its end,
    // and the mark would give it away.
    if (ended.empty() || ended.back().questId == Shown().questId) return false;
    mark->Show(ToText(ended.back().status));
    return true;
}

Task<> TournamentLobbyButtonWidgetBase::Answer() {
    const State state = CalcState();
    if (state == State::Announcement) return ShowInfoWindow();
    return ShowMainWindow(state == State::RatingPreview ? ContestTab::Rating : ContestTab::Task);
}

// What has happened

Task<> TournamentLobbyButtonWidgetBase::ChangeState() {
    const std::string before = Shown().questId;
    if (!before.empty()) co_await PlayTask(before);
    // Read only after the play, because tasks may change while it is awaited; the look saved is
    // then the one that holds at this moment.
    const Look now = Now();
    ContestData& seen = tasks.contest.File().Data();
    seen.lobbyButtonState = int(now.state);
    seen.lobbyQuestId = now.questId;
    tasks.contest.File().SaveData();
    // The new task's progress becomes the seen one without filling the bar. A task taken up at 2
    // is saved with 2, so HasChanged() turns false.
    if (now.state == State::ActiveQuest) tasks.Seen().Set(&DayTasksPersistentData::oldCurrentQuestProgress, now.progress);
    Draw();
    if (now.questId != before) Tween::Punch(now.questId.empty() ? vehicle : taskCard, 0.25f, 0.5f).Play();
}

Task<> TournamentLobbyButtonWidgetBase::PlayTask(std::string taskId) {
    const QuestData* task = tasks.config.Find(taskId);
    if (!task) co_return;   // it has been taken out of the game
    const auto& changes = tasks.Seen().Data().shownQuestDeactivations;
    const auto end = std::ranges::find(changes, taskId, &DayTasksPersistentData::QuestChangeData::questId);
    const bool hasEnded = end != changes.end(), isDone = hasEnded && end->status == QuestStatus::Completed;
    const auto [target, reached] = tasks.GetQuestProgress(*task);
    // A completed task counts as full whatever its progress says now: with a target of 5 and 3
    // seen, the bar runs from 3 to 5. A failed one runs only as far as it got.
    const int now = isDone ? target : reached;
    if (now > Shown().progress) {
        Sound::Play(AudioEvent::BPAddScore);
        co_await progressBar->InitAsync(float(now), float(std::max(target, 1)), progressBarShowDuration);
        // Saved after the bar has filled, so a play that stops earlier leaves the old value to
        // start from.
        tasks.Seen().Set(&DayTasksPersistentData::oldCurrentQuestProgress, now);
    }
    if (!hasEnded) co_return;
    Sound::Play(isDone ? AudioEvent::ObjectiveComplete : AudioEvent::SomethingTaken);
    stamp->SetActive(true);
    stamp->Show(ToText(isDone ? QuestStatus::Completed : QuestStatus::Failed));
    // The stamp falls from 2.4 times its size to 1 in 0.3 seconds. The wait below starts along
    // with it, so it rests for about 0.7 seconds before it goes.
    stamp->node->scale = {2.4f, 2.4f};
    Tween::Scale(stamp->node, 1, 0.3f).Ease(Ease::InQuad).Play();
    co_await RealSeconds(secondsOfMark);
    stamp->SetActive(false);
}

}
