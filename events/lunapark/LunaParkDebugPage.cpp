/*
 * Adds a debug page with rows for the event, the score and the better car. Its buttons work on the
 * injected LunaParkModel itself, so they change the state that the lobby window and the map read.
 */
#include "core/debug/DebugPage.h"
#include "events/lunapark/LunaParkModel.h"
#include "ui/lobby/EventLobby.h"

namespace velmora {

namespace {

/// The luna park: the way there, lost levels and the better car. Its dates are on the page "Live events", its presents on "Points of
/// events".
class DebugLunaParkPage : public DebugPage {
    void List(DebugRows& rows) override {
        // Without marks the index into Marks() below would have nothing to read. The cast to void
        // drops what the row call returns.
        if (park.Marks().empty()) return void(rows.Text("The LunaPark event isn't active now!"));
        // The buttons capture it by value, since List has returned by the time they are pressed.
        const WalletFlowMessage debug{"debug", "debug"};
        const int pin = park.CurrentPin();
        rows.Text("{0}, {1}", park.EventId(), park.NeedShowAnnounceWindow() ? "not announced" : "announced")
            .Button("Enter",
                    [this] {
                        CloseScreen();
                        eventLobby.Enter(MainMenuType::LunaPark);
                    })
            .Button("Begin anew", [this] { park.ClearSavedEventsData(); });
        // Both numbers count from 0, so the third pin of the second milestone reads 1-2.
        rows.Text("Score: {0}, at pin {1}-{2}", park.Score(), park.Marks()[pin].milestone, park.PinInMilestone(pin))
            .Button("Win a level", [this, debug] { park.HandleScoreEarned(1, debug); })
            .Button("Lose one", [this, debug] { park.HandleScoreLost(debug); });
        rows.Text("Better car: {0}", park.IsBonusActivated() ? "yes" : "no")
            .Button("Give", [this, debug] { park.ActivateBonus(debug); })
            .Button("Take", [this] { park.bonus.DeactivateBonus(park.EventId()); })
            .Button("Take all", [this] { park.bonus.DeactivateAllEventsBonuses(); });
    }

    LunaParkModel& park = Inject();
    EventLobby& eventLobby = Inject();
};

const DebugPageEntry lunaParkPage("Luna park", TypeOf<DebugLunaParkPage>());
}

}
