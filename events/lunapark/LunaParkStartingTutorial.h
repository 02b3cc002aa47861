#pragma once
#include "core/SceneSingleton.h"
#include "engine/task/Task.h"

namespace velmora {

class LunaParkLobbyWindow;
class LunaParkModel;
class MainMenuController;

/// Explains the road to who comes to the park, once in each.
class LunaParkStartingTutorial : public Object {
public:
    bool IsDue() const;
    Task<> Show(Ref<LunaParkLobbyWindow> lobby);

private:
    LunaParkModel& park = Inject();
    SceneSingleton<MainMenuController> menu;
};

}
