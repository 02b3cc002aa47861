#pragma once
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

class IStateProvider;

/// Remembers which version of a hotel's balance the player last had.
class HotelsConfigVersionSaveProvider {
public:
    double GetHotelConfigVersion(const std::string& hotel, const std::string& balanceId) const;   // 0: none
    void ChangeHotelConfigVersion(const std::string& hotel, const std::string& balanceId, double version);

private:
    IStateProvider& state = Inject();
};

}
