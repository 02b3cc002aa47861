#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/progress/HotelUnlockProgressCalculator.h"

namespace velmora {

/// Before a branch of special hotels has opened, the player may see which level opens it.
/// The remote setting "HotelPreviewRemoteData" turns that on.
class HotelPreviewFacade : public Object {
public:
    HotelPreviewFacade() { remote.Ask(); }
    bool IsAvailableForBranch(std::string_view branch) const;
    /// None of its hotels has opened yet, though the player may have the keys already.
    bool IsAvailableForHotelMap(std::string_view branch) const;
    /// Hotel by hotel, up to that level. Empty when no level opens the branch.
    std::vector<HotelUnlockProgress> GetUnlockProgress(std::string_view branch);

private:
    RemoteSwitch remote{"HotelPreviewRemoteData"};
    Lazy<HotelUnlockProgressCalculator> progress = Inject();
};

}
