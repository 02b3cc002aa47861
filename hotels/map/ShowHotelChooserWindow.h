#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class HotelMapsFeatureController;
class WindowManager;

/// Opens the map when the player asked for it, as soon as nothing else shows.
class ShowHotelChooserWindow : public RequirableActivityGenerator {
public:
    bool CanRunningActivityNow() override;

protected:
    Task<> Activity() override;

private:
    HotelMapsFeatureController& map = Inject();
    WindowManager& windows = Inject();
};

}
