/*
 * Opens the information window that belongs to a branch of special hotels, chosen by comparing the
 * branch's id with three known ones.
 */
#include "hotels/map/HotelMapsInfoWindow.h"
#include "state/progress/HotelsId.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<HotelMapsInfoWindow> bonus;
static const WindowClass<AlternativeHotelMapsInfoWindow> alternative;
static const WindowClass<RenovationHotelMapInfoWindow> renovation;

void ShowSpecialHotelsInfo(std::string_view branch) {
    WindowManager& windows = Inject();
    // An id that matches none of the three opens nothing, and neither an error nor a log entry
    // tells of it.
    if (branch == HotelsId::BonusHotelId) windows.ShowWindow<HotelMapsInfoWindow>("maps");
    if (branch == HotelsId::AlternativeHotelId) windows.ShowWindow<AlternativeHotelMapsInfoWindow>("maps");
    if (branch == HotelsId::RenovationHotelId) windows.ShowWindow<RenovationHotelMapInfoWindow>("maps");
}

}
