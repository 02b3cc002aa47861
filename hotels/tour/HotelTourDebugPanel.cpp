/*
 * Adds a debug page for the tour of the current hotel. It moves the player's level, switches the
 * ticket, opens the road and lists the presents through the shared pass rows.
 */
#include "core/debug/DebugPage.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "meta/rewards/PassDebugRows.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

namespace {

/// The tour of the hotel where the player is: its levels, its ticket, and each of its presents.
class DebugHotelTourPanel : public DebugPage {
    void List(DebugRows& rows) override {
        HotelTour* tour = tours.Current();
        // Listed before the check for a tour, so it can also be switched in hotels without one.
        rows.Switch("A jump into a hotel lets its presents cost films", tours.DebugJumpSetAdsEnabled,
                    [this](bool on) { tours.DebugJumpSetAdsEnabled = on; });
        if (!tour) return void(rows.Text("No tour runs here"));
        rows.Text("{0}, level: {1}", tour->Hotel(), tour->Score())
            .Button("-1", [this] { Move(-1); })
            .Button("+1", [this] { Move(1); })
            .Button("Open the road", [this] {
                // The debug screen closes first, so that it does not cover the road.
                CloseScreen();
                ShowHotelTour("debug");
            });
        // The value is captured with the button, which therefore does what its label says, even if
        // the ticket changed meanwhile.
        const bool hasTicket = tour->HasTicket();
        rows.Button(hasTicket ? "Sell ticket" : "Buy ticket",
                    [this, tour, hasTicket] { tours.SetHasTicketByLocationName(tour->Hotel(), !hasTicket); });
        ListPass(rows, *tour, tour->MarksCount());
    }
    void Move(int levels) {
        LevelId level = progress.CurrentProgress().CurrentLevelId();
        // At level 0, "-1" stays at 0.
        level.level = std::max(0, level.level + levels);
        progress.CurrentProgress().DebugSetLevel(level);
    }

    HotelTourFacade& tours = Inject();
    ProgressControllerFacade& progress = Inject();
};

const DebugPageEntry hotelTourPage("Hotel tour", TypeOf<DebugHotelTourPanel>());
}

}
