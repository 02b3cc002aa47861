/*
 * Shows the tasks of an island and the bar of presents that their points fill. Setup finds the
 * island and fills bar and rows, and once the window starts to show, presents already earned are
 * given out. A tap on a row reaches the window with the task's id, and there it either takes the
 * points and lets them fly or leads to where the work is. Rows are filled and sorted anew whenever
 * the island changes. Giving presents takes time, so the coroutines test the island again after
 * their waits.
 */
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/Variant.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ExpeditionCompendiumWindow> compendiumWindow;
template struct Components<EventQuestInfo, EventProgressbarView>;

// A task

void EventQuestInfo::Describe(Fields& f) {
    f(FIELDS(rewardPosition, CollectButton, lookUpButton, background, progress, progressImage, iconImage, message, progressText, rewardText,
             starPrefab));
}

void EventQuestInfo::OnCreate() {
    Listen<&EventQuestInfo::Collect>(CollectButton->OnClick);
    Listen<&EventQuestInfo::LookUp>(lookUpButton->OnClick);
}

void EventQuestInfo::Setup(const Island& island, const IslandStory::Task& shown) {
    const std::vector<IslandTask::Step>& steps = shown.task->Steps;
    id = shown.task->Id;
    message->SetTerm(shown.task->Message);
    const bool hasPoints = shown.HasPoints();
    // The step whose icon and reward are shown: the next one to collect while points wait, else
    // the one in progress. Of three steps with points waiting and taken at 1 it is index 1; with
    // all three done and taken it would be 3 and is held at 2. A task needs at least one step, as
    // size() - 1 would wrap round.
    const std::size_t rewarding = std::min<std::size_t>(hasPoints ? shown.taken : shown.done, steps.size() - 1);
    iconImage->SetSprite(IslandPictures::OfKey(island, steps[rewarding].Trigger.IconKey));
    rewardText->SetText(Format("+{0}", steps[rewarding].Reward));
    rewardText->SetActive(hasPoints || shown.step);
    background->box.skin = hasPoints ? "mint" : "card";
    CollectButton->SetActive(hasPoints);
    lookUpButton->SetActive(!hasPoints && shown.step);
    progress->SetActive(!hasPoints && shown.step);
    if (shown.step) {
        const auto [now, target] = island.story.Shown(*shown.step);
        progressText->SetText(Format("{0}/{1}", now, target));
        // A target of 0 counts as 1 to avoid dividing by zero, and 7 of 5 still gives just a full
        // bar.
        progressImage->box.fill = std::clamp(float(now) / float(std::max(1, target)), 0.0f, 1.0f);
    }
    const auto copies = stars.SetActiveObjectsCount(*starPrefab, int(steps.size()));
    // Stars stand for steps whose points were taken, not for those merely done.
    for (int i = 0; i < int(copies.size()); ++i) copies[i]->Show(i < shown.taken ? "Completed" : "Empty");
}

// The bar

void EventProgressbarView::Describe(Fields& f) { f(FIELDS(bar, receivePosition, progressCounterText)); }

Vec2 EventProgressbarView::Position() const { return Layout::OnScreen(*receivePosition).Centre(); }

// Turns a score into a place on the bar, where each mark is one unit wide whatever its target.
// With targets 10 and 30, a score of 20 has passed the first and is halfway to the second: 1 + (20
// - 10) / (30 - 10) = 1.5. From 30 on it stays at 2, and without marks it is 0. Targets must not
// fall from one mark to the next.
float EventProgressbarView::StepOf(int score) const {
    const std::vector<TrackMark>& marks = island->presents.Marks();
    int before = 0;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        if (score < marks[i].target) return float(i) + float(score - before) / float(marks[i].target - before);
        before = marks[i].target;
    }
    return float(marks.size());
}

void EventProgressbarView::Show() {
    island = expeditions.InPlay().TheIsland();
    const std::vector<TrackMark>& marks = island->presents.Marks();
    std::vector<RewardMilestone> chests;
    // Chest i sits at i + 1, which is just what StepOf gives when the score reaches its target.
    for (std::size_t i = 0; i < marks.size(); ++i)
        chests.push_back({float(i + 1),
                          island->presents.IsReceived(int(i)),
                          "Expedition/Compendium/Chest",
                          {{"POINTS", marks[i].target}},
                          island->presents.RewardOf(int(i))});
    bar->RefreshView(chests, float(marks.size()), StepOf(island->presents.Score()));
    progressCounterText->SetText(Format("{0}", island->presents.Score()));
}

// The number passed in goes unused, as the score is read afresh from the island.
void EventProgressbarView::Release(int) {
    Tween::Punch(receivePosition, 0.2f, 0.3f, 2).Play();
    CheckAndTakeRewardAsync();
}

/// Each is credited before it is shown.
Task<> EventProgressbarView::Give(int mark) {
    // Asked on each call, because the bar's callback and the loop after it may both try the same
    // mark.
    if (!island || !island->presents.IsAvailableToReceive(mark)) co_return;
    const CashData reward = island->presents.RewardOf(mark);
    if (island->presents.Receive(mark) && !reward.IsEmpty()) co_await awards.GivingOutAwardAsync({.CashData = reward});
}

Task<> EventProgressbarView::CheckAndTakeRewardAsync() {
    // A second call while presents are being given returns at once; the loop already running
    // notices the new score by itself.
    if (isGiving || !island) co_return;
    isGiving = true;
    // Runs however the coroutine ends, or no present could be given afterwards. It holds a Ref
    // since the view may be gone by then.
    AtEnd given([self = Ref<EventProgressbarView>(this)] {
        if (self) self->isGiving = false;
    });
    // Starting from -1 makes the first pass run even if no points are new, which gives out
    // presents left from before. If the score goes from 20 to 25 during a pass, the two differ and
    // another pass follows.
    for (int score = -1; island && score != island->presents.Score();) {   // more may have come meanwhile
        score = island->presents.Score();
        progressCounterText->SetText(Format("{0}", score));
        co_await bar->ShowProgressChange(StepOf(score), [this](int mark) { return Give(mark); });
        // Catches available marks that the bar's callback did not give.
        for (int mark = 0; island && mark < int(island->presents.Marks().size()); ++mark) co_await Give(mark);
    }
    if (island) Show();
}

// The window

void ExpeditionCompendiumWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scrollRect, eventQuestInfoPrototype, eventProgressbarView, timer, finalRewardImage, infoButton, infoTooltip));
}

void ExpeditionCompendiumWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&ExpeditionCompendiumWindow::Explain>(infoButton->OnClick);
}

void ExpeditionCompendiumWindow::OnEnable() {
    IslandWindow::OnEnable();
    Listen<&ExpeditionCompendiumWindow::Refresh>(island->OnChanged);
}

void ExpeditionCompendiumWindow::Setup() {
    FindIsland();
    timer->SetActive(expeditions.InPlay().EventEndTimeSpan() < TimeSpan::FromDays(365));   // else it waits for the player
    timer->CountDown([this] { return expeditions.InPlay().EventEndTimeSpan(); });
    eventProgressbarView->Show();
    const std::vector<TrackMark>& presents = island->presents.Marks();
    const std::vector<ItemVisualData> last = presents.empty() ? std::vector<ItemVisualData>() : visuals.GetItemsVisualData(presents.back().reward);
    finalRewardImage->SetActive(!last.empty());
    if (!last.empty()) finalRewardImage->SetSprite(last.front().SpriteBig);
    infoTooltip->FastHide();
    scrollRect->scroll = {};
    Refresh();
}

void ExpeditionCompendiumWindow::OnStartShowWindow() { eventProgressbarView->CheckAndTakeRewardAsync(); }

void ExpeditionCompendiumWindow::Explain() { infoTooltip->Toggle(3); }

/// What has changed comes first, then what pays most, then what is nearest to its end.
void ExpeditionCompendiumWindow::Refresh() {
    if (!island) return;
    // One number that changes with either part: 2 steps done and 35 counted give 200035. Points
    // taken don't enter it, so collecting doesn't count as a change.
    const auto howFar = [](const IslandStory::Task& task) { return task.done * 100'000 + (task.step ? task.step->now : 0); };
    // The lowest comes first. A changed task gets INT_MIN, a waiting reward of 5 gives -5000, a
    // running step with 35 counted gives -35, and a task with neither goes last. Running steps are
    // compared by what is counted, not by what is left.
    const auto order = [&](const IslandStory::Task& task) {
        if (const auto last = seen.find(task.task->Id); last != seen.end() && last->second != howFar(task)) return INT_MIN;
        if (task.HasPoints()) return -1000 * task.task->Steps[task.taken].Reward;
        return task.step ? -task.step->now : INT_MAX;
    };
    std::vector<IslandStory::Task> tasks = island->story.Tasks();
    std::ranges::stable_sort(tasks, {}, order);
    const auto rows = quests.SetActiveObjectsCount(*eventQuestInfoPrototype, int(tasks.size()));
    for (std::size_t i = 0; i < tasks.size(); ++i) {
        rows[i]->Setup(*island, tasks[i]);
        // Noted only after sorting, so a task that has changed is put first once and not at the
        // next Refresh.
        seen[tasks[i].task->Id] = howFar(tasks[i]);
        Listen<&ExpeditionCompendiumWindow::Collect>(rows[i]->OnCollect);
        Listen<&ExpeditionCompendiumWindow::LookUp>(rows[i]->OnLookUp);
    }
}

void ExpeditionCompendiumWindow::Collect(std::uint64_t quest) {
    const auto row = std::ranges::find(quests.Active(), quest, [](const Ref<EventQuestInfo>& each) { return each->Id(); });
    // Measured before the points are taken, since Refresh may give this row to another task. The
    // quest must belong to an active row.
    const Vec2 from = Layout::OnScreen(*(*row)->rewardPosition).Centre();
    if (const int points = island->story.TakePoints(quest)) flying.Launch("event_points", points, from);
    Refresh();
}

void ExpeditionCompendiumWindow::LookUp(std::uint64_t quest) {
    // The window hides only if LeadTo succeeds; a task without a running step does nothing.
    for (const IslandStory::Task& task : island->story.Tasks())
        if (task.task->Id == quest && task.step && LeadTo(island->WhereIs(*task.step->trigger))) Hide();
}

}
