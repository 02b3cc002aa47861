/*
 * Adds a debug page named "Combo" that shows the meter's points and milestone and changes them by
 * hand. The changes go through the meter's own Milestones.
 */
#include "core/debug/DebugPage.h"
#include "level/combo/ComboMeter.h"

namespace velmora {
namespace {

/// The points of those who serve quickly.
class ComboDebug : public DebugPage {
    struct Points {
        int points = 20;
        void Describe(Fields& f) { f(FIELDS(points)); }
    };
    void List(DebugRows& rows) override {
        // The callbacks keep this reference. ComboMeter::Renew assigns to the same member, so they
        // stay valid after it.
        Milestones& combo = meter.Milestones;
        rows.Text("Points: {0} of {1}, milestone {2}", combo.CurrentPoints, combo.MaxPoints(), combo.CurrentMilestone())
            .Button("+20", [&combo] { combo.AddPoints(20); })
            .Button("-20", [&combo] { combo.RemovePoints(20); });
        rows.Ask<Points>("Set points", [&combo](const Points& wanted) { combo.SetPoints(wanted.points); }, {});
        DebugRow& row = rows.Text("Milestone");
        // Includes the last milestone: thresholds 0, 10 and 25 give the buttons 0, 1 and 2.
        for (int i = 0; i <= combo.MaximalMilestone(); ++i) row.Button(Format("{0}", i), [&combo, i] { combo.SetMilestone(i); });
    }

    ComboMeter& meter = Inject();
};

}

static const DebugPageEntry comboPage("Combo", TypeOf<ComboDebug>());
}
