/*
 * Lists the current cake for debugging, with buttons that open it, reset it, add points or jump to
 * a tier. Without an active cake it gives the reason instead.
 */
#include "core/debug/DebugPage.h"
#include "events/cake/WinStreakCakeWindows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// The cake: its points and its tiers. Its dates are on the page "Live events".
class WinStreakCakeGeneralDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        const EventScheduler& scheduler = cake.Scheduler();
        // The reasons are tried in order and the first that fits is shown. Returning here keeps
        // the rows below from reading a cake that is not active.
        if (!cake.IsActive())
            return void(rows.Text("{0}", !scheduler.IsInitialized()       ? "It is not initialized"
                                         : scheduler.IsFeaturePaused()    ? "It is paused"
                                         : !scheduler.IsFeatureUnlocked() ? "It is locked"
                                                                          : "No cake just now"));
        rows.Text("{0}, {1}", cake.EventId(), cake.NeedShowAnnounceWindow() ? "not announced" : "announced")
            .Button("Open",
                    [this] {
                        CloseScreen();
                        windows.ShowWindow<WinStreakCakeMainWindow>("debug");
                    })
            .Button("Begin anew", [this] { cake.ClearSavedEventsData(); });
        // Goes through the same call on the facade as earned points would, with a source that
        // marks it as debug.
        rows.Text("Points: {0}", cake.Score()).Button("+10", [this] { cake.HandleScoreEarned(10, {"debug", "debug"}); });
        // The position counts from 0, while the row shows the tier's own number. Buttons copy the
        // position, as they are pressed after the loop has ended.
        for (int mark = 0; mark < int(cake.Marks().size()); ++mark)
            rows.Text("Tier {0}: at {1}, {2}", cake.Marks()[mark].milestone, cake.Marks()[mark].target,
                      cake.IsReceived(mark)  ? "taken"
                      : cake.IsReached(mark) ? "waits"
                                             : "to come")
                .Button("Go there", [this, mark] { cake.DebugGoTo(mark); });
    }

    WinStreakCakeFacade& cake = Inject();
    WindowManager& windows = Inject();
};

const DebugPageEntry cakePage("Cake", TypeOf<WinStreakCakeGeneralDebugPanel>());
}

}
