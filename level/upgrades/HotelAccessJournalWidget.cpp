/*
 * Draws the access progress of the current hotel and plays what has changed since the player last
 * saw it. Refresh, run on enabling and on DataChanged, restarts UpdateView, which shows the saved
 * state, waits for the journal, lets the bar grow, saves what was shown and then unlocks the next
 * hotel or gives the reward. Position uses the same saved record to tell flying stars where to
 * land.
 */
#include "level/upgrades/HotelAccessJournalWidget.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "hotels/access/HotelAccessFacade.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/LocSwitchWindow.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class JournalWindow;

/// Tells how stars are earned.
class HotelAccessInfoWindow : public WindowController {};

static const WindowClass<HotelAccessInfoWindow> accessInfo;
template struct Components<HotelAccessJournalWidget>;

static constexpr double pauseSeconds = 2, unlockSeconds = 3;
static constexpr float progressBarAnimDuration = 1.5f;
// The ink is also read back: Grow takes a star whose ink equals lit as one that has had its turn.
static constexpr Color unlit{110, 100, 140}, lit{255, 255, 255};

void HotelAccessJournalWidget::Describe(Fields& f) {
    f(FIELDS(root, progressBar, counterText, currentHotelIcon, nextHotelRoot, nextHotelIcon, giftBoxRoot, giftBoxTooltip, infoWindowButton,
             milestoneViews));
}

void HotelAccessJournalWidget::OnEnable() {
    Listen<&HotelAccessJournalWidget::Refresh>(access.DataChanged);
    Listen<&HotelAccessJournalWidget::OnInfoButton>(infoWindowButton->OnClick);
    Refresh();
}

void HotelAccessJournalWidget::Refresh() {
    // The earlier run and its tween end first, or two of them would move the same bar.
    updating.Stop();
    filling.Kill();
    hotel = locations.GetCurrentLocationName();
    root->SetActive(access.IsActive(hotel));
    if (root->IsActiveSelf()) Run(updating = UpdateView());
}

/// The bar reaches a star when its target is reached, however far apart the targets are.
float HotelAccessJournalWidget::FillOf(int progress) const {
    // Each target owns an equal share of the bar. With targets 2 and 6, a progress of 3 gives 0.5
    // + 0.5 * (3 - 2) / (6 - 2) = 0.625. From 6 on, or without targets, the bar is full.
    float from = 0, fill = 0;
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const float to = float(targets[i]), end = float(i + 1) / float(targets.size());
        if (float(progress) < to) return fill + (end - fill) * (float(progress) - from) / (to - from);
        from = to;
        fill = end;
    }
    return 1;
}

void HotelAccessJournalWidget::Show(int progress, int stars) {
    progressBar->SetFill(FillOf(progress));
    for (int i = 0; i < int(milestoneViews.size()); ++i) milestoneViews[std::size_t(i)]->box.ink = i < stars ? lit : unlit;
    counterText->SetText(Format("{0}/{1}", progress, access.GetMaxProgress(hotel)));
}

Task<> HotelAccessJournalWidget::UpdateView() {
    targets = access.GetMilestones(hotel);
    const HotelAccessHotelData* record = saved.Find(hotel);
    const int before = record ? record->lastShownHotelProgress : 0, now = access.GetCurrentProgress(hotel);
    // The record keeps the index of the last star shown, while Show wants a count: index 1 means
    // two lit stars.
    Show(before, record ? record->lastShownReachedMilestone + 1 : 0);

    const std::string next = access.HotelToUnlock(hotel);
    if (const auto* look = map.TryGetContentConfig(hotel)) currentHotelIcon->SetSprite(look->hotel);
    if (const auto* look = map.TryGetContentConfig(next)) nextHotelIcon->SetSprite(look->hotel);
    nextHotelIcon->SetInk(unlit);
    nextHotelRoot->SetActive(!next.empty());
    const bool mayUnlock = access.CanUnlockNextHotel(hotel) && access.IsCompleted(hotel), isOwed = access.PendingReward(hotel);
    // The gift box stands only where no next hotel follows, and goes once the hotel is completed
    // and nothing is owed.
    giftBoxRoot->SetActive(next.empty() && (isOwed || !access.IsCompleted(hotel)));
    if (const CashData* reward = giftBoxRoot->IsActiveSelf() ? access.GetHotelReward(hotel) : nullptr) giftBoxTooltip->Set(*reward);
    if (now == before && !mayUnlock && !isOwed) co_return;

    // Nothing moves before the journal is in view, or the player would miss the growth.
    co_await Until([this] { return windows.IsWindowOpenedAndShown<JournalWindow>(); });
    if (now != before) co_await Grow(before, now);
    // Saved only after the growth, so a run that Refresh stops midway begins again from the old
    // values.
    HotelAccessHotelData& shown = saved.Edit(hotel);
    shown.lastShownHotelProgress = now;
    shown.lastShownReachedMilestone = access.GetReachedMilestone(hotel);
    if (mayUnlock) co_await UnlockNextHotel(next);
    else if (isOwed) co_await GiveReward();
}

Task<> HotelAccessJournalWidget::Grow(int from, int to) {
    co_await RealSeconds(pauseSeconds);
    filling.Replace(Tween::Value(FillOf(from), FillOf(to), progressBarAnimDuration, [this](float fill) {
                        progressBar->SetFill(fill);
                        for (std::size_t i = 0; i < milestoneViews.size(); ++i) {
                            // The small tolerance lets a star light in spite of float rounding: of
                            // four stars the second lights from 0.499.
                            const bool isReached = fill >= float(i + 1) / float(milestoneViews.size()) - 0.001f;
                            if (!isReached || milestoneViews[i]->box.ink == lit) continue;
                            milestoneViews[i]->box.ink = lit;
                            Tween::Punch(milestoneViews[i], 0.6f, 0.6f).Play();
                        }
                    }).For(this));
    co_await filling.Ended();
    // Brings the counter up to date as well, which the tween leaves at the old number.
    Show(to, access.GetReachedMilestone(hotel) + 1);
}

/// Its lights go on, and the player is asked in.
Task<> HotelAccessJournalWidget::UnlockNextHotel(std::string next) {
    {
        // The lock lives only in this block. The three seconds outlast both tweens, and it is gone
        // before the windows change.
        ScreenLock locked;
        Tween::Tint(nextHotelIcon->node, lit, 1).Play();
        Tween::Punch(nextHotelIcon->node, 0.4f, 1.2f).Play();
        co_await RealSeconds(unlockSeconds);
    }
    access.UnlockHotel(next);
    if (Ref<WindowController> journal = windows.TryGetOpenedWindow<JournalWindow>()) journal->Hide();
    windows.ShowWindow<LocSwitchWindow>("hotel_access", HotelUnlockType::Stars);
}

/// It is paid when the player takes it, once.
Task<> HotelAccessJournalWidget::GiveReward() {
    const CashData* reward = access.PendingReward(hotel);
    if (!reward) return {};
    RewardDisplayingModel model;
    model.CashData = *reward;
    model.AnalyticsSource = "hotel_access_" + hotel + "_reward";
    // The callback may run when this widget is gone, so it holds a Ref to the facade and its own
    // copy of the hotel's name instead of this.
    return awards.GivingOutAwardAsync(std::move(model), [access = Ref<HotelAccessFacade>(&access), hotel = hotel] {
        if (access) access->ReceiveHotelReward(hotel);
    });
}

void HotelAccessJournalWidget::OnInfoButton() {
    if (giftBoxRoot->IsActiveSelf()) giftBoxTooltip->ShowTooltip();
    else windows.ShowWindow<HotelAccessInfoWindow>("journal");
}

/// The next star that the player will see light up.
Vec2 HotelAccessJournalWidget::Position() const {
    const HotelAccessHotelData* record = saved.Find(hotel);
    const int reached = access.GetReachedMilestone(hotel), shown = record ? record->lastShownReachedMilestone : -1;
    // One is added when the reached star has been shown already: reached 1 and shown 1 give 2, and
    // so do reached 2 and shown 1. The clamp stays on the last star when no further one is left.
    const int next = std::clamp(reached + (reached == shown), 0, int(milestoneViews.size()) - 1);
    return Layout::OnScreen(*milestoneViews[std::size_t(next)]).Centre();
}

}
