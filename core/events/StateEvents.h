#pragma once
#include "core/EventManager.h"

namespace velmora {

/// Something in the player's saved state has changed and must be saved.
struct StateChangedEvent {
    static void Fire() { EventManager::Fire(StateChangedEvent()); }
};

struct State_Init {};
struct State_Loaded { bool FirstLoad = false; };   // false on a reload; says nothing of the player
struct State_AppFocus { bool Focus = false; };
struct State_AppPause { bool Pause = false; };
struct State_PlusTime { float Hours = 0; };   // as if so much time had passed
struct ServerTimeDiffChanged { DateTime DateTimeNowUtc; };

struct System_Reload {};
struct ResetProgress {};
struct ExitToCore {};

}
