#include "hotels/tour/HotelTourWindowsActivity.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer installer("HotelTourUiInstaller", &LobbyGenerator::Bind<HotelTourWindowsActivity>);

FocusActivity HotelTourWindowsActivity::TryGetActivity() {
    if (!windows.IsFree()) return {};
    if (IsWanted()) return [this] { return Activity(); };
    return RequirableActivityGenerator::TryGetActivity();
}

bool HotelTourWindowsActivity::IsWanted() {
    if (tours.HasWaitingPresents()) return true;
    const HotelTour* tour = visit.isOver ? nullptr : tours.Visible();
    return tour && !tour->IsOver() && tour->ReachedMarks(tour->Shown().score) < tour->ReachedMarks();
}

Task<> HotelTourWindowsActivity::Activity() {
    visit.isOver = true;
    co_await ShowHotelTour("auto");
}

}
