/*
 * Draws the calendar's presents, its days and the sign that sells the golden line. A day view asks
 * the facade which presents to show and hands each to a present view, which picks its look from
 * the reward's state. A tap goes to the facade, and the opening animation starts from
 * OnRewardReceive, after the payment. While it runs, isOpening holds back redrawing, and new data
 * waits until the end.
 */
#include "events/calendar/DailyRewardView.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "events/calendar/DailyRewardFacade.h"
#include "events/calendar/DailyRewardWindows.h"
#include "shop/ads/AdButtons.h"
#include "ui/items/TooltipUtils.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr double untilRewardFlies = 0.2, opening = 0.8;   // seconds

void DailyRewardView::Describe(Fields& f) {
    f(FIELDS(shutterLooks, guests, shutters, guest, rewardIcon, lock, rewardText, tooltipSummoner, rewardButton, bonusButton, timer));
}

void DailyRewardView::OnEnable() {
    // Both buttons lead to the same method; the facade decides by the type whether an ad comes
    // first.
    Listen<&DailyRewardView::Receive>(rewardButton->OnClick);
    Listen<&DailyRewardView::Receive>(bonusButton->OnClick);
    Listen<&DailyRewardView::OnRewardReceive>(calendar.OnRewardReceive);
    timer->CountDown([this] { return calendar.MilestoneInfo().NextMilestoneTimeSpan; });
}

void DailyRewardView::SetDailyRewardData(const DailyReward& reward) {
    visibleDailyRewardData = reward;
    // Data that arrives during the opening is only kept, and Open draws it at the end. Otherwise
    // the bonus could take the place of the free present in the middle of its animation.
    if (!isOpening) Refresh();
}

void DailyRewardView::Refresh() {
    using enum DailyRewardState;
    // A golden present looks locked until the unlocking has been shown, even if the facade already
    // calls it Available; without this there would be no closed lock to open.
    const DailyReward& shown = visibleDailyRewardData;
    const bool isLockClosed =
        shown.rewardType == DailyRewardType::Premium && !calendar.GetLocalScenarioState(DailyRewardMainWindow::ShowedPremiumAnimation);
    const DailyRewardState state = isLockClosed ? Locked : calendar.GetDailyRewardState(shown);
    const bool isBonus = shown.rewardType == DailyRewardType::Bonus, canTake = state == Available;
    ShowReward();
    rewardButton->SetActive(canTake && !isBonus);
    bonusButton->SetActiveExternal(canTake && isBonus);
    timer->SetActive(state == NotAvailableByTimer);
    // Animator states bear the names of DailyRewardState, with "Bonus" as the one extra look, so
    // renaming a state there changes what is played. The check below keeps a refresh from
    // restarting a look that is already on.
    const std::string_view look = canTake && isBonus ? "Bonus" : ToText(state);
    if (const Ref<Animator> animator = node->Get<Animator>(); animator && !animator->IsIn(look)) animator->Play(look);
}

/// Several things are a chest, whose tooltip lists them.
void DailyRewardView::ShowReward() {
    const std::size_t day = std::size_t(visibleDailyRewardData.milestone);
    // Looks repeat by day: with three of them, day 4 takes number 4 % 3 = 1. Both lists need at
    // least one entry, as a remainder by zero is undefined.
    for (const Ref<Node>& shutter : shutters) shutter->box.sprite = shutterLooks[day % shutterLooks.size()];
    guest->box.sprite = guests[day % guests.size()];
    const std::vector<ItemVisualData> items = visuals.GetItemsInShowingOrder(visibleDailyRewardData.reward);
    // Leaves the icon, text and tooltip as they were.
    if (items.empty()) return Log::Error("{0} don`t have visual data.", visibleDailyRewardData.id);
    rewardIcon->box.sprite = items.size() == 1 ? items[0].SpriteBig : "pictures/bank/chest";
    rewardText->SetText(items.size() == 1 ? items[0].CounterText : "");
    rewardText->SetActive(items.size() == 1);
    TooltipUtils::Explain(*tooltipSummoner, items);
}

// Passes a copy: paying sets off callbacks that may give this view new data while the facade still
// reads the present.
void DailyRewardView::Receive() { calendar.Receive(DailyReward(visibleDailyRewardData)); }

void DailyRewardView::OnRewardReceive(const DailyReward& received) {
    // Every enabled view hears of every present, so each looks for its own id.
    if (received.id == visibleDailyRewardData.id && !isOpening) Run(Open(received.reward));
}

/// The present is the player's already.
Task<> DailyRewardView::Open(CashData reward) {
    // Clears the flag however the coroutine ends, even if it is dropped in one of its waits; a
    // view left with it set would not redraw on new data.
    AtEnd shut([this] { isOpening = false; });
    isOpening = true;
    rewardButton->SetActive(false);
    bonusButton->SetActiveExternal(false);
    Sound::Play(AudioEvent::ChestOpened);
    if (const Ref<Animator> animator = node->Get<Animator>()) animator->Play("Open");
    co_await RealSeconds(untilRewardFlies);
    // The reward came in by value, so what flies is what was paid, even if the view has been given
    // its next present meanwhile.
    flying.Collect(reward, rewardIcon);
    co_await RealSeconds(opening);
    isOpening = false;
    Refresh();
}

void DailyRewardView::OpenLock() { Animator::PlayToEnd(lock->Get<Animator>(), "Open"); }

// A day

void DailyRewardMilestoneView::Describe(Fields& f) {
    f(FIELDS(premiumDailyRewardView, dailyRewardView, milestoneNumberText, available, notAvailable, line));
}

void DailyRewardMilestoneView::SetMilestoneNumber(int number) {
    const DailyRewardMilestoneInfo day = calendar.MilestoneInfo();
    // Both are hidden first, since a day may have no golden present or no other one; the loop
    // brings back those that exist.
    premiumDailyRewardView->SetActive(false);
    dailyRewardView->SetActive(false);
    for (const DailyReward* reward : calendar.GetVisibleDailyRewards(number)) {
        DailyRewardView& view = reward->rewardType == DailyRewardType::Premium ? *premiumDailyRewardView : *dailyRewardView;
        view.SetActive(true);
        view.SetDailyRewardData(*reward);
    }
    milestoneNumberText->SetText(Format("{0}", number));
    // The first day has none before it to be joined to.
    line->SetActive(number != day.First);
    available->SetActive(number <= day.Current);
    notAvailable->SetActive(number > day.Current);
}

// The sign

void DailyRewardGoldPathView::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(viewportRect, left, right));
}

void DailyRewardGoldPathView::OnCreate() { Listen<&DailyRewardGoldPathView::ShowBuyWindow>(OnClick); }

void DailyRewardGoldPathView::ShowBuyWindow() {
    WindowManager& windows = Inject();
    windows.ShowWindow<DailyRewardGoldenPathBuyWindow>();
}

void DailyRewardGoldPathView::OnLateUpdate() {
    // Without a day to stand by, the sign stays where it is.
    if (!milestone) return;
    const Rect day = milestone->rect, view = viewportRect->rect;
    const float width = node->rect.w, dayEnd = day.x + day.w, viewEnd = view.x + view.w;
    const bool hasRoomBefore = isFirst && view.x <= day.x - width, isBehind = dayEnd < view.x;
    // Chooses the side of the day. With a view from 0 to 1000 and a sign 200 wide, a day at 300 to
    // 500 has it on the right, as 500 + 200 < 1000; a day at 700 to 900 has it on the left, from
    // 500. A first day with room before it takes the left at once.
    const bool isRight = !hasRoomBefore && (isBehind || (dayEnd > view.x && width + dayEnd < viewEnd));
    // Holds the sign at the edge when its day is scrolled away. In the same view, a day ending at
    // -200 puts it at 0, and one beginning at 1200 puts it at 1000 - 200 = 800.
    const float at = isRight ? std::max(dayEnd, view.x) : std::min(day.x, viewEnd) - width;
    node->position.x = at - node->rect.x;
    left->SetActive(!isRight);
    right->SetActive(isRight);
}

}
