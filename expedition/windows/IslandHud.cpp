/*
 * Runs the controls around the island: the counters and buttons, and the frame that holds them
 * together. The widgets read their state from the services and the island in play, and refresh
 * when these report a change. Three of them also say which flying resources they take and where
 * these land. IslandHud brings parts out by the flags of the expedition, fades the whole frame
 * while people talk, and runs an endless task that opens waiting dialogs one by one when nothing
 * else is going on.
 */
#include "expedition/windows/IslandHud.h"
#include "core/EventManager.h"
#include "core/sound/Sound.h"
#include "core/time/Ticker.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "expedition/windows/ExpeditionInventoryWindow.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<EnergyBarView, ExpedtionInventoryButton, ResourcesMultiplierView, ExpeditionAlarmAdWidget, ExitButton,
                           EventProgressbarButton, IslandHud>;

// Energy

void EnergyBarView::Describe(Fields& f) {
    BalanceWidget::Describe(f);
    f(FIELDS(fillImage, energyTimerView, energyTimer));
}

void EnergyBarView::OnEnable() {
    BalanceWidget::OnEnable();
    Ticker& ticker = Inject();
    WalletController& wallet = Inject();
    // The tick keeps the timer going between changes of the wallet. It is unscaled, so it does not
    // depend on the speed of the game.
    Listen<&EnergyBarView::Refresh>(ticker.OnOneSecondTickUnscaled);
    Listen<&EnergyBarView::Refresh>(wallet.OnInventoryItemChanged);
    Listen<&EnergyBarView::OpenShop>(button->OnClick);
    Refresh();
}

bool EnergyBarView::Takes(std::string_view itemId) const { return itemId == ItemIds::ExpeditionEnergy; }
void EnergyBarView::Release(int amount) {
    BalanceWidget::Release(amount);
    Sound::Play(AudioEvent::ExpEnergyAdded);
}
int EnergyBarView::ActualBalance() const { return energy.Count(); }
// With 7 held and a maximum of 30 this gives "7/30".
std::string EnergyBarView::Written(int number) const { return Format("{0}/{1}", number, energy.Max()); }

void EnergyBarView::Refresh() {
    UpdateBalance();
    // The share stays at 1 when more is held than the maximum: 40 of 30 fills the bar just as 30
    // does, and 15 of 30 fills half. The inner max keeps a maximum of 0 from dividing by zero.
    Tween::Fill(fillImage, std::min(1.0f, float(energy.Count()) / float(std::max(1, energy.Max()))), 0.3f).Play();
    // At the maximum or above it there is nothing to wait for, so the timer goes.
    energyTimerView->SetActive(energy.Count() < energy.Max());
    energyTimer->Set(energy.UntilNext());
}

void EnergyBarView::OpenShop() { windows.ShowWindow<ExpeditionShopWindow>("expedition"); }

// The bag

void ExpedtionInventoryButton::Describe(Fields& f) { f(FIELDS(button, picture)); }

void ExpedtionInventoryButton::OnEnable() {
    Listen<&ExpedtionInventoryButton::Open>(button->OnClick);
    Listen<&ExpedtionInventoryButton::OnAppear>();
    Listen<&ExpedtionInventoryButton::OnDisappear>();
}

bool ExpedtionInventoryButton::Takes(std::string_view itemId) const {
    // Energy has its own bar, and event points are turned away too. Of the rest, the bag takes
    // what the stock says is kept here.
    return itemId != ItemIds::ExpeditionEnergy && itemId != "event_points" && stock.IsKeptHere(itemId);
}
Vec2 ExpedtionInventoryButton::Position() const { return Layout::OnScreen(*picture).Centre(); }
void ExpedtionInventoryButton::Release(int) { Tween::Punch(picture, 0.15f, 0.3f, 2).Play(); }

void ExpedtionInventoryButton::Open() { windows.ShowWindow<ExpeditionInventoryWindow>("expedition"); }
void ExpedtionInventoryButton::OnAppear(const Window_Appear& shown) {
    // The bag follows the window's own events and not the press, so it also swells when something
    // else opens the inventory.
    if (shown.Window->Is<ExpeditionInventoryWindow>()) SetOpen(true);
}
void ExpedtionInventoryButton::OnDisappear(const Window_Disappear& gone) {
    if (gone.Window->Is<ExpeditionInventoryWindow>()) SetOpen(false);
}
void ExpedtionInventoryButton::SetOpen(bool isOpen) { Tween::Scale(picture, isOpen ? 1.15f : 1, 0.3f).Ease(Ease::OutBack).Play(); }

// The multiplier

void ResourcesMultiplierView::Describe(Fields& f) { f(FIELDS(multiplierButton, multiplierText)); }

void ResourcesMultiplierView::OnEnable() {
    Listen<&ResourcesMultiplierView::Next>(multiplierButton->OnClick);
    if (const Ref<Island> island = expeditions.InPlay().TheIsland()) Listen<&ResourcesMultiplierView::Refresh>(island->OnChanged);
    Refresh();
}

void ResourcesMultiplierView::Refresh() {
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    if (!island) return;
    multiplierText->SetText(Format("x{0}", island->Multiplier()));
    // The last entry of Multipliers counts as the highest, so that list has to run upwards. The
    // last one is orange, others above 1 are green, and 1 is blue.
    const bool isHighest = island->Multiplier() == *std::rbegin(Island::Multipliers);
    multiplierButton->SetSkin(isHighest ? "orange" : island->Multiplier() > 1 ? "green" : "blue");
}

void ResourcesMultiplierView::Next() {
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    if (!island) return;
    island->NextMultiplier();
    // Read after the step, so the toast names the new multiplier.
    toasts.Invoke("Expedition/Hint/multiplicator_1", {{"value", island->Multiplier()}});
}

// The alarm clock

void ExpeditionAlarmAdWidget::Describe(Fields& f) { f(FIELDS(view, fillImage, rewardPosition, buyButton, reward)); }

void ExpeditionAlarmAdWidget::OnEnable() {
    Listen<&ExpeditionAlarmAdWidget::Watch>(buyButton->OnClick);
    Listen<&ExpeditionAlarmAdWidget::OnChanged>(adController.DataChanged);
    // Whether the clock is seen depends on the window manager being free, so windows that come and
    // go must refresh it as well as news of the ad.
    Listen<Window_Show, &ExpeditionAlarmAdWidget::Refresh>();
    Listen<Window_Hide, &ExpeditionAlarmAdWidget::Refresh>();
    adController.SetupTimer();
    Refresh();
}

// The counterpart to SetupTimer in OnEnable: the controller's timer is run for as long as this
// widget is enabled.
void ExpeditionAlarmAdWidget::OnDisable() { adController.StopTimer(); }

void ExpeditionAlarmAdWidget::OnChanged(AdTypes type) {
    if (type == AdTypes::ExpClock) Refresh();
}

void ExpeditionAlarmAdWidget::Refresh() {
    view->SetActive(adController.IsAdAvailable(AdTypes::ExpClock) && windows.IsFree());
    if (const CashData energy = adController.GetAdReward(AdTypes::ExpClock); !energy.IsEmpty())
        reward->SetText(Format("+{0}", energy.GetItemAmount(ItemIds::ExpeditionEnergy)));
}

// The ring is set anew at each update, since the share runs on between the events that lead to
// Refresh.
void ExpeditionAlarmAdWidget::OnUpdate() { fillImage->box.fill = adController.ActivityShare(); }

Task<> ExpeditionAlarmAdWidget::Watch() {
    // Reward and starting point are both taken before the film. Afterwards the ad may be used up
    // and the clock hidden, yet the energy still has to fly from where it stood.
    const CashData energy = adController.GetAdReward(AdTypes::ExpClock);
    const Vec2 from = Layout::OnScreen(*rewardPosition).Centre();
    const bool isSeen = co_await adController.WatchAds(AdTypes::ExpClock);
    if (isSeen && IsActive()) flying.Launch(ItemIds::ExpeditionEnergy, energy.GetItemAmount(ItemIds::ExpeditionEnergy), from);
}

// The way home

void ExitButton::Describe(Fields& f) { f(FIELDS(button)); }
void ExitButton::OnEnable() { Listen<&ExitButton::Leave>(button->OnClick); }
// This is a wide net: energy and things for the bag pass it too, so the answer alone does not
// settle where a resource flies.
bool ExitButton::Takes(std::string_view itemId) const { return itemId != ItemIds::ExpeditionBattlePassToken && itemId != "event_points"; }
Vec2 ExitButton::Position() const { return Layout::OnScreen(*button->node).Centre(); }
void ExitButton::Release(int) { Tween::Punch(button->node, 0.15f, 0.3f, 2).Play(); }
void ExitButton::Leave() { way.GoHome(); }

// The tasks

void EventProgressbarButton::Describe(Fields& f) { f(FIELDS(button, content, active)); }

void EventProgressbarButton::OnEnable() {
    Listen<&EventProgressbarButton::Open>(button->OnClick);
    if (const Ref<Island> island = expeditions.InPlay().TheIsland()) {
        // Refresh draws on tasks, points and presents, and each of the three has its own event.
        Listen<&EventProgressbarButton::Refresh>(island->OnChanged);
        Listen<&EventProgressbarButton::Refresh>(island->story.OnPointsTaken);
        Listen<&EventProgressbarButton::Refresh>(island->presents.OnRewardStatusChanged);
    }
    Refresh();
}

void EventProgressbarButton::Refresh() {
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    const std::vector<IslandStory::Task> tasks = island ? island->story.Tasks() : std::vector<IslandStory::Task>();
    content->SetActive(!tasks.empty());
    // Lit by points in any task or by a present that can be taken. Without an island the task list
    // is empty, so both content and mark are off.
    active->SetActive(std::ranges::any_of(tasks, &IslandStory::Task::HasPoints) || (island && island->presents.HasAvailableRewards()));
}

void EventProgressbarButton::Open() { windows.ShowWindow<ExpeditionCompendiumWindow>("expedition"); }

// All of it

void IslandHud::Describe(Fields& f) { f(FIELDS(fadeDuration, frame, timeLeft)); }

void IslandHud::OnEnable() {
    Listen<&IslandHud::OnWindowAppear>();
    Listen<&IslandHud::OnWindowHide>();
    // Either expedition may be the one in play, so both are listened to. The handlers ask InPlay
    // for the data, whichever of them called.
    Listen<&IslandHud::OnFlagChanged>(expeditions.main.OnFlagChanged);
    Listen<&IslandHud::OnFlagChanged>(expeditions.temporary.OnFlagChanged);
    Listen<&IslandHud::Begin>(expeditions.main.OnIslandOpened);
    Listen<&IslandHud::Begin>(expeditions.temporary.OnIslandOpened);
    // An island that is already open sends no event for this, so its parts are put in place at
    // once.
    Begin();
    Refresh();
}

void IslandHud::OnStart() {
    const auto left = [this] { return expeditions.InPlay().EventEndTimeSpan(); };
    timeLeft->CountDown(left);
    // Decided once, at the start: with 3 days left the timer is seen, with 400 days its parent is
    // hidden.
    timeLeft->node->Parent()->SetActive(left() < TimeSpan::FromDays(365));   // else it waits for the player
    Run(Tell());
}

void IslandHud::Begin() {
    // Every flag in the settings is applied without a fade, so a newly opened island starts with
    // the right parts and does not play their entrance.
    if (const ExpeditionEventData* data = expeditions.InPlay().Data())
        for (const UIActivationSettingsItem& item : data->uiActivationSettingsItems) Bring(item.FlagId, true);
}

// The value sent along is not used. Bring reads the flag from the expedition in play, which may
// not be the one that sent the event.
void IslandHud::OnFlagChanged(const std::string& flag, const bool&) { Bring(flag, false); }

void IslandHud::Bring(const std::string& flag, bool isFast) {
    const ExpeditionEventData* data = expeditions.InPlay().Data();
    if (!data) return;
    const bool isOut = expeditions.InPlay().GetFlag(flag);
    for (const UIActivationSettingsItem& item : data->uiActivationSettingsItems) {
        if (item.FlagId != flag) continue;
        for (const std::string& name : item.Waypoints) {
            const Ref<Node> part = frame->FindNode(name);
            // Names that are not found in the frame are passed over, and so are parts that already
            // stand as they should; those would otherwise fade once more.
            if (!part || part->IsActiveSelf() == isOut) continue;
            // Alpha is set before the part is switched on, so that a part which fades in is not
            // seen at full strength first.
            if (isOut) part->alpha = isFast ? 1 : 0;
            if (isOut || isFast) part->SetActive(isOut);
            if (isFast) continue;
            // At 0.5 seconds, a part coming in is active from the start and rises from 0 to 1. One
            // going out stays active for the half second, and is switched off only at the end;
            // switched off sooner, its fade would not be seen.
            Tween::Fade(part, isOut ? 1 : 0, fadeDuration).OnComplete([part, isOut] { part->SetActive(isOut); }).Play();
        }
    }
}

void IslandHud::SetShown(bool shown) {
    isShown = shown;
    Refresh();
}

void IslandHud::OnWindowAppear(const Window_Appear& appeared) {
    if (!appeared.Window->Is<ExpeditionDialogsWindow>()) return;
    doPeopleTalk = true;
    Refresh();
}

void IslandHud::OnWindowHide(const Window_Hide& hidden) {
    if (!hidden.Window->Is<ExpeditionDialogsWindow>()) return;
    doPeopleTalk = false;
    Refresh();
}

void IslandHud::Refresh() {
    // Two separate reasons to hide: a scene through SetShown, and a dialog. Kept apart, the end of
    // one does not bring the frame back while the other still holds.
    const bool isVisible = isShown && !doPeopleTalk;
    // Taps are refused at once, while the picture needs 0.2 seconds to fade.
    frame->isInteractable = isVisible;
    Tween::Fade(frame, isVisible ? 1 : 0, 0.2f).Play();
}

// What people want to say

bool IslandHud::MayTalk() const {
    // A missing scene does not hold talk back; a scene that is there must not be busy.
    return isShown && !scripts.IsActiveAnyTutorial() && blockers.ids.empty() && windows.IsFree() &&
           (!stage.Scene() || !stage.Scene()->IsBusy());
}

/// One after another, each a moment after what it is about.
Task<> IslandHud::Tell() {
    // Asks for the island anew each time, because it may change or go during the waits below. Null
    // means there is nothing to say.
    const auto next = [this]() -> const IslandDialog* {
        const Ref<Island> island = expeditions.InPlay().TheIsland();
        return island ? island->story.NextDialog() : nullptr;
    };
    for (;;) {
        co_await Until([&] { return MayTalk() && next(); });
        const IslandDialog* dialog = next();
        co_await RealSeconds(dialog->StartDelay);
        // Much can happen during the delay, so both conditions are asked again. If a window opens
        // one second into a delay of two, nothing is shown; the loop waits for quiet and then
        // counts the full two seconds anew. The dialog is passed on only if it is still the next
        // one.
        if (MayTalk() && next() == dialog) co_await windows.ShowWindowCoroutine<ExpeditionDialogsWindow>("expedition", *dialog);
        // Runs after a dropped attempt too, so each round ends with a short pause.
        co_await RealSeconds(0.2);
    }
}

}
