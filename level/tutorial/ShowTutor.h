#pragma once
#include "ui/activities/LegacyActivity.h"

namespace velmora {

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

    Lazy<HotelLocationInfosFacade> hotels = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    IProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

}
