#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/progress/LevelId.h"

namespace velmora {

class HotelLocationInfosFacade;
class ProgressControllerFacade;

/// Leads players on who would stay in an early hotel for ever: once its levels begin anew, the map no longer lets them in.
/// Off unless the remote setting "FtueRemoteData" says {"Enabled": true, "CyclicLevelsRestrictionThreshold": "0-2-000"}.
class HotelCyclicLevelsRestrictionController : public Object {
public:
    HotelCyclicLevelsRestrictionController();

    CallbackList<> FeatureRemoteSettingsChanged;

    bool ShouldBlockMapEnterToHotel(std::string_view branch, std::string_view hotel, LevelId level);

private:
    Task<> InitRemoteSettingsAsync();
    bool IsLastContentCoreHotel(std::string_view hotel);

    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    RemoteSwitch remote{"FtueRemoteData"};
    LevelId restrictionHotelThreshold{0, 2, 0};   // hotels before it
    bool isEnabled = false;
};

}
