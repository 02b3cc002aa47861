/*
 * Adds a debug page that lists the lives of each event and lets their number be overwritten. A
 * written number goes through the model's AddLives as a difference, so the wallet and the restore
 * clock hear of it as of other changes.
 */
#include "core/debug/DebugPage.h"
#include "meta/lives/LivesModel.h"

namespace velmora {
namespace {

/// How many lives the events have, and when the next one comes.
class DebugLivesView : public DebugPage {
    void List(DebugRows& rows) override {
        if (models.Count() == 0) rows.Text("No event has lives of its own");
        for (LivesModel& model : models) {
            const DateTime next = model.GetLiveRestoreTimeUtc();
            rows.Field(model.LiveItemId(), std::to_string(model.GetLivesCount()), [&model](const std::string& written) {
                // With 2 lives, writing 5 adds 3; a negative number counts as 0 and takes both.
                model.AddLives(std::max(std::stoi(written), 0) - model.GetLivesCount(), {"debug", "debug_set_tickets_count"});
            });
            rows.Text(next == DateTime::Max ? "None is on its way" : "The next one comes at {0:HH:mm:ss}", next.ToLocal());
        }
    }

    All<LivesModel> models = Inject();
};

}

static const DebugPageEntry eventLivesPage("Event lives", TypeOf<DebugLivesView>());
}
