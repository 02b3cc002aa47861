/*
 * Shows the quests, points and milestones of the player's current hotel, with a second chance
 * pop-up, a rules window and a lobby button. The board holds no quest state of its own: it reads
 * the controller and the model, and keeps in `seen` what the player was last shown. Changes lead
 * to a run of UpdateViewAsync, which plays the step from the remembered values to the real ones,
 * gives out reached rewards and only then lets the model drop finished quests. While that runs
 * lockUI is set, and further changes only ask for another round.
 */
#include "events/hotelquests/HotelQuestEventWindow.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/hotelquests/HotelQuestTaskItem.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/TooltipUtils.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<HotelQuestEventWindow> board;
static const WindowClass<HotelQuestEventInfoWindow> info;
template struct Components<HotelQuestWidgetPreloader, HotelQuestLobbyWidget>;

static constexpr float milestoneProgressBarAnimationShowDuration = 1;
static constexpr float dailyTimerTooltipAutoHideDelaySeconds = 5;

// Milestones

void HotelQuestMilestoneRewardView::Describe(Fields& f) { f(FIELDS(pointAmountText, checkMark, singleRewardImage, singleRewardTooltip)); }

/// Several items are a present, whose tooltip lists them.
void HotelQuestMilestoneRewardView::Init(const TrackMark& mark) {
    UICashDataProvider& visuals = Inject();
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(mark.reward);
    pointAmountText->SetText(std::to_string(mark.target));
    // The present also stands in when the reward has no items at all, so items[0] is read only
    // when it exists.
    singleRewardImage->box.sprite = items.size() == 1 ? items[0].SpriteBig : "pictures/icons/present";
    TooltipUtils::Explain(*singleRewardTooltip, items);
}

void HotelQuestMilestoneRewardView::UpdateView(bool isCompleted) { checkMark->SetActive(isCompleted); }

// The second chance

void HotelQuestSecondChancePopUp::Describe(Fields& f) {
    f(FIELDS(secondChanceDurationText, secondChangeCrystalPriceText, declineBtn, buyBtn));
}

// Duration and price are read once here, not followed while the pop-up stays open.
void HotelQuestSecondChancePopUp::OnEnable() {
    Listen<&HotelQuestSecondChancePopUp::BuySecondChange>(buyBtn->OnClick);
    Listen<&HotelQuestSecondChancePopUp::DeclineSecondChance>(declineBtn->OnClick);
    const int minutes = quests.GetCurrentHotelSecondChanceDuration();
    // Whole hours are shown alone, otherwise minutes follow in two digits: 120 gives "2", 65 gives
    // "1:05", 45 gives "0:45".
    secondChanceDurationText->SetTerm(
        "HotelQuests/HotelQuest/Window/SecondChanceDuration",
        {{"amount", minutes % 60 ? Format("{0}:{1:D2}", minutes / 60, minutes % 60) : Format("{0}", minutes / 60)}});
    secondChangeCrystalPriceText->SetText(std::to_string(quests.GetCurrentHotelSecondChancePrice().GetCrystals()));
}

void HotelQuestSecondChancePopUp::BuySecondChange() {
    const bool canPay = wallet.CanAfford(quests.GetCurrentHotelSecondChancePrice());
    // A player who is short of crystals is sent to the bank, and the pop-up stays open behind it
    // so that he can still choose afterwards.
    if (!canPay) return IBankUIProvider::ShowBank("hotel_quest_second_chance");
    // Nothing is closed here: the board listens to OnBuySecondChange, and the update it starts
    // hides the pop-up.
    quests.TryBuyCurrentHotelSecondChance();
}

// The board

void HotelQuestEventWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(mainQuestRoot, sideQuestRoot, milestoneRootContainer, questItemSample, milestoneSample, eventTimerText, dailyResetTimerText,
             nextTasksTimerText, dailyTasksCompletedItemHolderUI, mainTasksCompletedItemHolder, dailyTimerTooltip, showDailyTimerTooltipBtn,
             openInfoWindowBtn, milestoneProgressBarView, currentHotelPointAmountText, mainQuestLimit, sideQuestLimit, secondChancePopUp));
}

// Each list is emptied by the exchange before its nodes are destroyed, so the members never hold
// views that are already gone.
void HotelQuestEventWindow::ClearUI() {
    for (const Ref<HotelQuestTaskItem>& item : std::exchange(cacheTasksItem, {}))
        if (item) Object::Destroy(&*item->node);
    for (const Ref<HotelQuestMilestoneRewardView>& view : std::exchange(hotelQuestMilestoneRewardViews, {}))
        if (view) Object::Destroy(&*view->node);
}

// Brings the board back to a clean start: copies from an earlier showing are removed, and the
// samples are hidden because they serve only as templates. Tasks are not made here but in
// ShowTasks, during the first update.
void HotelQuestEventWindow::Setup() {
    ClearUI();
    ChangeLockUI(false);
    isQuestCompositionUpdatePending = false;
    secondChancePopUp->SetActive(false);
    questItemSample->SetActive(false);
    milestoneSample->SetActive(false);
    for (const TrackMark& mark : quests.Marks()) {
        HotelQuestMilestoneRewardView& view = Templates::Copy(*milestoneSample, *milestoneRootContainer);
        view.SetActive(true);
        view.Init(mark);
        // The list's size before push_back is the index of this mark, 0 for the first one. Views
        // must stay in the order of Marks(), because TryGiveRewardAsync finds them by the same
        // index.
        view.UpdateView(quests.IsReceived(int(hotelQuestMilestoneRewardViews.size())));
        hotelQuestMilestoneRewardViews.push_back(&view);
    }
}

void HotelQuestEventWindow::OnEnable() {
    Listen<&HotelQuestEventWindow::OnChanged>(model.OnQuestsCompositionChanged);
    Listen<&HotelQuestEventWindow::OnChanged>(quests.OnActivateSecondChangeAwait);
    Listen<&HotelQuestEventWindow::OnChanged>(quests.OnBuySecondChange);
    Listen<&HotelQuestEventWindow::OnEventRefreshed>(quests.OnRefresh);
    Listen<&HotelQuestEventWindow::OpenInfoWindow>(openInfoWindowBtn->OnClick);
    Listen<&HotelQuestEventWindow::ToggleDailyTimerTooltip>(showDailyTimerTooltipBtn->OnClick);
    eventTimerText->CountDown([this] { return quests.GetRemainingEventTime(); });
    for (const Ref<PrettyTimer>& timer : {dailyResetTimerText, nextTasksTimerText})
        timer->CountDown([this] { return quests.GetRemainingTimeUntilSideQuestsRefresh(); });
    Run(UpdateViewAsync());
}

// UpdateViewAsync leaves the lock set when it ends by hiding the window, so it is released here.
void HotelQuestEventWindow::OnDisable() { ChangeLockUI(false); }

Ref<Node> HotelQuestEventWindow::MilestoneTrack() const { return node->FindNode("track"); }

// Items whose quest is no longer known are skipped; the result is empty when the pool has no item
// on the board.
Ref<Node> HotelQuestEventWindow::FirstTaskSlot(QuestPoolType pool) const {
    for (const Ref<HotelQuestTaskItem>& item : cacheTasksItem)
        if (QuestRuntime* quest = item ? quests.QuestFacade.TryGetQuest(item->QuestId()) : nullptr;
            quest && quest->SourceData().poolType == pool)
            return item->node;
    return {};
}

/// One change is shown at a time; the next one waits for its end.
void HotelQuestEventWindow::OnChanged() {
    // The lock has two meanings. With the pop-up hidden an update is running and will see the flag
    // at the end of its round. With the pop-up open no update is running, so a flag would be read
    // by nobody and a new update has to start, for instance after the purchase.
    if (lockUI && !secondChancePopUp->IsActive()) isQuestCompositionUpdatePending = true;
    else Run(UpdateViewAsync());
}

/// The event has ended, or was given up.
void HotelQuestEventWindow::OnEventRefreshed() {
    // While rewards are being shown the window stays; the running update notices the end of the
    // event afterwards and hides it then.
    if (!quests.IsCurrentHotelQuestActive() && !awards.IsShowingRewards()) Hide(true);
}

// The hide button goes with the lock, so the player can't close the board with it in the middle of
// an update.
void HotelQuestEventWindow::ChangeLockUI(bool isLocked) {
    lockUI = isLocked;
    HideButton->SetInteractable(!isLocked);
}

void HotelQuestEventWindow::UpdateLimitsText() {
    // Free is the pool of the main quests and Paid that of the side quests, here and in the rest
    // of the board.
    for (auto [label, pool] : {std::pair(mainQuestLimit, QuestPoolType::Free), std::pair(sideQuestLimit, QuestPoolType::Paid)})
        label->SetText(Format("{0}/{1}", quests.GetCompletedQuestAmount(pool), quests.GetActiveQuestAmount(pool)));
}

void HotelQuestEventWindow::UpdatePanelView() {
    // A pool without quests counts as done too, since 0 >= 0, and shows its completed panel.
    auto isDone = [&](QuestPoolType pool) { return quests.GetCompletedQuestAmount(pool) >= quests.GetActiveQuestAmount(pool); };
    const bool main = isDone(QuestPoolType::Free), side = isDone(QuestPoolType::Paid);
    mainQuestRoot->SetActive(!main);
    mainTasksCompletedItemHolder->SetActive(main);
    sideQuestRoot->SetActive(!side);
    dailyTasksCompletedItemHolderUI->SetActive(side);
}

void HotelQuestEventWindow::ShowTasks() {
    for (QuestRuntime* quest : quests.QuestFacade.GetQuestsByStatus({QuestStatus::Active, QuestStatus::Completed})) {
        const std::string& id = quest->Id();
        // Rounds repeat on the same board, so only quests without an item get one.
        if (std::ranges::any_of(cacheTasksItem, [&](const auto& item) { return item && item->QuestId() == id; })) continue;
        // A completed quest can still be in the model after its completion was shown; it must not
        // be played a second time.
        if (quest->Status() == QuestStatus::Completed && seen.IsQuestShowCompleted(quests.CurrentHotel(), id)) continue;
        const QuestData& data = quest->SourceData();
        HotelQuestTaskItem& item =
            Templates::Copy(*questItemSample, data.poolType == QuestPoolType::Free ? *mainQuestRoot : *sideQuestRoot);
        item.SetActive(true);
        // The item starts from the progress last shown, so that ReplayTasks can move it to the
        // present one.
        item.Initialize(*quest, content.GetIcon(data.iconId), seen.GetOldQuestProgress(quests.CurrentHotel(), id),
                        int(quests.QuestFacade.GetQuestProgress(id).target));
        cacheTasksItem.push_back(&item);
    }
}

Task<> HotelQuestEventWindow::UpdateViewAsync() {
    // Remembered before any reward is given, because taking the last milestone ends the event
    // during this update.
    const bool wasActive = quests.IsCurrentHotelQuestActive();
    ChangeLockUI(true);
    secondChancePopUp->SetActive(false);
    do {
        // Cleared before the work, not after it, so that a change arriving during one of the waits
        // below brings another round.
        isQuestCompositionUpdatePending = false;
        // Both lists are opened even if their quests are done, or the last task would finish
        // unseen. UpdatePanelView chooses the right panels after the loop.
        mainQuestRoot->SetActive(true);
        sideQuestRoot->SetActive(true);
        mainTasksCompletedItemHolder->SetActive(false);
        dailyTasksCompletedItemHolderUI->SetActive(false);
        UpdateLimitsText();
        // The points last shown, not the present ones: the bar starts there and is moved later by
        // UpdateMilestoneProgressBarAsync.
        const int points = seen.GetOrCreateHotel(quests.CurrentHotel()).lastShowMilestoneProgress;
        // Without milestones back() must not be called, and 1 keeps the bar's maximum above zero.
        milestoneProgressBarView->Init(float(model.ConvertRealScoreToVisualScore(points)),
                                       float(quests.Marks().empty() ? 1 : quests.Marks().back().target));
        currentHotelPointAmountText->SetText(std::to_string(points));
        ShowTasks();
        // The replay marks progress as seen, so it waits until the window is really visible.
        co_await Until([this] { return IsShown(); });
        try {
            co_await ReplayTasks();
            co_await UpdateMilestoneProgressBarAsync();
        } catch (const std::exception&) { Log::Exception(); }                         // a board that stays locked could not be left
        if (wasActive && !quests.IsCurrentHotelQuestActive()) co_return Hide(true);   // it was the last milestone
    } while (isQuestCompositionUpdatePending);
    // Finished quests are dropped only after their replay, which still looks them up in the model.
    // The counts may differ afterwards and are written again.
    model.ResetCompletedQuestAndUpdateSideQuestPool();
    UpdateLimitsText();
    UpdatePanelView();
    const bool isOver = quests.CanOfferSecondChance();
    secondChancePopUp->SetActive(isOver);
    // With a second chance on offer the board stays locked, so that the player has to buy or
    // decline.
    ChangeLockUI(isOver);
}

Task<> HotelQuestEventWindow::ReplayTasks() {
    std::vector<Task<>> replays;
    std::vector<Ref<HotelQuestTaskItem>> done;
    for (const Ref<HotelQuestTaskItem>& item : cacheTasksItem) {
        QuestRuntime* quest = quests.QuestFacade.TryGetQuest(item->QuestId());
        const bool isCompleted = quest && quest->Status() == QuestStatus::Completed;
        // Completed items are played and then removed; those of failed or vanished quests are
        // removed without a replay.
        if (!quest || quest->Status() == QuestStatus::Failed || isCompleted) done.push_back(item);
        if (!quest || quest->Status() == QuestStatus::Failed) continue;
        const ConditionAmount progress = quests.QuestFacade.GetQuestProgress(item->QuestId());
        // Progress beyond the target is cut: 7 of 5 is shown and remembered as 5.
        const int now = int(std::min(progress.current, progress.target));
        seen.SetQuestProgress(quests.CurrentHotel(), item->QuestId(), now);
        if (isCompleted) seen.SetShowCompleted(quests.CurrentHotel(), item->QuestId());
        replays.push_back(item->UpdateUIAsync(now, int(progress.target), isCompleted));
    }
    for (Task<>& replay : replays) co_await replay;
    // Removal waits for the replays and uses a separate list, because erasing from cacheTasksItem
    // inside the loop over it would invalidate that loop.
    for (const Ref<HotelQuestTaskItem>& item : done) {
        std::erase(cacheTasksItem, item);
        if (item) Object::Destroy(&*item->node);
    }
}

Task<> HotelQuestEventWindow::UpdateMilestoneProgressBarAsync() {
    // A reference into the remembered data, so the assignment below changes the record that
    // SaveData then stores.
    auto& last = seen.GetOrCreateHotel(quests.CurrentHotel()).lastShowMilestoneProgress;
    const int points = quests.Score();
    if (points != last && !quests.Marks().empty()) {
        // Stored before the animation: if that is cut short, the same points are not played again.
        last = points;
        seen.SaveData();
        currentHotelPointAmountText->SetText(std::to_string(points));
        co_await milestoneProgressBarView->InitAsync(float(model.ConvertRealScoreToVisualScore(points)),
                                                     float(quests.Marks().back().target), milestoneProgressBarAnimationShowDuration);
    }
    // Asked even when the points have not moved, so a reward left over from an earlier time is
    // still given.
    co_await TryGiveRewardAsync();
}

Task<> HotelQuestEventWindow::TryGiveRewardAsync() {
    const CashData sum = quests.AvailableRewards();
    if (sum.IsEmpty()) co_return;
    // The callback captures the controller instead of the window, so taking the rewards does not
    // depend on this window.
    HotelQuestController& owner = quests;
    co_await awards.GivingOutAwardAsync({.CashData = sum, .ComesByItself = true, .AnalyticsSource = "hotel_quest"},
                                        [&owner] { owner.TryGainCurrentHotelMilestoneReward(); });
    // Every mark is read again, as one sum can cover several milestones.
    for (int mark = 0; mark < int(hotelQuestMilestoneRewardViews.size()); ++mark)
        hotelQuestMilestoneRewardViews[mark]->UpdateView(quests.IsReceived(mark));
}

void HotelQuestEventWindow::OpenInfoWindow() { windows.ShowWindow<HotelQuestEventInfoWindow>("hotel_quest"); }
void HotelQuestEventWindow::ToggleDailyTimerTooltip() {
    if (!lockUI) dailyTimerTooltip->Toggle(dailyTimerTooltipAutoHideDelaySeconds);
}

// Its rules

void HotelQuestEventInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(description));
}

void HotelQuestEventInfoWindow::Setup() {
    const std::string branch(progress.CurrentProgress().Id());
    const bool hasOwnText = branch == "Bonus" || branch == "Alternative";
    // The two branches with their own text add their name to the term, such as "DescriptionBonus";
    // all others use the plain "Description".
    description->SetTerm("HotelQuests/HotelQuest/Info/Description" + (hasOwnText ? branch : ""));
}

// The lobby

void HotelQuestLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(eventTimerText, completedQuestAmountText));
}

Task<> HotelQuestLobbyWidget::Answer() { return windows.ShowWindowCoroutine<HotelQuestEventWindow>("lobby"); }

// Besides answering, this refreshes both texts of the button. Once time is up, finished quests
// turn the timer into a call to collect; with none finished the timer stays.
bool HotelQuestLobbyWidget::HasPresent() {
    const int completed = model.GetCompletedQuest();
    const TimeSpan left = quests.GetRemainingEventTime();
    if (left <= TimeSpan() && completed > 0) eventTimerText->Set("Captions/Collect");
    else eventTimerText->Set(left);
    completedQuestAmountText->SetText(std::to_string(completed));
    return completed > 0;
}

/// What he has finished is told first.
bool HotelQuestLobbyWidget::HasNews() { return LobbyButton::HasNews() || (model.HasNewTasks() && model.GetCompletedQuest() == 0); }

Node& HotelQuestWidgetPreloader::CreateInstance() { return *Templates::MakeView<HotelQuestLobbyWidget>(*node).node; }

void HotelQuestWidgetPreloader::OnEnable() {
    Listen<&HotelQuestWidgetPreloader::CheckWidgetLoad>(quests.OnRefresh);
    // The event may have begun before this listener existed, so the state is checked once right
    // away.
    CheckWidgetLoad();
}

}
