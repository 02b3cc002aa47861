#pragma once
#include "core/analytics/IAnalyticsAdapter.h"
#include "engine/object/Inject.h"
#include "state/StateController.h"

namespace velmora {

/// Tells the outside services what happens in the game.
class AnalyticsController : public StateControllerBase {
public:
    /// `analytics.SendEvent("reward", {{"source", "lobby"}, {"reward_id", id}});`
    void SendEvent(std::string_view name, EventParameters parameters = {});

    /// What is known of the player. Said again, it is not sent again.
    void SetUserProperty(std::string_view name, const EventValue& value);

private:
    All<IAnalyticsAdapter> adapters = Inject();
    OrderedMap<std::string, std::string> userProperties;
};

}
