#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

class ActivitiesDisplayCounter;
class ActivitiesPersistentDataProvider;
class CurrentActivitiesInfoProvider;
class LobbyVisit;
class ActivitiesDataSet;
struct ActivitiesEventMediator;
template <class T> class ApplicationConfig;

/// How the player came into the lobby.
ENUM(BlockManagerType, Unlimited, FullLimited, EnterToGame, ReturnToLobby);

/// What may show in one visit of the lobby, by how the player came.
///
/// Who has just started the game sees what is meant for that. When nothing of it had anything to show, a few of the others may.
class ActivityBlockManager : public Object {
public:
    void Enter(BlockManagerType entry);
    BlockManagerType Type() const { return type; }
    std::string_view BlockName() const;
    bool CanShowActivity(const std::string& activityId) const;

private:
    void OnStartDisplayActivity(const std::string& activityId);
    void OnAllActivitiesCompleted();
    void StopWatching();

    ActivitiesEventMediator& events = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    ActivitiesDisplayCounter& counter = Inject();
    LobbyVisit& visit = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    ApplicationConfig<ActivitiesDataSet>& config = Inject();

    BlockManagerType type = BlockManagerType::Unlimited;
    bool hasShownOnEnter = false;              // something that is meant for the start of the game
    bool isWithoutActivitiesOnEnter = false;   // nothing of it had anything to show: stays so until the game ends
};

}
