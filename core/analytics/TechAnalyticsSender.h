#pragma once
#include "core/analytics/EventParameters.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class AnalyticsController;
class FeatureAvailabilityChecker;

/// An event about the game's machinery. The remote settings may lock it by its key or by its group, where it has one.
struct TechEvent {
    std::string name, key, group;
    bool availableByDefault = true;
};

/// What an event has told last, as texts. A data file keeps it.
using SerializableParams = OrderedMap<std::string, std::string>;

/// Tells how the machinery behaves, not what the player does: only to our own records and the tracker.
/// "TechEvents" locks all of it.
class TechAnalyticsSender : public Object {
public:
    /// Whether the event is allowed by itself, also when all of them are locked.
    Task<bool> SendEvent(TechEvent event, EventParameters parameters);
    /// Only when it tells something else than the last time, apart from what is ignored. True: save what was told last.
    bool TrySendTechEvent(const TechEvent& event, const EventParameters& parameters, SerializableParams& last,
                          std::initializer_list<std::string_view> ignored = {});

    /// The end of a long text tells more than its beginning.
    static std::string ClampValueLength(std::string_view text);

private:
    AnalyticsController& analytics = Inject();
    FeatureAvailabilityChecker& availability = Inject();
};

}
