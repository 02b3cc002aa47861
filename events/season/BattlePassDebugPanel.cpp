#include "core/debug/DebugPage.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassRoad.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// The season: its points, its ticket, and each of its presents. Its dates are on the page "Live events".
class DebugBattlePassEventView : public DebugPage {
    void List(DebugRows& rows) override {
        const EventScheduler& scheduler = season.Scheduler();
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
        rows.Text("Points: {0}", season.Score())
            .Button("+30", [this] { Earn(30); })
            .Button("+300", [this] { Earn(300); })
            .Button("To the next present", [this] { Earn(season.Mark(season.ReachedMarks()).target - season.Score()); });
        rows.Text("Ticket: {0}", season.HasTicket() ? "bought" : "none")
            .Button("Its window",
                    [this] {
                        CloseScreen();
                        windows.ShowWindow(WindowType::PurchaseBattlePassTicketWindow, "debug");
                    })
            .Button("Give it",
                    [this] {
                        season.HandleTicketPurchased({"debug", "debug"});
                    })
            .Button("Take all tickets away", [this] { season.ClearTickets(); });
        const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
        if (hotel)
            rows.Text("Points in {0}: {1}", hotel->Name, season.HasHotelDoubleScoreBonus(hotel->Name) ? "double" : "single")
                .Button("Change",
                        [this, name = hotel->Name] { season.SetHotelDoubleScoreBonus(name, !season.HasHotelDoubleScoreBonus(name)); });
        for (int mark = 0; mark < std::max(season.MarksCount(), season.ReachedMarks() + 1); ++mark) ListMark(rows, mark);
    }

    void ListMark(DebugRows& rows, int mark) {
        DebugRow& row = rows.Text("{0}: at {1}, free {2}, paid {3}, bonus {4}", mark, season.Mark(mark).target, Told(mark, PassLine::Free),
                                  Told(mark, PassLine::Paid), Told(mark, PassLine::Bonus));
        for (auto [line, name] : {std::pair(PassLine::Free, "Free"), {PassLine::Paid, "Paid"}, {PassLine::Bonus, "Bonus"}})
            if (season.State(mark, line) == PassState::Ready) row.Button(name, [this, mark, line] { season.Claim(mark, line); });
    }
    std::string_view Told(int mark, PassLine line) const {
        static constexpr std::string_view names[] = {"locked", "needs the ticket", "needs an ad", "waits", "taken"};
        return season.Mark(mark)[line].reward.IsEmpty() ? "-" : names[int(season.State(mark, line))];
    }
    void Earn(int points) { season.HandleScoreEarned(points, {"Debug", "Debug"}); }

    BattlePassModel& season = Inject();
    IProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

const DebugPageEntry page("Season", TypeOf<DebugBattlePassEventView>());

}

}
