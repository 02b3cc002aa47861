/*
 * Shows the map of hotels, or the older chooser where the map is not enabled, either as a step of
 * the lobby or at once through Open.
 */
#include "hotels/map/ShowHotelChooserWindow.h"
#include "engine/task/TaskGroup.h"
#include "hotels/map/HotelChooserWindow.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

Task<> ShowHotelChooserWindow::Activity() {
    if (map.IsEnabled()) return windows.ShowWindowCoroutine<HotelMapsWindow>("widget");
    return windows.ShowWindowCoroutine<HotelChooserWindow>("widget");
}

Task<bool> ShowHotelChooserWindow::Open(std::string source) {
    Cancel();   // a press on the button has asked for it too: one is enough
    if (map.IsEnabled()) windows.ShowWindow<HotelMapsWindow>(source);
    else windows.ShowWindow<HotelChooserWindow>(source);
    // Waits for the same window type that was requested above, and InTime limits the wait.
    co_return co_await InTime(windows.WaitWindowShownAsync(map.IsEnabled() ? windowType<HotelMapsWindow> : windowType<HotelChooserWindow>), 10);
}

}
