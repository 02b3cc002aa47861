#include "core/debug/DebugPage.h"
#include "events/marathon/ShoppingMarathonModel.h"
#include "messages/ShoppingMarathonData.h"

namespace velmora {

namespace {

/// Whose road the player runs. Purchases are on "Points of events", dates on "Live events".
class ShoppingMarathonDebugView : public DebugPage {
    void List(DebugRows& rows) override {
        if (marathon.IsActive()) rows.Text("EventTier: {0}", marathon.Saved().StartedEventTier);
        rows.Text("PlayerTier: {0}", marathon.CurrentPlayerTier());
    }
    ShoppingMarathonModel& marathon = Inject();
};
const DebugPageEntry marathonPage("Courier's marathon", TypeOf<ShoppingMarathonDebugView>());

}

}
