/*
 * Shows the logbook as two tabs, one with the tasks that earn stamps and one with the road they
 * lead along. Each view listens to the logbook in play, the tasks and the window also to the
 * island, and fills itself again from the models after a change. Taps go back to the models:
 * collecting takes points by the task's id, looking up leads into the scene. Movement along the
 * road is not played by these refreshes but by a coroutine, which waits until the window is in
 * front.
 */
#include "expedition/logbook/ExpeditionBattlePassWindow.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "expedition/Island.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/logbook/GuestBoosterExpeditionTutorial.h"
#include "expedition/logbook/INextIsland.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/windows/IslandPictures.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/PassRoadView.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ExpeditionBattlePassWindow> logbookWindow;
template struct Components<ExpeditionBattlePassQuestItemView, ExpeditionBattlePassQuestsView, ExpeditionBattlePasNextEventRewardView,
                           ExpeditionBattlePassRewardsContentView>;

void ShowLogbook(std::string source, ExpeditionBattlePassTab tab) {
    ExpeditionBattlePassController& logbooks = Inject();
    WindowManager& windows = Inject();
    // Without an active logbook the wish is dropped quietly, as Setup would throw.
    if (logbooks.IsActive()) windows.ShowWindow<ExpeditionBattlePassWindow>(std::move(source), tab);
}

// A task

void ExpeditionBattlePassQuestItemView::Describe(Fields& f) {
    f(FIELDS(message, progressText, rewardText, iconImage, stars, progressImage, progressGroup, rewardGroup, completedFx, finished));
    f(FIELDS(lockImage, goldenShine, unlockLabelGroup, button, lookUpButton));
}

void ExpeditionBattlePassQuestItemView::OnCreate() {
    Listen<&ExpeditionBattlePassQuestItemView::Collect>(button->OnClick);
    Listen<&ExpeditionBattlePassQuestItemView::LookUp>(lookUpButton->OnClick);
}

/// Of one thing that is built step by step these are told, not whether it is finished.
std::string ExpeditionBattlePassQuestItemView::Progress(const StoryProgress& step) const {
    // Needs an island; Show calls this only when there is one.
    const Island& island = *logbooks.InPlay().expedition.TheIsland();
    if (step.trigger->Type == StoryTriggerType::ObjectKeyActionTrigger)
        for (const Thing* thing : island.story.Meant(*step.trigger))
            if (thing->Steps() > 1) return Format("{0}/{1}", island.Step(*thing), thing->Steps());
    return Format("{0}/{1}", step.now, step.target);
}

void ExpeditionBattlePassQuestItemView::Show(const IslandTasks::Task& quest) {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    const Ref<Island> island = logbook.expedition.TheIsland();
    // Views are used again for other tasks, so Collect and LookUp go by this id and not by a task
    // they remember.
    id = quest.task->Id;
    message->SetTerm(quest.task->Message);
    // A task is in one of three states: points wait, a step is under way, or it is over because
    // neither is left. The groups below are switched by these.
    const bool isUnlocked = logbook.quests.IsQuestUnlocked(quest), hasPoints = quest.HasPoints(), isOver = !hasPoints && !quest.step;
    const bool isForTicket = ExpeditionBattlePassQuestModel::IsAvailableByTicket(*quest.task);

    progressGroup->SetActive(!hasPoints && !isOver);
    if (quest.step && island) {
        progressText->SetText(Progress(*quest.step));
        // 3 of 4 fills 0.75. The casts keep the fraction, a count beyond the target stays at 1,
        // and a target of 0 counts as full instead of being divided by.
        progressImage->box.fill = quest.step->target > 0 ? std::clamp(float(quest.step->now) / float(quest.step->target), 0.f, 1.f) : 1;
    }
    rewardGroup->SetActive(quest.Points() > 0);
    rewardText->SetText(Format("{0}", quest.Points()));
    button->SetActive(isUnlocked && hasPoints);
    completedFx->SetActive(isUnlocked && hasPoints);
    // Takes the button's place when points wait that the player may not take yet.
    unlockLabelGroup->SetActive(!isUnlocked && hasPoints);
    lockImage->SetActive(!isUnlocked);
    goldenShine->SetActive(isUnlocked && isForTicket);
    finished->SetActive(isOver);
    lookUpButton->SetActive(quest.step.has_value() && !hasPoints && stage.Scene());
    // While points wait, the picture belongs to the step they are for, otherwise to the one under
    // way. After the last step the count equals the number of steps, so it is held back: 3 done of
    // 3 gives index 2.
    const int step = std::min(hasPoints ? quest.taken : quest.done, int(quest.task->Steps.size()) - 1);
    if (island) iconImage->SetSprite(IslandPictures::OfKey(*island, quest.task->Steps[step].Trigger.IconKey));
    // One star for each step, full for those already collected. With 2 taken of 3, the third star
    // is empty.
    for (int i = 0; const Ref<Image>& star : shownStars.SetActiveObjectsCount(*stars[0], int(quest.task->Steps.size())))
        star->SetSprite(i++ < quest.taken ? "pictures/icons/star" : "pictures/icons/star-empty");
}

void ExpeditionBattlePassQuestItemView::Collect() {
    // Read before the points are taken, so that the stamps start where the reward stood even if
    // taking them redraws the row.
    const Vec2 from = Layout::OnScreen(*rewardGroup).Centre();
    const int points = logbooks.InPlay().quests.TakePoints(id);
    // Nothing was taken, so there is no sound and nothing flies.
    if (points == 0) return;
    Sound::Play(AudioEvent::ExpCompendiumQuestCompleted);
    flying.Launch(ItemIds::ExpeditionBattlePassToken, points, from);
}

void ExpeditionBattlePassQuestItemView::LookUp() {
    const Ref<Island> island = logbooks.InPlay().expedition.TheIsland();
    // LeadTo stands last because it acts: it runs only for this task, with a step under way and an
    // island. The window hides only if it led somewhere.
    for (const IslandTasks::Task& quest : logbooks.InPlay().quests.All())
        if (quest.task->Id == id && quest.step && island && LeadTo(island->WhereIs(*quest.step->trigger)))
            node->FindAbove<ExpeditionBattlePassWindow>()->Hide();
}

// All of them

void ExpeditionBattlePassQuestsView::Describe(Fields& f) { f(FIELDS(content, chest, presents, questItemViewSample)); }

void ExpeditionBattlePassQuestsView::OnEnable() {
    ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    Listen<&ExpeditionBattlePassQuestsView::Refresh>(logbook.OnPassChanged);
    if (const Ref<Island> island = logbook.expedition.TheIsland()) Listen<&ExpeditionBattlePassQuestsView::Refresh>(island->OnChanged);
    // Fixed once for each opening. Refresh keeps to it, so rows don't jump about under the finger
    // when a task is collected.
    order = logbook.quests.InShowingOrder();
    Refresh();
    // The first row holds what is most worth seeing, so the list begins there.
    if (!rows.Active().empty()) ScrollHelper::CentredOnChild(*content, *rows.Active()[0]->node);
}

void ExpeditionBattlePassQuestsView::Refresh() {
    chest->SetActive(logbooks.InPlay().HasChest());
    presents->SetActive(!logbooks.InPlay().HasChest());
    const std::vector<IslandTasks::Task> quests = logbooks.InPlay().quests.All();
    const auto shown = rows.SetActiveObjectsCount(*questItemViewSample, int(order.size()));
    for (std::size_t row = 0; row < order.size(); ++row) {
        const auto quest = std::ranges::find(quests, order[row], [](const IslandTasks::Task& each) { return each.task->Id; });
        // A task that is gone keeps its place in the order and is only hidden, so the other rows
        // still match their ids.
        if (quest == quests.end()) shown[row]->SetActive(false);
        else shown[row]->Show(*quest);
    }
}

// Empty when no row in use shows that task, so the caller has to check.
Ref<ExpeditionBattlePassQuestItemView> ExpeditionBattlePassQuestsView::Find(std::uint64_t quest) const {
    const auto row = std::ranges::find(rows.Active(), quest, [](const auto& each) { return each->Quest(); });
    return row == rows.Active().end() ? Ref<ExpeditionBattlePassQuestItemView>() : *row;
}

// The next island

void ExpeditionBattlePasNextEventRewardView::Describe(Fields& f) {
    f(FIELDS(icon, title, lockedState, unlockedState, comingSoonText, unlockNextEventButton));
}

void ExpeditionBattlePasNextEventRewardView::OnCreate() {
    Listen<&ExpeditionBattlePasNextEventRewardView::GoThere>(unlockNextEventButton->OnClick);
}

void ExpeditionBattlePasNextEventRewardView::UpdateView(const ExpeditionBattlePassModel& logbook) {
    SetActive(!logbook.HasChest() && logbook.IsOnMap());
    for (const INextIsland& way : next) {
        const std::optional<NextIsland> island = way.Next();
        // A way without an island is passed over. If several have one, the last fills the view; if
        // none has, the former content stays.
        if (!island) continue;
        icon->SetSprite(island->picture);
        title->SetTerm(island->name);
        lockedState->SetActive(!logbook.IsLineCompleted());
        unlockedState->SetActive(logbook.IsLineCompleted());
        comingSoonText->SetActive(island->isComingSoon);
        // Hangs on the island and not on the road, so the unlocked state can stand without a
        // button.
        unlockNextEventButton->SetActive(island->isOpen);
    }
}

void ExpeditionBattlePasNextEventRewardView::GoThere() {
    for (INextIsland& way : next) way.GoThere();
}

// The road

void ExpeditionBattlePassRewardsContentView::Describe(Fields& f) {
    f(FIELDS(road, nextEventRewardView, activeGroup, inactiveGroup, progress));
}

void ExpeditionBattlePassRewardsContentView::OnEnable() {
    ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    Listen<&ExpeditionBattlePassRewardsContentView::Refresh>(logbook.OnPassChanged);
    // The chest counts as one mark here: 10 marks before it make 11.
    road->Show(logbook, logbook.MarksCount(), logbook.HasChest());
    nextEventRewardView->node->BringToFront();   // behind the last mark
    Refresh();
    // Started after the road is laid out, since it moves along it.
    Run(Follow());
}

void ExpeditionBattlePassRewardsContentView::Refresh() {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    nextEventRewardView->UpdateView(logbook);
    // activeGroup shows while the ticket is missing and inactiveGroup once it is there, so one of
    // them is always on.
    activeGroup->SetActive(!logbook.HasTicket());
    inactiveGroup->SetActive(logbook.HasTicket());
    progress->SetActive(logbook.HasChest() || !logbook.IsLineCompleted());
}

bool ExpeditionBattlePassRewardsContentView::IsInFront() const {
    const Ref<ExpeditionBattlePassWindow> window = windows.CurrentWindow<ExpeditionBattlePassWindow>();
    // The window may not be the current one, in which case the reference is empty; that is asked
    // first. Windows still loading and awards being shown would cover the road as well.
    return window && window->IsShown() && !windows.HasWindowLoadingInCoroutine() && !awards.IsShowingRewards();
}

/// Whatever changes while it is open is played as soon as nothing covers it.
Task<> ExpeditionBattlePassRewardsContentView::Follow() {
    // Runs on without an end of its own. Each pass plays at most one thing and then lets a frame
    // go by, and isExplained lasts over all passes.
    for (bool isExplained = false;; co_await NextFrame()) {
        co_await Until([this] { return IsInFront(); });
        // Asked after the waiting, as the logbook in play may have changed meanwhile.
        ExpeditionBattlePassModel& logbook = logbooks.InPlay();
        // Stamps that arrive during the movement are found on the next pass and played then. The
        // lesson waits until there is nothing left to catch up on; the exchange returns the old
        // value and sets the flag, so it plays once for each opening.
        if (logbook.Shown() != logbook.Now()) co_await road->Advance(logbook.Shown(), logbook.Now());
        else if (!std::exchange(isExplained, true)) co_await lesson.Play(logbook, road);
    }
}

// The window

void ExpeditionBattlePassWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(tabs, timer, timerPanel, questsDot, rewardsDot));
}

void ExpeditionBattlePassWindow::Setup(ExpeditionBattlePassTab tab) {
    if (!logbooks.IsActive()) throw std::runtime_error("Attempt to show a window when battle pass is not active.");
    SetActiveTab(tab);
}

// Only Rewards passes true. Auto passes false, just as the tasks do.
void ExpeditionBattlePassWindow::SetActiveTab(ExpeditionBattlePassTab tab) { tabs->Open(tab == ExpeditionBattlePassTab::Rewards); }

void ExpeditionBattlePassWindow::OnEnable() {
    ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    Listen<&ExpeditionBattlePassWindow::Refresh>(logbook.OnPassChanged);
    if (const Ref<Island> island = logbook.expedition.TheIsland()) Listen<&ExpeditionBattlePassWindow::Refresh>(island->OnChanged);
    // An end a year or more away counts as none: 364 days show the timer, 365 don't.
    const bool hasEnd = logbook.expedition.EventEndTimeSpan() < TimeSpan::FromDays(365);
    timerPanel->SetActive(hasEnd && !logbook.IsOnMap());
    // Holds the expedition by reference and asks for the time left anew, so the expedition has to
    // outlive the countdown.
    timer->CountDown([&expedition = logbook.expedition] { return expedition.EventEndTimeSpan(); });
    Refresh();
}

void ExpeditionBattlePassWindow::Refresh() {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    // The logbook can close while the window is open. Then the window goes too, and the dots are
    // left as they are.
    if (!logbook.IsActive()) return ForceHide();
    questsDot->SetActive(logbook.quests.CountToCollect() > 0);
    rewardsDot->SetActive(logbook.Count(PassState::Ready) > 0);
}

}
