#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "ui/activities/ActivityBlockManager.h"

namespace velmora {

class ActivitiesCooldownController;
class ActivitiesLimiterRemoteDataProvider;
class ActivitiesRotationController;

/// A feature that knows better how the player has come into the lobby.
class IActualBlockManagerTypeProvider {
public:
    virtual ~IActualBlockManagerTypeProvider() = default;
    /// Nothing: it has no opinion.
    virtual std::optional<BlockManagerType> TryGetBlockManagerType(MainMenuType menu, std::string_view place,
                                                                   std::string_view prevPlace) = 0;
};

/// Keeps the lobby from meeting the player with a wall of pop-ups. Without the remote setting everything may show.
class ActivitiesLimiter : public Object {
public:
    ActivitiesLimiter();
    /// Ends when it is known whether there are limits: nothing may show before.
    Task<> Init();
    bool IsEnabled() const;
    bool CanShowActivity(const std::string& activityId) const;
    /// Wanted to show in this visit of the lobby, and was refused.
    bool WasLimited(std::string_view activityId) const;

private:
    void OnEnterToLobby(MainMenuType menu, const std::string& place);
    BlockManagerType ChooseBlock(MainMenuType menu, const std::string& place) const;
    void OnLevelEnd();

    ActivitiesEventMediator& events = Inject();
    ActivitiesLimiterRemoteDataProvider& limits = Inject();
    ApplicationConfig<ActivitiesDataSet>& config = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    ActivitiesCooldownController& cooldowns = Inject();
    ActivitiesRotationController& rotation = Inject();
    ActivityBlockManager& block = Inject();
    All<IActualBlockManagerTypeProvider> typeProviders = Inject();

    bool isFirstEnterToLobby = true;
    bool isExitFromLevel = false;
    std::string prevDisplayPlace;
};

}
