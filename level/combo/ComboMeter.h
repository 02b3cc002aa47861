#pragma once
#include "core/utils/Milestones.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"

namespace velmora {

class ComboHotelController;
struct ComboMeter_PointsChanged;

/// How quickly guests are served: points that rise with each one who is still in a good mood, and fall while nobody is.
class ComboMeter {
public:
    velmora::Milestones Milestones{std::vector<int>{0}};

    /// Begins anew with no points.
    void Renew(std::vector<int> thresholds);
};

/// Takes points away step by step. After each gain it waits for a while.
class ComboMeterDecay : public Object {
public:
    ComboMeterDecay();

private:
    void Renew();
    void Stop() { decaying.Stop(); }
    void OnPointsChanged(const ComboMeter_PointsChanged& e);
    void OnMilestoneChanged();
    Task<> Decay(float suspendDuration, float frequency);
    void OnDecay();

    ComboMeter& comboMeter = Inject();
    ComboHotelController& comboHotelController = Inject();
    Task<> decaying;
};

}
