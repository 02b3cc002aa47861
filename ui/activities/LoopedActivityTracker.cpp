#include "ui/activities/LoopedActivityTracker.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include <algorithm>

namespace velmora {

static constexpr int MaxDisplayActivityCountForSendAlert = 5;

/// The player calls for these as often as he likes.
static constexpr std::string_view ignoreActivities[] = {
    "LevelStarter",
    "ShowHotelChooserWindow",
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
};

LoopedActivityTracker::LoopedActivityTracker() {
    Listen<&LoopedActivityTracker::OnEnterToLobby>(events.OnEnterToLobby);
    Listen<&LoopedActivityTracker::OnStartDisplayActivity>(events.OnStartDisplayActivity);
    Listen<State_AppPause, &LoopedActivityTracker::OnAppPause>();
}

void LoopedActivityTracker::OnEnterToLobby(MainMenuType menuType, const std::string& displayPlace) {
    curMenuType = menuType;
    curDisplayPlace = displayPlace;
    displayActivitiesCount.Clear();
}

void LoopedActivityTracker::OnStartDisplayActivity(const std::string& activityId) {
    if (Contains(ignoreActivities, activityId)) return;
    if (++displayActivitiesCount[activityId] != MaxDisplayActivityCountForSendAlert) return;
    Log::Error("[Activity] Looped activity {0}. MenuType: {1} DisplayPlace:{2}", activityId, curMenuType, curDisplayPlace);
}

}
