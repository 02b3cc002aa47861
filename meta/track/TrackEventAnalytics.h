#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class AnalyticsController;
class TrackEvent;

/// Where an event saves what was reported of it last.
struct TrackEventReport {
    std::string& eventId;
    int& completedMilestones;
    int& milestones;
    int& group;
};

/// Reports when an event begins, each completed milestone, and how it ended; also when that happened while the game was closed.
class TrackEventAnalytics : public Object {
public:
    explicit TrackEventAnalytics(TrackEvent& event);

protected:
    virtual TrackEventReport Told() const = 0;
    /// Into which group the player was put.
    virtual int Group() const = 0;

private:
    void CheckAndSendMissingEvents();
    void OnProgressMilestoneChanged(int from, int to);

    TrackEvent& event;
    AnalyticsController& analytics = Inject();
};

}
