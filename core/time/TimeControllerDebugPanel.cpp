/*
 * Adds a "Time" page to the debug pages, where a tester moves the game's clock and switches the
 * server correction. Each press adds to the offset, so "+1 hour" twice makes two hours, and "Real
 * time" takes the whole offset back to zero.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeController.h"

namespace velmora {
namespace {

/// A day later, at a press.
class TimeControllerDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        // The number of seconds is copied into the inner function, because the press comes after
        // List has returned.
        auto later = [this](double seconds) { return [this, seconds] { time.DebugMove(TimeSpan::FromSeconds(seconds)); }; };
        rows.Text("Now: {0}", time.DateTimeNow());
        rows.Text("Later by {0}", time.DebugOffset())
            .Button("+1 minute", later(60))
            .Button("+1 hour", later(3600))
            .Button("+1 day", later(86400))
            .Button("+1 week", later(7 * 86400))
            .Button("Real time", [this] { time.DebugMove(-time.DebugOffset()); });
        rows.Switch("Server time", time.ServerTimeEnabled(), [this](bool on) { time.SetServerTimeEnabled(on); });
        rows.Text("{0}", time.GetDebugInfo());
    }

    TimeController& time = Inject();
};

}

static const DebugPageEntry timePage("Time", TypeOf<TimeControllerDebugPanel>());
}
