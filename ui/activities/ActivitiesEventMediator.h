#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

/// What happens to a lobby and to each activity of its queue, by id. The limits follow it.
struct ActivitiesEventMediator {
    CallbackList<MainMenuType, std::string> OnEnterToLobby;   // the kind and the place
    CallbackList<std::string> OnAttemptAddActivityForShow;    // wants to show; nobody has asked the limits yet
    CallbackList<std::string> OnAddedActivityForShow;
    CallbackList<std::string> OnStartDisplayActivity;
    CallbackList<std::string> OnEndDisplayActivity;   // not for one that was cut off
    CallbackList<> OnAllActivitiesCompleted;
    CallbackList<> OnForceUpdateShowStateActivities;   // the limits have changed: every activity asks again
};

/// For what a player may close without taking it: he is reminded once in each visit.
class OnceAVisit : public Object {
public:
    OnceAVisit() { Listen<&OnceAVisit::OnEnterToLobby>(events.OnEnterToLobby); }
    bool isOver = false;

private:
    void OnEnterToLobby(MainMenuType, const std::string&) { isOver = false; }
    ActivitiesEventMediator& events = Inject();
};

}
