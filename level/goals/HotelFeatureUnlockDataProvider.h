#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Inject.h"

namespace velmora {

class IStateProvider;
class LocksController;

/// Whether the player knows a kind of objective yet: its level has come, or somebody has explained it.
class HotelFeatureUnlockDataProvider {
public:
    bool IsObjectiveUnlocked(ObjectiveType type) const;

private:
    LocksController& locks = Inject();
    IStateProvider& state = Inject();
};

}
