#include "ui/activities/LobbyVisit.h"
#include "core/events/LevelEvents.h"
#include "core/events/WindowEvents.h"
#include "core/time/TimeController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"

namespace velmora {

LobbyVisit::LobbyVisit() {
    Listen<&LobbyVisit::OnEnterToLobby>(events.OnEnterToLobby);
    Listen<&LobbyVisit::OnStartDisplayActivity>(events.OnStartDisplayActivity);
    Listen<&LobbyVisit::OnLevelEnd>();
    Listen<Window_Show, &LobbyVisit::OnWindow>();
}

void LobbyVisit::OnLevelEnd(const Level_End& event) {
    next = event.Win ? Came::AfterWin : Came::AfterLoss;
    newWins += event.Win;
}

void LobbyVisit::OnEnterToLobby() {
    came = std::exchange(next, Came::FromElsewhere);
    isFirstToday = saved.BeginVisit(time.DateTimeNowUtc().ToLocal().Date(), std::exchange(newWins, 0));
    hasTaught = false;
    presents = windows = 0;
    asked.clear();
    celebrated.clear();
}

bool LobbyVisit::MayShow(const ActivityConfig& activity) const {
    if (activity.Kind == ActivityKind::Owed || activity.Kind == ActivityKind::Lesson) return true;
    if (activity.Kind == ActivityKind::Result) return celebrated.empty() || celebrated == activity.FeatureName();
    if (activity.Kind == ActivityKind::News && AreNewsOverdue()) return true;
    const int room = config.DataSet().visitConfig.WindowsInARow - windows;
    if (room <= 0) return false;
    if (activity.Kind == ActivityKind::Advice) return asked.empty() && !hasTaught;
    if ((activity.Kind == ActivityKind::Comfort) != (came == Came::AfterLoss)) return false;
    if (activity.Kind == ActivityKind::Present) return presents < (isFirstToday ? config.DataSet().visitConfig.PresentsOnFirstVisit : 1);
    if (!asked.empty()) return asked == activity.FeatureName();
    if (HasJustMovedIn()) return false;
    if (room == 1) return false;   // news lead on to a second window
    if (hasTaught || (came == Came::AfterWin && saved.WinsSinceAsked() < config.DataSet().visitConfig.WinsBetweenNews)) return false;
    return activity.Kind != ActivityKind::Offer || MayOffer();
}

/// A new hotel in which he has won no level yet is news enough: he wants to look around.
bool LobbyVisit::HasJustMovedIn() const {
    const LevelId next = progress.CurrentProgress().CurrentLevelId();
    return came == Came::FromElsewhere && next.level == 0 && next > LevelId::Start;
}

/// Whoever has presents at each visit must hear of an event before it is over: his levels count from then on.
bool LobbyVisit::AreNewsOverdue() const {
    const VisitConfig& limits = config.DataSet().visitConfig;
    return came == Came::AfterWin && asked.empty() && !hasTaught && celebrated.empty() && windows <= limits.WindowsInARow &&
           saved.WinsSinceAsked() >= limits.WinsUntilNews;
}

bool LobbyVisit::MayOffer() const {
    const VisitConfig& limits = config.DataSet().visitConfig;
    const LevelId first = LevelId::TryLoadFromString(limits.FirstOfferLevel);
    return came == Came::AfterWin && presents == 0 && saved.WinsSinceOffer() >= limits.WinsBetweenOffers &&
           (first.IsUnknown() || progress.IsLevelReached(first, HotelsId::CoreHotelId));
}

void LobbyVisit::OnStartDisplayActivity(const std::string& activityId) {
    const ActivityConfig* known = currentActivities.GetActivityConfig(activityId);
    const ActivityConfig activity = known ? *known : ActivityConfig{.ActivityId = activityId};
    switch (activity.Kind) {
        case ActivityKind::Owed: return;
        case ActivityKind::Lesson: hasTaught = true; return;
        case ActivityKind::Result: celebrated = activity.FeatureName(); [[fallthrough]];   // with a prize
        case ActivityKind::Present: ++presents; return;
        case ActivityKind::Advice: break;
        case ActivityKind::Offer:
        case ActivityKind::News:
        case ActivityKind::Comfort: saved.OnAsked(activity.Kind == ActivityKind::Offer);
    }
    asked = activity.FeatureName();
}

}
