/*
 * Lists the state of the cruise on a debug page, with buttons that change it. Time is moved by
 * shifting the debug offset of the scheduler, while points, tickets and presents go through the
 * same block methods as in play, so what is pressed here stays in the saved state. Without an
 * active cruise the page offers only the jump to the next one.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "ui/lobby/EventLobby.h"

namespace velmora {

namespace {

/// The cruise: where the ship is, its points, its tickets and each of its presents. Its dates are on the page "Live events".
class DebugWorldCruiseActiveEventPanel : public DebugPage {
    void List(DebugRows& rows) override {
        if (!cruise.IsActive()) {
            rows.Text("No cruise runs").Button("To the next one", [this] {
                cruise.SetDebugTimeOffset(cruise.Scheduler().DebugTimeOffset() +
                                          (cruise.Scheduler().NextEventStartDateTimeUtc() - time.DateTimeNowUtc()));
            });
            // The rows below ask for the active sea and its times, which need a running cruise.
            return;
        }
        // The buttons keep this reference, so the block must outlive the rows.
        WorldCruiseBlock& block = cruise.ActiveBlock();
        // Copied into the button below, which therefore moves by the time that was left when the
        // page was listed.
        const TimeSpan left = cruise.GetEndBlockTime(block.Number());
        rows.Text("EventId: {0}", cruise.EventId())
            .Button("Aboard", [this] { Go(MainMenuType::WorldCruise); })
            .Button("To the hotel", [this] { Go(MainMenuType::Main); });
        rows.Text("BlockNumber: {0}, {1}h {2}m left", block.Number(), int(left.TotalHours()), left.Minutes())
            .Button("To its end", [this, left] { Move(left); });
        rows.Text("Lessons").Button("Skip", [this] { SetLessons(true); }).Button("Anew", [this] { SetLessons(false); });
        for (int number = 0; number < cruise.BlocksCount(); ++number) ListBlock(rows, number);
        rows.Text("Score: {0}, of it still to be shown: {1}", block.Score(), block.Score() - block.Shown().score)
            .Button("+10", [&block] { block.AddScore(10); })
            .Button("To the next buoy", [&block] {
                // The count of reached buoys is also the index of the next one. At 25 points with
                // a target of 40 this adds 15; past the last buoy it adds nothing.
                const PassMark next = block.Mark(block.ReachedMarks());
                if (!next.IsEnd()) block.AddScore(next.target - block.Score());
            });
        for (int mark = 0; mark < block.MarksCount(); ++mark) ListMark(rows, block, mark);
    }

    // The jump aims one second past the start, to land inside the sea. It leads backwards too: for
    // a sea that began 2 hours ago the start time is -2 hours.
    void ListBlock(DebugRows& rows, int number) {
        WorldCruiseBlock& block = cruise.Block(number);
        rows.Text("Sea {0}: {1} points, {2}", number, block.Score(), block.HasTicket() ? "ticket" : "no ticket")
            .Button(block.HasTicket() ? "Sell ticket" : "Buy ticket",
                    [this, &block] {
                        // The block knows only its own ticket, so the facade is told separately,
                        // as ReceiveTicket does.
                        block.SetHasTicket(!block.HasTicket());
                        cruise.OnTicketChanged();
                    })
            .Button("Go there", [this, number] { Move(cruise.GetStartBlockTime(number) + TimeSpan::FromSeconds(1)); });
    }

    void ListMark(DebugRows& rows, WorldCruiseBlock& block, int mark) {
        DebugRow& row = rows.Text("Buoy {0}, at {1}", mark, block.Mark(mark).target);
        for (auto [line, name] : {std::pair(PassLine::Free, "Free"), {PassLine::Paid, "Paid"}, {PassLine::Bonus, "Ads"}})
            if (block.State(mark, line) == PassState::Ready) row.Button(name, [&block, mark, line] { block.Claim(mark, line); });
    }

    void SetLessons(bool areSeen) {
        for (const char* lesson : {WorldCruiseFacade::StartingTutorial, WorldCruiseFacade::FirstProgressTutorial})
            cruise.SetGlobalScenario(lesson, areSeen);
    }
    // Adds to the offset in force, so that several jumps sum up; a negative span goes back.
    void Move(TimeSpan by) { cruise.Scheduler().SetDebugTimeOffset(cruise.Scheduler().DebugTimeOffset() + by); }
    void Go(MainMenuType where) {
        CloseScreen();
        eventLobby.Enter(where);
    }

    WorldCruiseFacade& cruise = Inject();
    EventLobby& eventLobby = Inject();
    TimeController& time = Inject();
};

const DebugPageEntry worldCruisePage("World cruise", TypeOf<DebugWorldCruiseActiveEventPanel>());
}

}
