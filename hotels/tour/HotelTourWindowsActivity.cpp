#include "hotels/tour/HotelTourWindowsActivity.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "meta/lessons/TutorialSkip.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

static const LobbySteps<HotelTourWindowsActivity, ShowHotelTourPresents> steps;

bool HotelTourWindowsActivity::HasPaidForPresents() const {
    const HotelTour* tour = tours.Visible();
    return tour && tour->HasTicket() && !tour->Shown().hasTicket && tours.HasWaitingPresents();
}

Task<> HotelTourWindowsActivity::Activity() { return ShowHotelTour("auto"); }

/// One that costs a film waits until he comes for it: the tile's number tells him.
bool ShowHotelTourPresents::IsWanted() const { return tours.HasWaitingPresents(); }

/// Who knows the road gets them at once. At its end there is more to see.
Task<> ShowHotelTourPresents::Show() {
    HotelTour& tour = *tours.Visible();
    if (!tours.seen.Data().isTutorialShown || tour.Score() >= tour.LastLevel()) co_return co_await ShowHotelTour("auto");
    const CashData came = tour.ClaimAll();
    co_await awards.GivingOutAwardAsync({.CashData = came, .NeedSkipChest = true, .ComesByItself = true, .AnalyticsSource = "hotel_tour"});
}

static bool SkipTour() {
    HotelTourFacade& tours = Inject();
    tours.seen.Set(&HotelTourPersistentData::isTutorialShown, true);
    return true;
}
static const TutorialSkip skipTour("HotelTour", {.opens = "HotelTour", .skip = &SkipTour});

}
