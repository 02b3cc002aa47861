#pragma once
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class GivingOutAwardsController;
class HotelLocationInfosFacade;
class IConcentratedDevelopment;
class IProgressControllerFacade;
class WindowManager;
struct LevelInfo;

/// The lobby's lesson that the next level names: once after the win before it, or at each visit.
class ShowTutor : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override;

private:
    Task<> Show(std::string tutor);
    const LevelInfo* NextLevel();

    Lazy<GivingOutAwardsController> awards = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    IProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

}
