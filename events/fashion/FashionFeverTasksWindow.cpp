/*
 * Shows the tasks of one hotel at a time, lets the player take, change or wake them, and runs the
 * bar of the day's chests. The window hands a hotel and a slot number to its lines, and each line
 * reads its task anew from the model whenever that reports a change for its place. The same report
 * makes the window replay the chests. What the player has already seen is kept per event in the
 * persistent data, so that bars start from there and grow to the present state; it is therefore
 * read before it is overwritten.
 */
#include "events/fashion/FashionFeverTasksWindow.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/asset/DataFile.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "events/fashion/FashionFeverHotel.h"
#include "events/fashion/FashionFeverTaskIcons.h"
#include "events/fashion/FashionFeverUIPersistentData.h"
#include "events/fashion/FashionFeverWindows.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const WindowClass<FashionFeverTasksWindow> tasksWindow;

/// Thimbles, where the player can have more or fewer of them.
class BalanceWechselWidget : public BalanceCurrencyWidget {
    CurrencyName Currency() const override { return CurrencyName::FashionFeverWechsel; }
};
template struct Components<BalanceWechselWidget, FashionFeverTaskView, FashionFeverTasksSlot>;

// A task

void FashionFeverTaskView::Describe(Fields& f) {
    f(FIELDS(icon, rewardIcon, factor, done, descriptionText, rewardText, factorText, progressBar));
}

void FashionFeverTaskView::Show(const FashionTaskSlot& now, const CashData& reward, int before) {
    // Sets the bar to its starting point only. The caller follows with Replay to let it grow.
    const DataFile<FashionFeverTaskIcons> icons("FashionFeverTasksIcons");
    icon->box.sprite = icons->IconsDict.Get(now.task->questId, "pictures/things/needle");
    // A target of 1 has a wording of its own if the texts contain one; otherwise the general term
    // gets the number.
    const std::string one = now.task->Description() + "/One";
    if (now.task->triggerCountTarget == 1 && texts.Has(one)) descriptionText->SetTerm(one);
    else descriptionText->SetTerm(now.task->Description(), {{"COUNT", now.task->triggerCountTarget}});
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(reward);
    // A single item is shown by its own picture, while none or several share the present.
    rewardIcon->box.sprite = items.size() == 1 ? items[0].SpriteBig : "pictures/icons/present";
    const int amount = reward.GetCurrency(CurrencyName::FashionFeverWechsel);
    rewardText->SetActive(amount > 0);
    rewardText->SetText(Format("{0}", amount));
    factor->SetActive(amount > 0 && now.factor.Multiplier > 1);
    factorText->SetText(Format("x{0}", now.factor.Multiplier));
    done->SetActive(now.isDue);
    // The seen count can't be ahead of the real one: 5 seen and 2 done starts at 2.
    progressBar->Init(float(std::min(before, now.count)), float(now.task->triggerCountTarget));
}

// Keeps the maximum that Show has set through Init, so Show has to come first.
Task<> FashionFeverTaskView::Replay(int count) { return progressBar->InitAsync(float(count), progressBar->MaxValue()); }

void FashionFeverTaskView::ShowDone() {
    done->SetActive(true);
    Tween::Punch(done, 0.4f, 0.4f).Play();
}

// Its place

void FashionFeverTasksSlot::Describe(Fields& f) {
    f(FIELDS(task, rest, cutOut, takeButton, changeButton, confirmButton, wakeButton, adButton, changePriceText, wakePriceText, restTimer,
             changeTooltip));
}

void FashionFeverTasksSlot::OnCreate() {
    Listen<&FashionFeverTasksSlot::Take>(takeButton->OnClick);
    Listen<&FashionFeverTasksSlot::AskToChange>(changeButton->OnClick);
    Listen<&FashionFeverTasksSlot::Change>(confirmButton->OnClick);
    Listen<&FashionFeverTasksSlot::Wake>(wakeButton->OnClick);
    Listen<&FashionFeverTasksSlot::WakeByAd>(adButton->OnClick);
}

void FashionFeverTasksSlot::OnEnable() {
    Listen<&FashionFeverTasksSlot::OnChange>(tasks.OnChange);
    // Reads hotel and slot at each call, so the timer follows when Show gives this line another
    // place.
    restTimer->CountDown([this] { return tasks.At(hotel, slot).rest; });
}

void FashionFeverTasksSlot::Show(int newHotel, int newSlot) {
    hotel = newHotel;
    slot = newSlot;
    // Without a remembered task Refresh doesn't punch the line, so turning to another hotel isn't
    // taken for the arrival of a new task.
    shownTask.clear();
    // The question about a change belonged to the task that was shown before.
    changeTooltip->FastHide();
    Refresh();
}

void FashionFeverTasksSlot::OnChange(int changedHotel, int changedSlot) {
    if (changedHotel == hotel && changedSlot == slot) Refresh();
}

/// A new task comes in before the player's eyes.
void FashionFeverTasksSlot::Refresh() {
    const FashionTaskSlot now = tasks.At(hotel, slot);
    // A place without a task is hidden, and nothing below may touch the null task.
    SetActive(now.task);
    if (!now.task) return;
    const bool isResting = now.rest > TimeSpan();
    auto& before = seen.Of(event.EventId()).tasks;
    // Needs the old count, so it comes before the line that stores the new one. With 2 seen and 5
    // done the bar is set to 2 here, and Replay takes it to 5.
    task->Show(now, tasks.RewardOf(hotel, slot), before.Get(now.task->configId));
    task->node->alpha = isResting ? 0.5f : 1;
    before[now.task->configId] = now.count;
    seen.SaveData();
    task->Replay(now.count);
    // Only a different task in the same place is punched; mere progress on the shown one isn't.
    if (!shownTask.empty() && shownTask != now.task->configId) Tween::Punch(node, 0.05f, 0.4f).Play();
    shownTask = now.task->configId;

    rest->SetActive(isResting);
    takeButton->SetActive(now.isDue);
    cutOut->SetActive(now.isDue);
    changeButton->SetActive(!isResting && tasks.CanExchange(hotel, slot));
    changePriceText->SetText(Format("{0}", event.Data().changeQuestPriceHard.GetCrystals()));
    // An ad goes before payment: while one can wake the task, the paid button is hidden, so the
    // two don't stand there together.
    const bool hasAd = tasks.CanWakeByAd(hotel, slot);
    adButton->SetActive(isResting && hasAd);
    wakeButton->SetActive(tasks.CanWake(hotel, slot) && !hasAd);
    wakePriceText->SetText(Format("{0}", tasks.PriceToWake(slot).GetCrystals()));
}

/// Thimbles fly to their plate. Anything else is worth a window.
void FashionFeverTasksSlot::Take() {
    // Measured before the task is taken, as the refresh that follows a change can hide the button
    // that the thimbles start from.
    const Vec2 place = Layout::OnScreen(*takeButton->node).Centre();
    const CashData paid = tasks.Take(hotel, slot);
    const int thimbles = paid.GetCurrency(CurrencyName::FashionFeverWechsel);
    if (thimbles > 0) Sound::Play(AudioEvent::FashionThimble);
    if (thimbles > 0) flying.Launch(ItemIds::CurrencyItemIds().Get(CurrencyName::FashionFeverWechsel), thimbles, place);
    else if (!paid.IsEmpty()) awards.GivingOutAwardAsync({.CashData = paid, .AnalyticsSource = "fashion_fever_mission"});
}

void FashionFeverTasksSlot::AskToChange() { changeTooltip->Toggle(); }

void FashionFeverTasksSlot::Change() {
    if (changeTooltip->CurrentState() == ShowableTooltipWidget::State::Hiding) return;   // a second tap
    changeTooltip->Hide();
    // The state may have moved on since the button was drawn. In that case the line is drawn anew
    // and nothing is charged.
    if (!tasks.CanExchange(hotel, slot)) return Refresh();
    // As the change itself was possible a moment ago, a refusal is taken as a lack of crystals and
    // leads to the bank.
    if (!tasks.Exchange(hotel, slot)) IBankUIProvider::ShowBank("FashionFeverQuestChange");
}

void FashionFeverTasksSlot::Wake() {
    // Works as in Change: first whether it is still possible, then the bank if it fails all the
    // same.
    if (!tasks.CanWake(hotel, slot)) return Refresh();
    if (!tasks.Wake(hotel, slot)) IBankUIProvider::ShowBank("FashionFeverQuestTimer");
}

void FashionFeverTasksSlot::WakeByAd() {
    if (!tasks.CanWakeByAd(hotel, slot)) return Refresh();
    tasks.WakeByAd(hotel, slot);
}

// The window

void FashionFeverTasksWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(eventTimer, dayTimer, eventLikesText, hotelNameText, hotelText, hotelPicture, hotelLock, here, closed, hotelLikes,
             openHotelButton, infoButton, hotels, locks, news, slots, chestsBar));
}

void FashionFeverTasksWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&FashionFeverTasksWindow::ShowHotel>(hotels->OnOpen);
    Listen<&FashionFeverTasksWindow::Go>(openHotelButton->OnClick);
    Listen<&FashionFeverTasksWindow::ShowRules>(infoButton->OnClick);
}

// A negative argument stands for the current hotel. If that is negative too, the clamp opens the
// first one.
void FashionFeverTasksWindow::Setup(int hotel) { hotels->Open(std::clamp(hotel < 0 ? event.CurrentHotel() : hotel, 0, 2)); }

void FashionFeverTasksWindow::OnEnable() {
    Listen<&FashionFeverTasksWindow::OnTaskChange>(tasks.OnChange);
    Listen<&FashionFeverTasksWindow::OnEventUpdated>(event.OnDataUpdated);
    Listen<&FashionFeverTasksWindow::OnScoreChanged>(event.OnScoreChanged);
    eventTimer->CountDown([this] { return event.EventEndTimeSpan(); });
    dayTimer->CountDown([this] { return tasks.TimeToMidnight(); });
    // ReplayChests starts no run while isReplaying is set, so the flags are cleared before it is
    // called below.
    isReplaying = isChanged = false;
    ShowHotel(hotels->Opened());
    ReplayChests();
}

/// It closes with its event.
void FashionFeverTasksWindow::OnEventUpdated() {
    if (!event.IsRunning()) Hide(true);
}

void FashionFeverTasksWindow::OnScoreChanged() { ShowHotel(hotels->Opened()); }

void FashionFeverTasksWindow::ShowTabs() {
    for (int hotel = 0; hotel < int(locks.size()); ++hotel) {
        const bool isOpen = event.IsHotelOpen(hotel);
        bool isDue = false;
        for (int slot = 0; slot < tasks.SlotsCount(); ++slot) isDue = isDue || tasks.At(hotel, slot).isDue;
        locks[hotel]->SetActive(!isOpen);
        // A due task in a closed hotel isn't announced; its button shows the lock instead.
        news[hotel]->SetActive(isOpen && isDue);
    }
}

void FashionFeverTasksWindow::ShowHotel(int hotel) {
    for (int slot = 0; slot < int(slots.size()); ++slot) slots[slot]->Show(hotel, slot);
    closed->SetActive(!event.IsHotelOpen(hotel));
    // The lines and the `closed` sign are already set at this point. What follows indexes the
    // marks by hotel, which needs a hotel within the count.
    if (hotel >= event.HotelsCount()) return;
    const bool isOpen = event.IsHotelOpen(hotel), isHere = event.CurrentHotel() == hotel;
    // An open hotel aims at its own mark, a closed one at the likes that open it. The text and the
    // bar below share this target.
    const int likes = event.Score(), target = isOpen ? event.Marks()[hotel].target : event.LikesToOpen(hotel);
    ShowTabs();
    eventLikesText->SetText(Format("{0}/{1}", likes, event.Marks().back().target));
    hotelPicture->box.sprite = FashionFeverHotelPicture(hotel);
    hotelPicture->alpha = isOpen ? 1 : 0.5f;
    hotelLock->SetActive(!isOpen);
    hotelNameText->SetTerm(Format("FashionFever/FashionFeverDaily/Hotel{0}", hotel + 1));
    if (!isOpen) hotelText->SetTerm(Format("FashionFever/FashionFeverDaily/HotelLock{0}", hotel));
    else if (likes < target) hotelText->SetTerm("FashionFever/FashionFeverDaily/HotelUnlock", {{"amount", target}});
    // Hidden only for an open hotel whose mark is reached, so the old term left in it by the lines
    // above isn't seen.
    hotelText->SetActive(!isOpen || likes < target);
    auto& before = seen.Of(event.EventId());
    hotelLikes->Init(float(std::min(before.likes, likes)), float(target));
    // The end is capped at the target: 130 likes of 100 fill the bar to 100.
    hotelLikes->InitAsync(float(std::min(likes, target)), float(target));
    openHotelButton->SetActive(isOpen && !isHere);
    here->SetActive(isHere);
}

// Today's chests

/// A task that is done counts here when its reward was taken. What has opened a chest stays counted.
int FashionFeverTasksWindow::ShownTasks() const {
    int waiting = 0;
    for (int hotel = 0; hotel < event.OpenHotelsCount(); ++hotel)
        for (int slot = 0; slot < tasks.SlotsCount(); ++slot) waiting += tasks.At(hotel, slot).isDue;
    // Due tasks are in the score but not yet taken. A score of 3 with 2 of them waiting gives 1;
    // if a chest with target 2 was already received, the loop below lifts that to 2, so the bar
    // doesn't fall behind an opened chest.
    int shown = std::max(chests.Score() - waiting, 0);
    for (int chest = 0; chest < int(chests.Marks().size()); ++chest)
        if (chests.IsReached(chest) && chests.IsReceived(chest)) shown = std::max(shown, chests.Marks()[chest].target);
    return shown;
}

void FashionFeverTasksWindow::ReplayChests() {
    // Set before the test, so that a run already under way makes another round instead of a second
    // one starting beside it.
    isChanged = true;
    if (!isReplaying) Run(Replay());
}

/// Begins before the first chest that waits, whatever was seen of it.
Task<> FashionFeverTasksWindow::Replay() {
    isReplaying = true;
    // Resets the flag on each way out, also on the early return below. The Ref is tested because
    // the window may be gone by then.
    AtEnd ended([window = Ref(this)] {
        if (window) window->isReplaying = false;
    });
    // The flag is cleared before the state is read. A change that comes during one of the waits
    // sets it again and brings another round.
    while (std::exchange(isChanged, false)) {
        ShowTabs();
        const int now = ShownTasks();
        // The stored number can be higher than today's: 6 seen and 1 done starts at 1.
        int before = std::min(seen.Of(event.EventId()).dayTasks, now);
        std::vector<RewardMilestone> marks;
        for (int i = 0; i < int(chests.Marks().size()); ++i) {
            const int target = chests.Marks()[i].target;
            // The bar has to pass a chest's mark for the chest to be given. With target 4 and 5
            // already seen, it starts at 3 again.
            if (chests.IsAvailableToReceive(i)) before = std::min(before, target - 1);
            marks.push_back({.targetScore = float(target),
                             .isReceived = chests.IsReached(i) && chests.IsReceived(i),
                             .tooltip = "FashionFever/FashionFeverDaily/Chests",
                             .reward = chests.RewardOf(i),
                             .picture = HatBox(i)});
        }
        // Without chests there is no last mark to take the total from.
        if (marks.empty()) co_return;
        // Has to be read before the marks are moved into the bar.
        const float total = marks.back().targetScore;
        chestsBar->RefreshView(std::move(marks), total, float(before));
        co_await Until([this] { return IsShown(); });
        co_await chestsBar->ShowProgressChange(float(now), [this](int chest) { return GiveChest(chest); });
        // Stored only after the bar has run and its chests were dealt with. If the run doesn't get
        // this far, the next one shows the same stretch again.
        seen.Of(event.EventId()).dayTasks = now;
        seen.SaveData();
    }
}

Task<> FashionFeverTasksWindow::GiveChest(int chest) {
    // Read before Receive changes the chest's state, so the window shows what was in it when it
    // was opened.
    const CashData reward = chests.RewardOf(chest);
    // If the chest can't be had any more or Receive refuses, no award window appears.
    if (!chests.IsAvailableToReceive(chest) || !chests.Receive(chest)) co_return;
    co_await awards.GivingOutAwardAsync({.CashData = reward, .AnalyticsSource = "fashion_fever_mission_milestone"});
}

void FashionFeverTasksWindow::ShowRules() { windows.ShowWindow<FashionFeverRulesWindow>("fashion_fever"); }

void FashionFeverTasksWindow::Go() {
    // Taken before the window hides, as the tabs are what tells which hotel was meant.
    const int hotel = hotels->Opened();
    Hide();
    way.Enter(hotel);
}

}
