/*
 * Answers whether an activity may show, from the kind of entry, its configuration, the visit's own
 * rules and the number of features displayed. Enter sets the kind and listens to the queue only
 * for EnterToGame. If such a visit completes without having displayed anything meant for the
 * start, a wider rule takes over and show states are asked for anew. Later entries do not undo
 * that.
 */
#include "ui/activities/ActivityBlockManager.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/ActivitiesDisplayCounter.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/CurrentActivitiesInfoProvider.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {

void ActivityBlockManager::Enter(BlockManagerType entry) {
    // Keeps a second entry from listening twice, and other kinds of entry from listening at all.
    StopWatching();
    type = entry;
    Log::Info("[Activity] Update actual activity block manager: {0}", BlockName());
    if (type != BlockManagerType::EnterToGame) return;
    Listen<&ActivityBlockManager::OnStartDisplayActivity>(events.OnStartDisplayActivity);
    Listen<&ActivityBlockManager::OnAllActivitiesCompleted>(events.OnAllActivitiesCompleted);
}

std::string_view ActivityBlockManager::BlockName() const {
    switch (type) {
        case BlockManagerType::Unlimited: return "UnlimitedBlock";
        case BlockManagerType::FullLimited: return "FullLimitBlock";
        case BlockManagerType::ReturnToLobby: return "ReturnToLobbyBlock";
        case BlockManagerType::EnterToGame: break;
    }
    return isWithoutActivitiesOnEnter ? "WithoutActivitiesEnterToGameBlock" : "DefaultEnterToGameBlock";
}

bool ActivityBlockManager::CanShowActivity(const std::string& activityId) const {
    const ActivityConfig* activity = currentActivities.GetActivityConfig(activityId);
    // An activity without configuration is judged by the visit as a default one.
    if (type != BlockManagerType::Unlimited && !visit.MayShow(activity ? *activity : ActivityConfig{})) return false;
    const BlockConfig& limits = config.DataSet().blockConfig;
    // Reads activity without a check, so callers must rule out null first.
    auto isAmongFirst = [&](int limit) {
        return activity->UnlimitedByCount || counter.GetDisplayedFeatureNumberWithActivity(activityId) <= limit;
    };
    switch (type) {
        case BlockManagerType::Unlimited: return true;
        case BlockManagerType::FullLimited: return activity && activity->UnlimitedByCount;
        case BlockManagerType::ReturnToLobby: return !activity || (activity->ReturnToLobby && isAmongFirst(limits.ReturnToLobbyCount));
        case BlockManagerType::EnterToGame: break;
    }
    if (!isWithoutActivitiesOnEnter) return activity && activity->EnterToGame;
    if (!activity) return true;
    // What is meant only for the return may step in, but not if it is unlimited, as the count
    // could not hold it back.
    bool isMeant = activity->EnterToGame || (activity->ReturnToLobby && !activity->UnlimitedByCount);
    return isMeant && isAmongFirst(limits.WithoutActivityOnEnterToGameCount);
}

void ActivityBlockManager::OnStartDisplayActivity(const std::string& activityId) {
    const ActivityConfig* activity = currentActivities.GetActivityConfig(activityId);
    // Once true it stays true, so one such display rules out the wider rule for good.
    hasShownOnEnter |= activity && activity->EnterToGame;
}

void ActivityBlockManager::OnAllActivitiesCompleted() {
    if (hasShownOnEnter) return;
    Log::Info("[Activity] Replace default enter to game block on next block");
    // The new round ends in another completion, which must not start this again.
    StopWatching();
    isWithoutActivitiesOnEnter = true;
    saved.ClearLimitedActivities();
    // Comes last, so that CanShowActivity already answers by the wider rule.
    events.OnForceUpdateShowStateActivities();
}

void ActivityBlockManager::StopWatching() {
    Ignore<&ActivityBlockManager::OnStartDisplayActivity>(events.OnStartDisplayActivity);
    Ignore<&ActivityBlockManager::OnAllActivitiesCompleted>(events.OnAllActivitiesCompleted);
}

}
