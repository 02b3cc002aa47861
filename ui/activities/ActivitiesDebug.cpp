#include "core/debug/DebugPage.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/ActivitiesDisplayCounter.h"
#include "ui/activities/ActivitiesEventMediator.h"
#include "ui/activities/ActivitiesLimiter.h"
#include "ui/activities/ActivitiesLimiterRemoteDataProvider.h"
#include "ui/activities/ActivitiesPersistentData.h"
#include "ui/activities/ActivitiesRotationController.h"

namespace velmora {
namespace {

/// What pops up in the lobby, and what holds the rest back.
class ActivitiesDebug : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Limited enabled: {0}", limiter.IsEnabled())
            .Button("Enable", [this] { limits.SetFeatureEnableForce(true); })
            .Button("Disable", [this] { limits.SetFeatureEnableForce(false); })
            .Button("As configured", [this] { limits.SetFeatureEnableForce({}); });
        rows.Text("Rotation enable: {0}", rotation.NeedLimitedByRotation());
        rows.Text("Current block: {0}", block.BlockName());
        rows.Text("Display features: {0}", counter.AlreadyDisplayFeaturesCount());

        rows.Text("Showing activities:").Button("Log", [this] { activities.PrintShowingQueue(); });
        int number = 0;
        for (const std::string& id : activities.ShowingActivities()) rows.Text("{0}:{1}", ++number, id);

        rows.Text("Had their turn:").Button("Reset rotation", [this] { rotation.ResetOldRotationActivities(); });
        for (const std::string& id : saved.ShowingActivityIds())
            rows.Text("{0}", id).Button("Reset", [this, id] { saved.RemoveRotationActivity(id); });

        rows.Text("Rest after they have shown:").Button("Reset cooldowns", [this] { ResetCooldowns(); });
        for (const auto& [id, ticks] : saved.LastShowDates())
            rows.Text("{0}, {1}", id, DateTime(ticks)).Button("Reset", [this, id] { saved.RemoveLastShowDate(id); });
    }
    void ResetCooldowns() {
        saved.ClearAllLastShowDates();
        events.OnForceUpdateShowStateActivities();
    }

    ActivitiesController& activities = Inject();
    ActivitiesLimiter& limiter = Inject();
    ActivitiesLimiterRemoteDataProvider& limits = Inject();
    ActivitiesRotationController& rotation = Inject();
    ActivitiesDisplayCounter& counter = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    ActivitiesEventMediator& events = Inject();
    ActivityBlockManager& block = Inject();
};

}

static const DebugPageEntry activitiesPage("Activities", TypeOf<ActivitiesDebug>());
}
