/*
 * Builds the debug page for the quests of the current hotel: their state, times and points,
 * buttons that act on HotelQuestController, a choice of cohort and the list of quests. What is
 * shown narrows step by step, first by whether the hotel has data, then by whether its event is
 * active.
 */
#include "core/debug/DebugPage.h"
#include "events/hotelquests/HotelQuestController.h"
#include "meta/quests/QuestRows.h"

namespace velmora {

namespace {

/// The quests of the hotel where the tester is.
class HotelQuestsDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        const HotelQuestMainData* data = quests.GetCurrentHotelData();
        if (!quests.IsInitialized()) rows.Text("Hotel Quest feature is disabled");
        else if (!quests.IsCurrentHotelQuestActive()) rows.Text("No active quest event in current hotel");
        // The status rows above show even without data, but the code below reads from it. The
        // restart button stands before the next check, so an ended event can be started again.
        if (!data) return;
        rows.Button("Restart the event", [this] { quests.DebugRestartCurrentHotelQuest(); });
        if (!quests.IsCurrentHotelQuestActive()) return;
        const TimeSpan event = quests.GetRemainingEventTime(), side = quests.GetRemainingTimeUntilSideQuestsRefresh();
        rows.Text("Event ends in: {0}d {1}h {2}m", event.Days(), event.Hours(), event.Minutes()).Button("End it now", [this] {
            quests.ExpireCurrentHotelQuest();
        });
        rows.Text("Side quests refresh in: {0}d {1}h {2}m", side.Days(), side.Hours(), side.Minutes())
            .Button("Other side quests", [this] { quests.DebugResetSideQuests(); })
            .Button("Other main quests", [this] { quests.DebugResetMainQuests(); });
        rows.Text("Points: {0}", quests.Score()).Button("+10", [this] { quests.AddHotelQuestPoint(quests.CurrentHotel(), 10); });
        ShowCohorts(rows, data->winPlayerCohortsConfig.cohorts);
        ListQuests(rows, quests.QuestFacade);
    }

    void ShowCohorts(DebugRows& rows, const std::vector<CohortConfig>& cohorts) {
        std::vector<std::string> names{"as the player plays"};
        int chosen = 0;
        for (const CohortConfig& cohort : cohorts) {
            // The size is read before the push, so it is the index this cohort is about to get, 1
            // for the first. The exact comparison works because the choice below stores the result
            // of the same division.
            if (quests.DebugAverageWins == cohort.avgMinValueInt / 1000.f) chosen = int(names.size());
            names.push_back(cohort.CohortId);
        }
        // Index 0 clears the override, so cohort i stands at i + 1. The callback keeps a reference
        // to the cohorts, which must outlive the row.
        rows.Choice("Cohort", chosen, names, [this, &cohorts](int index) {
            quests.DebugAverageWins = index > 0 ? std::optional(cohorts.at(index - 1).avgMinValueInt / 1000.f) : std::nullopt;
        });
    }

    HotelQuestController& quests = Inject();
};

const DebugPageEntry hotelQuestsPage("Hotel quests", TypeOf<HotelQuestsDebugPanel>());
}

}
