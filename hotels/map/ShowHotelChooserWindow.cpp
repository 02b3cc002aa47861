#include "hotels/map/ShowHotelChooserWindow.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsWindow.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbyGenerator generator("ShowHotelChooserWindow", &LobbyGenerator::Service<ShowHotelChooserWindow>);

bool ShowHotelChooserWindow::CanRunningActivityNow() { return windows.IsFree() && RequirableActivityGenerator::CanRunningActivityNow(); }

Task<> ShowHotelChooserWindow::Activity() {
    if (!map.IsEnabled()) return {};
    return windows.ShowWindowCoroutine<HotelMapsWindow>("widget");
}

}
