/*
 * Shows the picked task large, plays its progress and its end, and passes the player's choice on.
 * Show must come first: it stores the task that the state, the bar, the buttons and both
 * animations read afterwards. It sets the bar to the progress seen last, so that PlayProgress can
 * let it grow to the present one. PlayEnd waits for that growth before it stamps the card.
 * Starting and cancelling go to the quest controller of the ContestWindow above, and the action
 * button goes to the transition controller.
 */
#include "tournaments/course/TaskCardView.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "tournaments/course/ContestWindow.h"
#include "tournaments/tasks/TournamentQuestTransitionController.h"
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "ui/items/ItemWidget.h"
#include "ui/people/NameText.h"
#include "ui/people/PlayerFace.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/Variant.h"
#include "ui/windows/ConfirmationWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<TaskCardView>;
static constexpr float progressBarShowDuration = 0.8f, secondsOfFlight = 1.2f;

void TaskCardView::Describe(Fields& f) {
    f(FIELDS(icon, description, points, progressRoot, timerRoot, progressBar, timer, hourglass, taskStates, stamp));
    f(FIELDS(memberFace, memberName, startButton, actionButton, deleteButton));
}

void TaskCardView::OnEnable() {
    Listen<&TaskCardView::Begin>(startButton->OnClick);
    Listen<&TaskCardView::GoThere>(actionButton->OnClick);
    Listen<&TaskCardView::Delete>(deleteButton->OnClick);
}

TournamentQuestController& TaskCardView::Tasks() const { return node->FindAbove<ContestWindow>()->tasks; }

// An unstarted task is Extra while the player has an active one and Available otherwise. A running
// task with a member set is somebody else's, hence TakenAnother.
TaskStatesType TaskCardView::CalcCurrentState() const {
    switch (task.status) {
        case QuestStatus::NotStarted: return Tasks().GetActiveQuest() ? TaskStatesType::Extra : TaskStatesType::Available;
        case QuestStatus::Active: return task.member ? TaskStatesType::TakenAnother : TaskStatesType::Active;
        case QuestStatus::Completed: return TaskStatesType::Done;
        case QuestStatus::Failed: return TaskStatesType::Failed;
    }
    return TaskStatesType::Extra;
}

void TaskCardView::Show(QuestUIData shown) {
    // Stored before anything else, as CalcCurrentState, Progress and IsGrowing read task and not
    // the argument.
    task = std::move(shown);
    const QuestData& quest = *task.quest;
    const TaskStatesType state = CalcCurrentState();
    icon->Show(quest);
    description->UpdateView(quest);
    ShowPoints(*points, quest);
    taskStates->Show(ToText(state));
    stamp->SetActive(false);
    actionButton->SetActive(transitions.HasTransitionAction(quest));
    if (task.member) {
        memberFace->ShowPlayer(task.member->avatar, task.member->name, false);
        memberName->ShowName(task.member->name);
    }
    const auto [target, own] = Progress();
    // With 3 seen last and 5 done of 10, the bar starts at 3 and PlayProgress takes it to 5. A bar
    // that doesn't grow starts at its present value.
    const int shownBefore = IsGrowing() ? Tasks().Seen().Data().oldCurrentQuestProgress : own;
    progressRoot->SetActive(state != TaskStatesType::Available && state != TaskStatesType::Extra);
    // The smaller value keeps a higher count seen earlier from starting the bar beyond what is
    // done: seen 8, done 2 gives 2. The target is held at 1 or more, so the bar never gets an
    // empty range.
    progressBar->Init(float(task.member ? task.member->progress : std::min(own, shownBefore)), float(std::max(target, 1)));
    timerRoot->SetActive(!task.member && (task.status == QuestStatus::NotStarted || task.status == QuestStatus::Active));
    hourglass->SetEnabled(state == TaskStatesType::Active);
    // The quest is looked up when the timer asks, so the answer follows whichever task is shown
    // then.
    timer->CountDown([this] { return Tasks().GetQuestRemainingTime(*task.quest); });
}

// What has happened

/// One that was done yesterday is forgotten already, and may come again.
std::pair<int, int> TaskCardView::Progress() const {
    const auto [target, own] = Tasks().GetQuestProgress(*task.quest);
    // A completed task counts as full whatever the controller still knows: with a target of 5 it
    // gives 5 of 5.
    return {target, task.status == QuestStatus::Completed ? target : own};
}

bool TaskCardView::IsGrowing() const {
    return !task.member && (task.status == QuestStatus::Active || task.status == QuestStatus::Completed);
}

Task<> TaskCardView::PlayProgress() {
    // Nothing to play before the first Show, nor for a member's, an unstarted or a failed task.
    if (!task.quest || !IsGrowing()) co_return;
    const auto [target, now] = Progress();
    if (now <= Tasks().Seen().Data().oldCurrentQuestProgress) co_return;
    // Noted before the wait, so a second call during the animation finds nothing new and doesn't
    // play it again.
    Tasks().Seen().Set(&DayTasksPersistentData::oldCurrentQuestProgress, now);
    Sound::Play(AudioEvent::BPAddScore);
    co_await progressBar->InitAsync(float(now), float(std::max(target, 1)), progressBarShowDuration);
}

Task<> TaskCardView::PlayEnd() {
    const bool isDone = task.status == QuestStatus::Completed;
    co_await PlayProgress();
    stamp->SetActive(true);
    stamp->Show(ToText(task.status));
    // The stamp starts at two and a half times its size and shrinks to 1 in a quarter of a second;
    // sound and shake follow when it lands.
    stamp->node->scale = {2.5f, 2.5f};
    co_await Tween::Scale(stamp->node, 1, 0.25f).Ease(Ease::InQuad).Play().Ended();
    Sound::Play(isDone ? AudioEvent::ObjectiveComplete : AudioEvent::SomethingTaken);
    Tween::Shake(node, {9, 9}, 0.3f).Play();
    Tasks().ForgetChange(task.quest->id);   // from here on its points are counted
    const std::string_view item = Tasks().contest.row.points;
    if (isDone) flying.Launch(item, task.quest->reward.GetItemAmount(item), Layout::OnScreen(*points->node).Centre());
    // A failed task launches no points but waits just as long, so the caller goes on after the
    // same time.
    co_await RealSeconds(secondsOfFlight);
}

// Buttons

void TaskCardView::Begin() { Tasks().StartQuest(task.quest->id); }
void TaskCardView::GoThere() { transitions.OnTransitionRequested(*task.quest); }

Task<> TaskCardView::AskToDelete() {
    // Copied before the question is asked: the card may show another task by the time the answer
    // comes, and the cancelling must still hit this one.
    const std::string id = task.quest->id;
    const ConfirmationWindowParameters question{
        .Photo = icon->node->box.sprite,
        .Info = "Contests/Tasks/Delete/Text",
        .InfoParameters = {{"amount", task.quest->reward.GetItemAmount(Tasks().contest.row.points)}},
        .FirstButton = "Contests/Tasks/Delete/Keep",
        .SecondButton = "Contests/Tasks/Delete/Drop"};
    // Only the second button drops the task; with any other answer it stays.
    if (co_await ConfirmationWindow::Ask(windows, question) == ConfirmationWindow::Answer::Second) Tasks().CancelQuest(id);
}

}
