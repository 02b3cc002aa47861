/*
 * Gives the treasure race a debug page: three buttons that open its windows directly, followed by
 * the rows of the general race page.
 */
#include "core/Of.h"
#include "events/race/RaceDebugPage.h"
#include "events/treasurerace/TreasureRaceWindows.h"

namespace velmora {

namespace {

class TreasureRaceDebugPage : public Of<TreasureRaceController, RaceDebugPage> {
    void List(DebugRows& rows) override {
        // The chart needs a sprint, as its Setup throws without one.
        rows.Button("Open the start", [this] { Show<TreasureRaceStartWindow>(); })
            .Button("Open the chart", [this] { Show<TreasureRaceMapWindow>(); })
            .Button("On to the newest hotel", [this] { Show<TreasureRaceNextSprintWindow>(); });
        RaceDebugPage::List(rows);
    }
};

const DebugPageEntry treasureRacePage("Treasure race", TypeOf<TreasureRaceDebugPage>());
}

}
