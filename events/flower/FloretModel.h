#pragma once
#include "events/track/TrackEvent.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

struct FloretScheduleSet : ScheduleDataSet {};
struct FloretDataSet : TrackEventDataSet {};

/// The growing flower: each won level lets it grow, and opens chests on the way.
class FloretModel : public TrackEvent {
public:
    explicit FloretModel(ApplicationConfig<FloretDataSet>& tracks = Inject());
    state::floret::FloretData& Saved() const override;
};

}
