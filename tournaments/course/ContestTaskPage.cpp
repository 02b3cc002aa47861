/*
 * Draws the day's tasks as cards on a board, lets the player pick one and plays what has changed
 * since the last look. News goes through Refresh, which starts Play or, while that runs, leaves a
 * flag for another round. Play draws, waits until the window is shown, then plays either the ended
 * tasks or the progress on the open card. The pick is remembered by key, since each Draw fills the
 * cards anew. Two smaller components serve the time when the tasks are done: one counts down, one
 * sells another.
 */
#include "tournaments/course/ContestTaskPage.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "tournaments/course/TaskArchivePopup.h"
#include "tournaments/course/TaskCardView.h"
#include "ui/widgets/PrettyTimer.h"
#include <algorithm>

namespace velmora {

template struct Components<ContestTaskPage, TournamentAllTaskOverView, TasksToCome>;

// When all are done

void TasksToCome::Describe(Fields& f) { f(FIELDS(what, timer)); }

Task<> TasksToCome::Watch() {
    const TournamentQuestController& tasks = node->FindAbove<ContestWindow>()->tasks;
    // The wait stands in the loop's step, so the text is set at once and then again each second.
    for (;; co_await RealSeconds(1)) {
        const bool isLastDay = tasks.IsLastDay();
        what->SetTerm(isLastDay ? "Contests/Tasks/Over/Last" : "Contests/Tasks/Over/Next");
        timer->Set(isLastDay ? tasks.contest.TournamentTimeLeft() : tasks.GetTimeUntilNextReset());
    }
}

void TournamentAllTaskOverView::Describe(Fields& f) { f(FIELDS(rewardAmountText, resetQuestPoolButton, extraTaskView)); }

void TournamentAllTaskOverView::OnEnable() {
    Listen<&TournamentAllTaskOverView::Buy>(resetQuestPoolButton->OnClick);
    rewardAmountText->SetText(std::to_string(Tasks().AdditionalQuestCost().GetCrystals()));
    Run(Watch());
}

void TournamentAllTaskOverView::Buy() { Tasks().TryPayAdditionalQuestPool(); }

Task<> TournamentAllTaskOverView::Watch() {
    for (;; co_await RealSeconds(1)) extraTaskView->SetActive(Tasks().HasAdditionalQuest());
}

// The board

void ContestTaskPage::Describe(Fields& f) {
    f(FIELDS(sample, emptyView, startView, taskCardView, allTaskOverView, dailyLimitText, openTaskArchivePopupButton,
             tournamentTaskArchivePopup));
}

void ContestTaskPage::OnEnable() {
    Listen<&ContestTaskPage::Refresh>(Tasks().OnChanged);
    Listen<&ContestTaskPage::OpenArchive>(openTaskArchivePopupButton->OnClick);
    tournamentTaskArchivePopup->SetActive(false);
    selected.clear();
    Run(WatchMembers());
    // Comes last: the base calls Refresh at once, which may start Play and draw, and by then the
    // old pick must be gone.
    ContestPageView::OnEnable();
}

Task<> ContestTaskPage::WatchMembers() {
    for (;; co_await RealSeconds(60)) Tasks().AskForTasksOfMembers();
}

void ContestTaskPage::OpenArchive() { tournamentTaskArchivePopup->SetActive(true); }

/// The player's own that runs first, then those that he may take, then what others do.
std::vector<QuestUIData> ContestTaskPage::TasksOnBoard() const {
    std::vector<QuestUIData> tasks;
    // The ended ones come first and carry the status they ended with. A quest that the config
    // doesn't know gets no card, but PlayEnds still forgets it.
    for (const auto& change : Tasks().Seen().Data().shownQuestDeactivations)
        if (const QuestData* quest = Tasks().config.Find(change.questId)) tasks.push_back({quest, change.status, {}});
    if (const QuestRuntime* running = Tasks().GetActiveQuest()) tasks.push_back({&running->SourceData(), running->Status(), {}});
    for (const QuestData* quest : Tasks().GetAvailableQuestsConfigs()) tasks.push_back({quest, QuestStatus::NotStarted, {}});
    for (const TaskOfMember& other : Tasks().GetTasksOfMembers())
        if (const QuestData* quest = Tasks().config.Find(other.questId)) tasks.push_back({quest, QuestStatus::Active, other});
    return tasks;
}

/// What changes while something is played is drawn after it.
void ContestTaskPage::Refresh() {
    // Play looks at this flag after each round and draws again.
    if (isPlaying) hasNews = true;
    else if (Window().Shown()) Run(Play());
}

/// Two players may do the same.
static std::string KeyOf(const QuestUIData& task) { return (task.member ? task.member->name : "") + "/" + task.quest->id; }

void ContestTaskPage::Draw() {
    const std::vector<QuestUIData> tasks = TasksOnBoard();
    const auto shown = items.SetActiveObjectsCount(*sample, int(tasks.size()));
    Ref<TaskItem> chosen, running;
    for (std::size_t i = 0; i < tasks.size(); ++i) {
        static constexpr float turns[] = {-1.5f, 1, -0.5f};   // as pinned by hand
        shown[i]->node->turn = turns[i % std::size(turns)];
        shown[i]->node->name = i == 0 && tasks[i].status == QuestStatus::NotStarted ? "firstTask" : "task";   // a lesson points at it
        shown[i]->Initialize(tasks[i]);
        // The player's own task q1 has the key /q1 and Bo's has Bo/q1, so a pick of one doesn't
        // mark the other.
        if (KeyOf(tasks[i]) == selected) chosen = shown[i];
        if (tasks[i].status == QuestStatus::Active && !tasks[i].member) running = shown[i];
    }
    emptyView->SetActive(tasks.empty());
    dailyLimitText->SetText(DailyLimitOf(Tasks()));
    // A pick elsewhere on the board leaves the scroll where it is.
    if (running && (!chosen || chosen == running)) sample->node->Parent()->scroll = {};   // it hangs first
    if (chosen || running) return Select(chosen ? chosen : running);
    taskCardView->SetActive(false);
    allTaskOverView->SetActive(Tasks().QuestsAreOver());
    startView->SetActive(!Tasks().QuestsAreOver());
}

/// A member's that was picked already is put back.
void ContestTaskPage::OnPressed(TaskItem& item) {
    if (!item.Task().member || KeyOf(item.Task()) != selected) return Select(&item);
    // With no pick, the next draw falls back to the running task, or to the view that explains the
    // start.
    selected.clear();
    Refresh();
}

void ContestTaskPage::Select(Ref<TaskItem> picked) {
    for (const Ref<TaskItem>& item : items.Active()) item->ChangeSelected(item == picked);
    selected = KeyOf(picked->Task());
    startView->SetActive(false);
    allTaskOverView->SetActive(false);
    taskCardView->SetActive(true);
    taskCardView->Show(picked->Task());
}

Task<> ContestTaskPage::Play() {
    AtEnd played([this] { isPlaying = false; });
    isPlaying = true;
    do {
        // Cleared before the draw, so that news which comes during the waits below brings another
        // round.
        hasNews = false;
        Draw();
        co_await Until([this] { return Window().IsShown(); });
        if (Tasks().Seen().Data().shownQuestDeactivations.empty()) co_await taskCardView->PlayProgress();
        else co_await PlayEnds();
    } while (hasNews);
}

Task<> ContestTaskPage::PlayEnds() {
    auto held = Window().Hold();
    for (Draw(); !Tasks().Seen().Data().shownQuestDeactivations.empty(); Draw()) {
        // A copy, since ForgetChange below takes away the entry it is read from.
        const std::string id = Tasks().Seen().Data().shownQuestDeactivations.front().questId;
        // Ended tasks hang first, so this finds the player's own before a member's with the same
        // id.
        const auto item = std::ranges::find_if(items.Active(), [&](const auto& one) { return one->Task().quest->id == id; });
        if (item != items.Active().end()) {
            Select(*item);
            co_await taskCardView->PlayEnd();
        }
        // Done also when no card was found; otherwise the loop would meet the same id again and
        // again.
        Tasks().ForgetChange(id);
    }
    // No ended ones are left by now, so Play's next round goes on to PlayProgress.
    hasNews = true;   // those that run now
}

}
