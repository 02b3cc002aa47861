/*
 * Draws the cake and hands out its presents, while the facade keeps the true score, the marks and
 * what was received. The main window begins at the points the player last saw, moves to the
 * present score, saves that, and only then opens the present window if rewards wait. Its own shown
 * tells how far the picture has come, not the score. The present window receives through the
 * facade and starts the giving out before it hides, because the main window goes on to wait for
 * it.
 */
#include "events/cake/WinStreakCakeWindows.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/cake/CakeView.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/ads/AdButtons.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/Confetti.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<WinStreakCakeMainWindow> mainWindow;
static const WindowClass<WinStreakCakeApplyRewardWindow> apply;
static const WindowClass<WinStreakCakeAnnounceWindow> announce;
static const WindowClass<WinStreakCakeEventInfoWindow> info;
static const WindowClass<WinStreakCakePointInfoWindow> points;
template struct Components<WinStreakCakeMilestoneView, WinStreakCakePointInfoItemView>;

static void ShowGoods(const Ref<SimpleRewardWidget>& goods, const CashData& reward) {
    UICashDataProvider& visuals = Inject();
    WinStreakCakeFacade& cake = Inject();
    goods->SetItemVisualData(cake.SortRewardByPriority(visuals.GetItemsVisualData(reward)));
}

// A tier

void WinStreakCakeMilestoneView::Describe(Fields& f) {
    f(FIELDS(target, rewards, bonusRewards, locked, inProgress, unlocked, taken, film));
}

void WinStreakCakeMilestoneView::Init(int itsMark) {
    mark = itsMark;
    target->SetText(std::to_string(cake.Marks()[mark].target));
    ShowGoods(rewards, cake.Marks()[mark].reward);
    ShowGoods(bonusRewards, cake.BonusOf(mark));
}

// Taken is asked of the facade, not passed in, so a tier can be Unlocked and taken at once.
// ShowTiers therefore has to run again after rewards were received.
void WinStreakCakeMilestoneView::SetState(WinStreakCakeMilestoneState state) {
    locked->SetActive(state == WinStreakCakeMilestoneState::Locked);
    inProgress->SetActive(state == WinStreakCakeMilestoneState::InProgress);
    unlocked->SetActive(state == WinStreakCakeMilestoneState::Unlocked);
    taken->SetActive(cake.IsReceived(mark));
    film->SetActive(!taken->IsActiveSelf());
}

Node& WinStreakCakeMilestoneView::Rewards() const { return *rewards->node; }
Node& WinStreakCakeMilestoneView::BonusRewards() const { return *bonusRewards->node; }

// The cake

void WinStreakCakeMainWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(view, sample, bar, progressText, timer, confetti));
}

void WinStreakCakeMainWindow::Setup() {
    // Without marks, from and to would both stay 0 in ShowPoints, and the bar would be divided by
    // their difference.
    if (!cake.IsActive() || cake.Marks().empty()) throw std::runtime_error("There is no cake to be shown");
}

void WinStreakCakeMainWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    Listen<&WinStreakCakeMainWindow::OnEnded>(cake.OnEventEnded);
    marks = cake.Marks();
    const int count = int(marks.size());
    const auto fromAbove = copies.SetActiveObjectsCount(*sample, count);
    // The copies come from the top down, marks from the lowest up. Turned round, one index means
    // the same tier in both, which ShowTiers and MoveTo rely on.
    tiers.assign(fromAbove.rbegin(), fromAbove.rend());
    for (int mark = 0; mark < count; ++mark) tiers[mark]->Init(mark);
    confetti->SetActive(false);
    view->SetSkin(cake.SkinId(), count);
    // Points seen on another cake do not count; the way then begins at 0.
    shown = seen.Data().eventId == cake.EventId() ? seen.Data().lastShownPointCount : 0;
    view->SetHeight(cake.Height(float(shown)));
    ShowPoints(float(shown));
    ShowTiers();
    isAtRest = false;
    timer->CountDown([this] { return cake.EventEndTimeSpan(); });
    Run(Follow());
}

/// On the way from the last whole tier to the next one, or at the end.
void WinStreakCakeMainWindow::ShowPoints(float now) {
    // Climbs until a target lies above now. With targets 3, 7 and 12 and now at 5 it stops at from
    // 3 and to 7: the text is 5/7, the bar (5 - 3) / (7 - 3), a half. From 12 on it ends with 7
    // and 12, and the clamp keeps the bar full. Targets must rise, as their difference is the
    // divisor.
    int from = 0, to = 0;
    for (const TrackMark& tier : marks)
        if (from = to, to = tier.target; float(to) > now) break;
    progressText->SetText(Format("{0}/{1}", int(now), to));
    bar->box.fill = std::clamp((now - float(from)) / float(to - from), 0.f, 1.f);
}

void WinStreakCakeMainWindow::ShowTiers() {
    // Goes by the points shown, not the score, so tiers open as the picture reaches them. With
    // targets 3, 7 and 12 and 7 shown, next is 2: two are unlocked, the third is in progress.
    int next = 0;
    while (next < int(tiers.size()) && marks[next].target <= shown) ++next;
    for (int mark = 0; mark < int(tiers.size()); ++mark)
        tiers[mark]->SetState(mark < next    ? WinStreakCakeMilestoneState::Unlocked
                              : mark == next ? WinStreakCakeMilestoneState::InProgress
                                             : WinStreakCakeMilestoneState::Locked);
}

Task<> WinStreakCakeMainWindow::Follow() {
    const int score = cake.Score();
    {
        std::optional<InterfaceBlocker> blocker;
        // Input is blocked only if something will move, and the braces free it again before the
        // presents open.
        if (score != shown) blocker.emplace();
        co_await Until([this] { return IsShown(); });
        // Down goes in one move, up halts at the tiers on the way. From 2 to 8 with targets 3, 7
        // and 12 the moves end at 3, 7 and 8.
        if (score < shown) co_await MoveTo(score);
        for (const TrackMark& tier : marks)
            if (shown < tier.target && tier.target <= score) co_await MoveTo(tier.target);
        if (shown < score) co_await MoveTo(score);
    }
    seen.Data().eventId = cake.EventId();
    seen.Set(&WinStreakCakePersistentData::lastShownPointCount, shown);
    isAtRest = true;
    co_await GiveRewards();
}

Task<> WinStreakCakeMainWindow::MoveTo(int score) {
    // From here on shown is the new score, which ShowTiers needs below, and from keeps the old one
    // to count from. The cake's movement starts before the count and is awaited after it, so the
    // slower of the two decides.
    const int from = std::exchange(shown, score);
    Task<> moving = view->PlayHeight(cake.Height(float(score)));
    if (from < score) Sound::Play(AudioEvent::FloretProgressbar);
    co_await Tween::Value(float(from), float(score), 0.8f, [this](float now) { ShowPoints(now); }).For(this).Play().Ended();
    co_await moving;
    ShowTiers();
    const auto whole = std::ranges::find(marks, score, &TrackMark::target);
    // Only a rise that ends exactly on a target is celebrated, not a fall or a halt between tiers.
    if (from > score || whole == marks.end()) co_return;
    Sound::Play(AudioEvent::Confetti);
    confetti->SetActive(false);
    confetti->SetActive(true);
    co_await Tween::Punch(tiers[whole - marks.begin()]->node, 0.08f, 0.5f).Play().Ended();
}

/// With the last one the cake may be over, and this window with it.
Task<> WinStreakCakeMainWindow::GiveRewards() {
    if (!cake.HasAvailableRewards()) co_return;
    co_await windows.ShowWindowCoroutine<WinStreakCakeApplyRewardWindow>("cake");
    co_await awards.AwaitRewardingCompleted();
    if (cake.IsActive()) ShowTiers();
}

// A present

void WinStreakCakeApplyRewardWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(rewards, rewardsWithBonus, applyRewardButton, watchButton));
}

void WinStreakCakeApplyRewardWindow::Setup() {
    ShowGoods(rewards, cake.AvailableRewards());
    ShowGoods(rewardsWithBonus, cake.AvailableRewards() + cake.AvailableBonus());
}

void WinStreakCakeApplyRewardWindow::OnEnable() {
    watchButton->Set(AdTypes::WinStreakCakeRewardsByAds);
    Listen<&WinStreakCakeApplyRewardWindow::OnTake>(applyRewardButton->OnClick);
    Listen<&WinStreakCakeApplyRewardWindow::OnWatch>(watchButton->OnClick);
}

void WinStreakCakeApplyRewardWindow::OnTake() {
    // Read before receiving, because afterwards these rewards no longer wait.
    const CashData reward = cake.AvailableRewards();
    cake.ReceiveAllAvailableRewards();
    if (!reward.IsEmpty()) ShowWhatCame(reward);
    Hide();
}

Task<> WinStreakCakeApplyRewardWindow::Watch() {
    const CashData reward = cake.AvailableRewards() + cake.AvailableBonus();
    // With nothing waiting it closes before an ad is asked for. An ad that brings nothing leaves
    // the window open, so the present can still be taken as it is.
    if (reward.IsEmpty()) co_return Hide();
    if (!co_await cake.TryReceiveAdsRewardAsync()) co_return;
    ShowWhatCame(reward);
    Hide();
}

// Has to run before Hide, so that the giving out is under way when GiveRewards in the main window
// comes to wait for it.
void WinStreakCakeApplyRewardWindow::ShowWhatCame(CashData reward) {
    RewardDisplayingModel present = cake.Present(std::move(reward));
    present.ComesByItself = true;   // he has just seen it here
    awards.GivingOutAwardAsync(std::move(present));
}

// A new cake

void WinStreakCakeAnnounceWindow::Describe(Fields& f) {
    TrackEventWindow::Describe(f);
    f(FIELDS(rewardPanels));
}

void WinStreakCakeAnnounceWindow::OnEnable() {
    TrackEventWindow::OnEnable();
    for (std::size_t mark = 0; mark < rewardPanels.size(); ++mark)
        ShowGoods(rewardPanels[mark], mark < cake.Marks().size() ? cake.Marks()[mark].reward : CashData());
}

void WinStreakCakeAnnounceWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    if (leadsOn) windows.ShowWindow<WinStreakCakeMainWindow>("announce");
}

// What levels are worth

void WinStreakCakePointInfoItemView::Describe(Fields& f) { f(FIELDS(counterText, descriptionText)); }

/// Players count levels from 1.
void WinStreakCakePointInfoItemView::Init(const WinStreakCakePointConfigData& row) {
    counterText->SetText(std::to_string(row.points));
    descriptionText->SetTerm(row.isLast ? "WinstreakCake/WinstreakCake/WindowInfoPoints/informationBlock1/MainHotel/Step5"
                                        : "WinstreakCake/WinstreakCake/WindowInfoPoints/informationBlock1/MainHotel/Step1",
                             {{"minlvl", row.minLevel + 1}, {"maxlvl", row.maxLevel + 1}});
}

void WinStreakCakePointInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(coreItemViews, bonusItemViews));
}

void WinStreakCakePointInfoWindow::OnEnable() {
    Fill(coreItemViews, "Core");
    Fill(bonusItemViews, "Bonus");
}

void WinStreakCakePointInfoWindow::Fill(const std::vector<Ref<WinStreakCakePointInfoItemView>>& views, std::string_view branch) {
    // Rows of the branch fill the views in order. With three views and two rows the third is
    // hidden; rows beyond the views are dropped, and without settings no view is shown.
    std::size_t used = 0;
    if (const WinStreakCakeEventConfigData* settings = cake.Settings())
        for (const WinStreakCakePointConfigData& row : settings->pointSettings)
            if (row.branchId == branch && used < views.size()) views[used++]->Init(row);
    for (std::size_t i = 0; i < views.size(); ++i) views[i]->SetActive(i < used);
}

}
