/*
 * Runs the calendar window, the window that offers its golden line and the lobby button with
 * today's number. The main window draws its columns from the facade when it is enabled and again
 * on Changed. Once shown, it goes through Present, which springs the golden locks, hands out
 * waiting golden presents together or opens the explanation. ResetEvent freezes the columns and
 * closes the window after a pause. The buy window adds up the golden presents of the round and
 * sends the player to the shop; if the line is open when he returns, the main window is shown
 * again.
 */
#include "events/calendar/DailyRewardWindows.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/calendar/DailyRewardFacade.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<DailyRewardMainWindow> mainWindow;
static const WindowClass<DailyRewardInfoWindow> infoWindow;
static const WindowClass<DailyRewardGoldenPathBuyWindow> buyWindow;
template struct Components<DailyRewardWidgetPreloader, DailyRewardWidget, DailyRewardMilestoneView, DailyRewardView,
                           DailyRewardGoldPathView>;

static constexpr double untilWindowClosed = 1.8, untilLocksAreOpen = 1;   // seconds

void DailyRewardMainWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(milestonePrototype, scrollRect, signRoom, goldPathView, infoButton));
}

void DailyRewardMainWindow::OnEnable() {
    Listen<&DailyRewardMainWindow::ShowInfo>(infoButton->OnClick);
    Listen<&DailyRewardMainWindow::UpdateView>(calendar.Changed);
    Listen<&DailyRewardMainWindow::OnReset>(calendar.ResetEvent);
    UpdateView();
    Run(ScrollToToday());
}

Task<> DailyRewardMainWindow::ScrollToToday() {
    co_await NextFrame();
    co_await Until([this] { return scrollRect->scrollRange.x > 0; });   // the days have their places
    const DailyRewardMilestoneInfo day = calendar.MilestoneInfo();
    // Columns start at the first day, so with First 1 and Current 4 the day sits at index 3. On
    // the first day the list stays where it begins.
    if (day.Current > day.First) ScrollHelper::CentredOnChild(*scrollRect, *milestones.Active()[day.Current - day.First]->node);
}

void DailyRewardMainWindow::UpdateView() {
    // From a reset until the next Setup the columns keep the finished round, though the facade may
    // already answer for the new one.
    if (isRoundOver) return;
    const DailyRewardMilestoneInfo day = calendar.MilestoneInfo();
    // Both ends count: days 1 to 7 need 7 - 1 + 1 = 7 columns.
    const auto columns = milestones.SetActiveObjectsCount(*milestonePrototype, day.Last - day.First + 1);
    int golden = 0;   // the newest open day that has a golden present
    for (int i = 0; i < int(columns.size()); ++i) {
        columns[i]->SetMilestoneNumber(day.First + i);
        // Days rise, so the last match wins: with golden presents on days 1, 2 and 5 and today
        // being 4, golden ends at 2. Zero means that none was found, and then there is no sign.
        if (day.First + i <= day.Current && calendar.TryGetDailyRewardData(day.First + i, DailyRewardType::Premium)) golden = day.First + i;
    }
    const bool hasSign = golden > 0 && !calendar.IsPremium();
    goldPathView->SetActive(hasSign);
    signRoom->SetActive(hasSign && golden == 1);
    if (hasSign) goldPathView->SetMilestone(columns[golden - day.First]->node, golden == 1);
}

void DailyRewardMainWindow::ShowInfo() { windows.ShowWindow<DailyRewardInfoWindow>("calendar"); }

/// The last present still flies.
void DailyRewardMainWindow::OnReset() {
    isRoundOver = true;
    Run(CloseSoon());
}

Task<> DailyRewardMainWindow::CloseSoon() {
    co_await RealSeconds(untilWindowClosed);
    ForceHide();
}

Task<> DailyRewardMainWindow::Present() {
    const bool isNewlyGolden = calendar.IsPremium() && !calendar.GetLocalScenarioState(ShowedPremiumAnimation);
    if (isNewlyGolden) {
        Sound::Play(AudioEvent::BPTicketUnlock);
        for (const Ref<DailyRewardMilestoneView>& day : milestones.Active()) day->OpenLock();
        co_await RealSeconds(untilLocksAreOpen);
        // The flag is set after the wait, so if the task ends before this line, the locks spring
        // again at the next showing.
        calendar.SetLocalScenario(ShowedPremiumAnimation, true);
        UpdateView();
    }
    // A single golden present is left for the player to take by its own button. Returning here
    // also leaves AutoOpenInfoId unset, so the explanation can still open at a later showing.
    if (calendar.GetAvailableRewards(DailyRewardType::Premium).size() > 1) co_return co_await GiveGoldenRewards();
    if (!calendar.GetGlobalScenarioState(DailyRewardFacade::FirstTutorial) || calendar.GetLocalScenarioState(AutoOpenInfoId)) co_return;
    calendar.SetLocalScenario(AutoOpenInfoId, true);
    ShowInfo();
}

/// One after the other would take long.
Task<> DailyRewardMainWindow::GiveGoldenRewards() {
    CashData all;
    for (const DailyReward* reward : calendar.GetAvailableRewards(DailyRewardType::Premium)) all.Add(reward->reward);
    // The callback asks the facade afresh for what is available, and it holds the facade rather
    // than the window.
    co_await awards.GivingOutAwardAsync({.CashData = all, .AnalyticsSource = "daily_reward"}, [&calendar = calendar] {
        for (const DailyReward* reward : calendar.GetAvailableRewards(DailyRewardType::Premium)) calendar.Receive(*reward);
    });
}

// The golden line

void DailyRewardGoldenPathBuyWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(button, prototype));
}

void DailyRewardGoldenPathBuyWindow::Setup() {
    const DailyRewardMilestoneInfo day = calendar.MilestoneInfo();
    CashData all;
    // Days already passed count too, and days without a golden present add nothing.
    for (int number = day.First; number <= day.Last; ++number)
        if (const DailyReward* golden = calendar.TryGetDailyRewardData(number, DailyRewardType::Premium)) all.Add(golden->reward);
    const std::vector<ItemVisualData> shown = visuals.GetItemsInShowingOrder(all);
    if (shown.empty()) Log::Error("DailyRewardGoldenPathBuyWindow don`t have visual data.");
    const auto widgets = items.SetActiveObjectsCount(*prototype, int(shown.size()));
    for (std::size_t i = 0; i < shown.size(); ++i) widgets[i]->SetItemVisualData(shown[i]);
}

void DailyRewardGoldenPathBuyWindow::OnEnable() { Listen<&DailyRewardGoldenPathBuyWindow::ShowShop>(button->OnClick); }

/// Who has bought something there comes back to an open floor.
static Task<> GoShopping() {
    // A free function, because the first step hides the window whose button started it; nothing
    // here may rely on that window.
    DailyRewardFacade& calendar = Inject();
    WindowManager& windows = Inject();
    windows.HideAllWindows();
    windows.ShowWindow(calendar.GoldenPathLink(), "DailyRewardGoldenPathBuyWindow");
    // A frame passes before IsFree is first asked, so the answer does not come from the very
    // moment when the old windows went and the shop was requested.
    co_await NextFrame();
    co_await Until([&windows] { return windows.IsFree(); });
    if (calendar.IsPremium()) co_await windows.ShowWindowCoroutine<DailyRewardMainWindow>("lobby");
}

void DailyRewardGoldenPathBuyWindow::ShowShop() { GoShopping(); }

// In the lobby

void DailyRewardWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(today, gold));
}

Task<> DailyRewardWidget::Answer() { return windows.ShowWindowCoroutine<DailyRewardMainWindow>("lobby"); }

bool DailyRewardWidget::HasPresent() {
    // Asking for a present also refreshes the number and the golden mark. Bonus presents do not
    // raise the dot.
    today->SetText(Format("{0}", calendar.MilestoneInfo().Current));
    gold->SetActive(calendar.IsPremium());
    return !calendar.GetAvailableRewards(DailyRewardType::Free).empty() || !calendar.GetAvailableRewards(DailyRewardType::Premium).empty();
}

bool DailyRewardWidgetPreloader::IsFeatureActive() const { return calendar.IsActive(); }
Node& DailyRewardWidgetPreloader::CreateInstance() { return Templates::Make("widgets/calendar/DailyRewardWidget", *node); }

void DailyRewardWidgetPreloader::OnEnable() {
    Listen<&DailyRewardWidgetPreloader::CheckWidgetLoad>(calendar.Changed);
    // Changed tells of later changes alone, so the present state is checked once here.
    CheckWidgetLoad();
}

}
