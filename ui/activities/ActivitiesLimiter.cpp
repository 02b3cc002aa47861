/*
 * Answers whether an activity may show, which takes the consent of the cooldowns, the block and
 * the rotation together. On entry to a lobby it sets the place's config, picks a block type from
 * how the player came, and starts the rotation. Init should end before the answers are used: until
 * the remote setting has loaded, the limits count as off unless they are forced on.
 */
#include "ui/activities/ActivitiesLimiter.h"
#include "core/events/LevelEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/ActivitiesCooldownController.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/ActivitiesRotationController.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"

namespace velmora {

ActivitiesLimiter::ActivitiesLimiter() {
    Listen<&ActivitiesLimiter::OnEnterToLobby>(events.OnEnterToLobby);
    Listen<Level_End, &ActivitiesLimiter::OnLevelEnd>();
}

Task<> ActivitiesLimiter::Init() { return limits.GetSettingsAsync(); }
bool ActivitiesLimiter::IsEnabled() const { return limits.IsEnabled(); }

bool ActivitiesLimiter::CanShowActivity(const std::string& activityId) const {
    return !IsEnabled() ||
           (cooldowns.IsCanShowByCooldown(activityId) && block.CanShowActivity(activityId) && rotation.CanShowActivity(activityId));
}

bool ActivitiesLimiter::WasLimited(std::string_view activityId) const { return IsEnabled() && saved.IsLimited(activityId); }

void ActivitiesLimiter::OnLevelEnd() { isExitFromLevel = true; }

void ActivitiesLimiter::OnEnterToLobby(MainMenuType menu, const std::string& place) {
    // Done even with the limits off. For a place without settings this leaves the current config
    // untouched.
    if (const PlaceActivitiesConfig* configured = config.DataSet().Find(place)) currentActivities.SetActivitiesConfig(*configured);
    if (!IsEnabled()) return;
    // The choice reads the two flags and the previous place, so they may change only after it.
    block.Enter(ChooseBlock(menu, place));
    rotation.InitRotationManager();
    // Another kind of lobby leaves the mark standing, so a level that ended before such a detour
    // can still count on the next entry to Main.
    if (menu == MainMenuType::Main) isExitFromLevel = false;
    isFirstEnterToLobby = false;
    prevDisplayPlace = place;
}

BlockManagerType ActivitiesLimiter::ChooseBlock(MainMenuType menu, const std::string& place) const {
    // The first provider with an opinion wins, and the rules below are not asked.
    for (IActualBlockManagerTypeProvider& provider : typeProviders)
        if (auto type = provider.TryGetBlockManagerType(menu, place, prevDisplayPlace)) return *type;
    if (place != ToText(MainMenuType::Main)) return BlockManagerType::Unlimited;
    if (Contains(config.DataSet().returnToLobbyConfig.ExitFromPlace, prevDisplayPlace)) return BlockManagerType::ReturnToLobby;
    if (isFirstEnterToLobby) return BlockManagerType::EnterToGame;
    // Coming to Main again with no level ended since the last entry there, and from a place that
    // is not listed as an exit, gives FullLimited.
    return isExitFromLevel ? BlockManagerType::ReturnToLobby : BlockManagerType::FullLimited;
}

}
