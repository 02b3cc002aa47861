#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AnalyticsController;
class TrackEvent;

/// Reports when an event begins, each completed milestone, and how it ended; also when that happened while the game was closed.
class TrackEventAnalytics : public Object {
public:
    explicit TrackEventAnalytics(TrackEvent& event);

private:
    void CheckAndSendMissingEvents();
    void OnProgressMilestoneChanged(int from, int to);

    TrackEvent& event;
    AnalyticsController& analytics = Inject();
};

}
