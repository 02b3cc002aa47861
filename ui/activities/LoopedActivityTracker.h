#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"
#include <string>

namespace velmora {

struct ActivitiesEventMediator;

/// Reports an activity that shows again and again in one visit of the lobby.
class LoopedActivityTracker : public Object {
public:
    LoopedActivityTracker();

private:
    void OnEnterToLobby(MainMenuType menuType, const std::string& displayPlace);
    void OnAppPause() { displayActivitiesCount.Clear(); }
    void OnStartDisplayActivity(const std::string& activityId);

    ActivitiesEventMediator& events = Inject();
    OrderedMap<std::string, int> displayActivitiesCount;
    MainMenuType curMenuType{};
    std::string curDisplayPlace;
};

}
