/*
 * Adds a debug page that lists how the player came, which activities want to show, and which ids
 * the rotation and the cooldowns remember. The lists of remembered ids are read from the saved
 * data behind the visit, and the two buttons end the rotation or the cooldowns through that same
 * visit.
 */
#include "core/debug/DebugPage.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/LobbyVisit.h"

namespace velmora {
namespace {

/// What pops up in the lobby, and what holds the rest back.
class ActivitiesDebug : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("The player came: {0}", visit.Entry());
        if (!visit.IsLimited()) rows.Text("Everything may show");
        rows.Text("Want to show:");
        for (const std::string& each : activities.Waiting()) rows.Text("{0}", each);
        rows.Text("Had their turn:").Button("Again", [this] { visit.EndRotation(); });
        for (const std::string& id : visit.saved.Data().showingActivityIds) rows.Text("{0}", id);
        rows.Text("Rest after they have shown:").Button("Enough", [this] { visit.EndCooldowns(); });
        // The saved value is a plain number of ticks, so it becomes a DateTime for display.
        for (const auto& [id, ticks] : visit.saved.Data().lastShowDates) rows.Text("{0}, {1}", id, DateTime(ticks));
    }

    ActivitiesController& activities = Inject();
    LobbyVisit& visit = Inject();
};

}

static const DebugPageEntry activitiesPage("Activities", TypeOf<ActivitiesDebug>());
}
