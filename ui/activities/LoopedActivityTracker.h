#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"
#include <string>

namespace velmora {

struct ActivitiesEventMediator;

/// Reports an activity that shows again and again in one visit of the lobby, and lets one rest whose step never shows a window.
class LoopedActivityTracker : public Object {
public:
    LoopedActivityTracker();
    /// Until the next visit.
    bool IsResting(const std::string& activityId) const;

private:
    void OnEnterToLobby(MainMenuType menuType, const std::string& displayPlace);
    void OnAppPause() { displayActivitiesCount.Clear(); }
    void OnStartDisplayActivity(const std::string& activityId);
    void OnEndDisplayActivity(const std::string& activityId);
    void OnWindowShow() { hasShownWindow = true; }

    ActivitiesEventMediator& events = Inject();
    OrderedMap<std::string, int> displayActivitiesCount;
    OrderedMap<std::string, int> inVain;   // how often each has ended without any window having shown
    bool hasShownWindow = false;           // since the last one began
    MainMenuType curMenuType{};
    std::string curDisplayPlace;
};

}
