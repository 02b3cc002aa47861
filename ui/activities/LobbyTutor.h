#pragma once
#include "core/Installer.h"
#include "engine/task/Task.h"

namespace velmora {

/// What the lobby shows when a level's configuration names it as its "MenuTutorOnce" or "MenuTutor".
class LobbyTutor : Named<Task<> (*)()> {
public:
    using Named::Find;
    using Named::Named;
};

}
