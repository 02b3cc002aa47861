#pragma once
#include "core/events/LevelEvents.h"
#include "core/settings/FtueService.h"

namespace velmora {

/// In a test: levels go on until the last guest has left, though their goal is reached.
struct ToTheLastGuest : Object {
    ToTheLastGuest() { Listen<Level_Started, &ToTheLastGuest::GoOn>(); }
    void GoOn() { ftue->RemoteData.ELCLimitLevelStr = "0-0-000"; }
    Lazy<FtueService> ftue = Inject();
};

}
