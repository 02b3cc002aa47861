#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

class IStateProvider;

/// Which of the stories about hotels to renovate the player has seen to the end.
class RenovationHotelScenarioProvider {
public:
    bool IsScenarioCompleted(const std::string& scenario) const;
    void SetScenarioCompleted(const std::string& scenario, bool completed);

private:
    IStateProvider& state = Inject();
};

}
