/*
 * Holds the combo points and lets them decay. The meter reports each change as an event, and
 * ComboMeterDecay hears those events to start its waiting time again after a gain.
 */
#include "level/combo/ComboMeter.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "level/combo/ComboHotelController.h"

namespace velmora {

void ComboMeter::Renew(std::vector<int> thresholds) {
    // The type needs its namespace here, because the member of the same name hides it.
    Milestones = velmora::Milestones(
        std::move(thresholds), 0,
        [](int before, int now) {
            EventManager::Fire(ComboMeter_PointsChanged{float(before), float(now)});
        },
        [](int before, int now) {
            EventManager::Fire(ComboMeter_MilestoneChanged{before, now});
        });
    EventManager::Fire(ComboMeter_Changed());
}

ComboMeterDecay::ComboMeterDecay() {
    Listen<Level_Prepare, &ComboMeterDecay::Renew>();
    Listen<Level_End, &ComboMeterDecay::Stop>();
    Listen<&ComboMeterDecay::OnPointsChanged>();
    Listen<ComboMeter_MilestoneChanged, &ComboMeterDecay::OnMilestoneChanged>();
}

void ComboMeterDecay::Renew() {
    decaying.Stop();
    const ComboMainData rates = comboHotelController.CurrentComboMainData();
    if (rates.enabled) decaying = Decay(float(rates.pointsSuspendDuration), float(rates.pointsDecayFrequency));
}

void ComboMeterDecay::OnPointsChanged(const ComboMeter_PointsChanged& e) {
    // Losses are passed over; otherwise each step of the decay would start the waiting time again.
    if (e.Previous < e.Current) Renew();
}

void ComboMeterDecay::OnMilestoneChanged() {
    if (comboMeter.Milestones.MaximalMilestoneReached()) Renew();
}

Task<> ComboMeterDecay::Decay(float suspendDuration, float frequency) {
    // The first loss comes after both times together: with 3 and 2 seconds it comes at 5, the next
    // at 7.
    co_await Seconds(suspendDuration);
    for (;;) {
        co_await Seconds(frequency);
        OnDecay();
    }
}

void ComboMeterDecay::OnDecay() {
    const ComboMainData rates = comboHotelController.CurrentComboMainData();
    const int points = comboMeter.Milestones.CurrentPoints;
    // Never takes more than there is: at 3 a step, 10 points go to 7, 4, 1 and 0.
    if (rates.enabled && points > 0) comboMeter.Milestones.RemovePoints(std::min(points, rates.pointsDecayAmount));
}

}
