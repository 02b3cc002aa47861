/*
 * Drives the small windows around the house: one that leads to the daily wishes and one that shows
 * what is still missing before the house opens. The latter recomputes both its conditions, a level
 * to reach and days since the install, every second while its task runs. Each condition has a bar,
 * a text, a line for what is left and a mark for done.
 */
#include "headquarters/house/HouseWindows.h"
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "headquarters/Headquarters.h"
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "state/PlayerStateUtils.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class HQDailyQuestWindow;

static const WindowClass<HeadquartersCoinInfoWindow> coinInfo;
static const WindowClass<HeadquartersPrestigeInfoWindow> prestigeInfo;
static const WindowClass<HQGainPrestigeInfoPopup> gainPrestige;
static const WindowClass<HeadquartersPreviewWindow> houseToCome;

void HQGainPrestigeInfoPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(getPrestigeButton));
}

void HQGainPrestigeInfoPopup::OnEnable() {
    WindowController::OnEnable();
    Listen<&HQGainPrestigeInfoPopup::ShowWishes>(getPrestigeButton->OnClick);
    DailyQuestController& wishes = Inject();
    // Without wishes there is nowhere for the button to lead, so it is hidden.
    getPrestigeButton->SetActive(wishes.IsEnabled());
}

void HQGainPrestigeInfoPopup::ShowWishes() {
    Hide();
    // The shop may lie under this popup; both are put away before the wishes open.
    windows.TryForceHideWindow<HeadquartersShopWindow>();
    windows.ShowWindow(windowType<HQDailyQuestWindow>, "gain_prestige_info_popup");
}

// What is still missing

void HeadquartersPreviewWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(levelBar, timeBar, levelText, timeText, levelsLeft, hoursLeft, levelDone, timeDone, timeLine));
}

void HeadquartersPreviewWindow::OnEnable() {
    WindowController::OnEnable();
    Run(Watch());
}

Task<> HeadquartersPreviewWindow::Watch() {
    // The wait stands in the loop's head, so the first refresh comes at once and not after a
    // second.
    for (;; co_await RealSeconds(1)) Refresh();
}

void HeadquartersPreviewWindow::Refresh() {
    ProgressControllerFacade& progress = Inject();
    const LevelId wanted = house.data.unlockLevel;
    const bool isReached = progress.IsLevelReached(wanted, HotelsId::CoreHotelId);
    const int most = std::max(0, wanted.level);
    // Once the level is reached the counter simply shows the full number. Before that the clamp
    // keeps it between 0 and the goal: level 7 of 20 gives "7/20", a bar at 0.35 and 13 left.
    const int now =
        isReached ? most : std::clamp(progress[HotelsId::CoreHotelId]->GetLocationLevel(wanted.region, wanted.location), 0, most);
    levelText->SetText(Format("{0}/{1}", now, most));
    // A goal of 0 would divide by zero.
    levelBar->box.fill = most < 1 ? 0 : float(now) / float(most);
    levelsLeft->SetTerm("HQ/Preview/Levels", {{"count", most - now}});
    levelsLeft->SetActive(!isReached);
    levelDone->SetActive(isReached);

    const TimeSpan total = TimeSpan::FromDays(std::max(0, house.data.daysSinceInstall));
    timeLine->SetActive(total > TimeSpan());
    // Without days to wait the line is hidden and the rest is skipped, which also keeps the total
    // from being a zero divisor below.
    if (!timeLine->IsActiveSelf()) return;
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    // Never below zero, so the bar stops at full when the days are over.
    const TimeSpan left = std::max(TimeSpan(), total - PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc()));
    timeText->SetText(ToPrettyString(left));
    // Of 3 days with 18 hours left, 18 / 72 is still missing and the bar stands at 0.75.
    timeBar->box.fill = 1 - float(left.TotalSeconds() / total.TotalSeconds());
    // Rounded up: 17.2 hours are told as 18, and the last minutes as 1 rather than 0.
    hoursLeft->SetTerm("HQ/Preview/Hours", {{"hours", int(std::ceil(left.TotalHours()))}});
    hoursLeft->SetActive(left > TimeSpan());
    timeDone->SetActive(left <= TimeSpan());
}

}
