/*
 * Two counts per activity id run side by side, fed by the start and end events: how often it
 * began, and how often it ended with no window shown. Entering the lobby clears both; an app pause
 * clears the starts alone. The flag hasShownWindow joins the two events: a start lowers it, any
 * window that shows raises it, and the end reads it. It therefore speaks of the latest start,
 * whichever activity that was.
 */
#include "ui/activities/LoopedActivityTracker.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include <algorithm>

namespace velmora {

static constexpr int MaxDisplayActivityCountForSendAlert = 5;
static constexpr int MaxCountInVain = 5;

/// The player calls for these as often as he likes, or they show what comes and goes by itself.
static constexpr std::string_view ignoreActivities[] = {
    "LevelStarter",
    "ShowHotelChooserWindow",
    "ShowJournal",   // each time he has looked at the map
    "ShowJournalByButton",
    "ShowAchievements",
    "ShowExpeditionDialogueActivity",
    "RegataLobbyActivity",
    "RaceLobbyActivity",
    "HotelQuestLobbyActivity",
    "HotelQuestMainWindowTutor",
    "HeadquartersQuestDailyRewardTutorActivity",
    "HeadquartersShowPrestigeProgressActivity",
    "HeadquartersMergeTutorActivity",
    "DizerUzuzaInitialShowProgressWindowActivity",
    "AdsOrderActivityGenerator",
    "ShowUpgradeAnimations",   // as often as something arrives
    "ShowDeliveries",
    "ShowFlyingAdWidgetActivity",
    "CharacterCommentsController",   // whenever there is something to say
};

LoopedActivityTracker::LoopedActivityTracker() {
    Listen<&LoopedActivityTracker::OnEnterToLobby>(events.OnEnterToLobby);
    Listen<&LoopedActivityTracker::OnStartDisplayActivity>(events.OnStartDisplayActivity);
    Listen<&LoopedActivityTracker::OnEndDisplayActivity>(events.OnEndDisplayActivity);
    Listen<Window_Show, &LoopedActivityTracker::OnWindowShow>();
    Listen<State_AppPause, &LoopedActivityTracker::OnAppPause>();
}

bool LoopedActivityTracker::IsResting(const std::string& activityId) const {
    // An id that never ended in vain has no entry, and so doesn't rest.
    const int* count = inVain.Find(activityId);
    return count && *count >= MaxCountInVain;
}

void LoopedActivityTracker::OnEnterToLobby(MainMenuType menuType, const std::string& displayPlace) {
    curMenuType = menuType;
    curDisplayPlace = displayPlace;
    displayActivitiesCount.Clear();
    inVain.Clear();
}

void LoopedActivityTracker::OnStartDisplayActivity(const std::string& activityId) {
    hasShownWindow = false;
    if (Contains(ignoreActivities, activityId)) return;
    // Tested for equality, so the fifth start is logged and the sixth passes silently. After a
    // clear the count begins again, and a further five starts log once more.
    if (++displayActivitiesCount[activityId] != MaxDisplayActivityCountForSendAlert) return;
    Log::Error("[Activity] Looped activity {0}. MenuType: {1} DisplayPlace:{2}", activityId, curMenuType, curDisplayPlace);
}

void LoopedActivityTracker::OnEndDisplayActivity(const std::string& activityId) {
    // The order matters: the count grows only if no window has shown and the id isn't ignored. A
    // successful run takes nothing back, so the five vain ends needn't follow one another. The
    // fifth logs and makes IsResting true.
    if (hasShownWindow || Contains(ignoreActivities, activityId) || ++inVain[activityId] != MaxCountInVain) return;
    Log::Warning("[Activity] Activity {0} has shown no window {1} times. It rests until the next visit", activityId, MaxCountInVain);
}

}
