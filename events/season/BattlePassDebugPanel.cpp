/*
 * Shows the running season on a debug page and lets a tester change its points, ticket, presents
 * and hotel bonus. List first leaves with one line of explanation if no season can be shown.
 * Otherwise it builds rows whose buttons call the BattlePassModel directly, and the presents
 * themselves are listed by ListPass.
 */
#include "core/debug/DebugPage.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassRoad.h"
#include "meta/rewards/PassDebugRows.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// A declaration is enough, as the class serves only as the argument of windowType.
class PurchaseBattlePassTicketWindow;

namespace {

/// The season: its points, its ticket, and each of its presents. Its dates are on the page "Live events".
class DebugBattlePassEventView : public DebugPage {
    void List(DebugRows& rows) override {
        const EventScheduler& scheduler = season.Scheduler();
        // These checks go from the general to the particular, and everything below them counts on
        // an active season.
        if (!scheduler.IsInitialized()) return void(rows.Text("The BattlePassModel is not initialized"));
        if (scheduler.IsFeaturePaused()) return void(rows.Text("The feature is paused."));
        if (scheduler.IsFeatureDisabledHard()) return void(rows.Text("The feature is disabled hard."));
        if (!scheduler.IsFeatureUnlocked()) return void(rows.Text("The feature is locked."));
        if (!season.IsActive()) return void(rows.Text("The event is not active."));
        const TimeSpan left = season.EventEndTimeSpan();
        rows.Text("{0}: {1}d {2}h left", season.EventId(), left.Days(), left.Hours()).Button("Open the road", [this] {
            CloseScreen();
            ShowBattlePassRoad("debug");
        });
        // The last button earns just what is missing: with 70 points and the next target at 100 it
        // gives 30.
        rows.Text("Points: {0}", season.Score())
            .Button("+30", [this] { Earn(30); })
            .Button("+300", [this] { Earn(300); })
            .Button("To the next present", [this] { Earn(season.Mark(season.ReachedMarks()).target - season.Score()); });
        rows.Text("Ticket: {0}", season.HasTicket() ? "bought" : "none")
            .Button("Its window",
                    [this] {
                        // The debug screen closes first, so that it does not lie over the window.
                        CloseScreen();
                        windows.ShowWindow(windowType<PurchaseBattlePassTicketWindow>, "debug");
                    })
            .Button("Give it",
                    [this] {
                        // Takes the model's own path for a bought ticket, with "debug" in place of
                        // a real purchase.
                        season.HandleTicketPurchased({"debug", "debug"});
                    })
            .Button("Take all tickets away", [this] { season.ClearTickets(); });
        rows.Button("All presents wait again", [this] { season.UndoReceiveAllRewards(); });
        // Without a current hotel the row is left out. The button keeps a copy of the name, since
        // it is pressed after List has returned, and reads the bonus anew at each press, so it
        // works as a switch.
        const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
        if (hotel)
            rows.Text("Points in {0}: {1}", hotel->Name, season.HasHotelDoubleScoreBonus(hotel->Name) ? "double" : "single")
                .Button("Change",
                        [this, name = hotel->Name] { season.SetHotelDoubleScoreBonus(name, !season.HasHotelDoubleScoreBonus(name)); });
        ListPass(rows, season, season.MarksCount());
    }
    // Debug points go through the same handler as earned ones, so whatever follows from earning
    // them happens here too.
    void Earn(int points) { season.HandleScoreEarned(points, {"Debug", "Debug"}); }

    BattlePassModel& season = Inject();
    ProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

const DebugPageEntry seasonPage("Season", TypeOf<DebugBattlePassEventView>());
}

}
