/*
 * Keeps the fuel level and shows it. Setting, adding, consuming and resetting all pass through
 * SetValue, so bar, threshold objects and ValueAssigned follow every change.
 */
#include "level/stations/FuelTank.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "ui/widgets/SpriteBar.h"

namespace velmora {

static const bool fuelTankIsKnown = (ComponentTypes::Add<FuelTank>(), Operations::Add<&FuelTank::AddFuel>(), true);

void FuelTank::ThresholdObject::Describe(Fields& f) { f(FIELDS(Object, threshold)); }
void FuelTank::Describe(Fields& f) { f(FIELDS(defaultValue, maxValue, bar, thresholds)); }

void FuelTank::OnEnable() {
    Enlisted<FuelTank>::Join(*this);
    ResetValue();
    Listen<Level_Reset, &FuelTank::ResetValue>();
}

void FuelTank::SetValue(float newValue) {
    // Only the top is limited: with a maxValue of 10, 12 becomes 10, while a value below zero
    // stays.
    value = maxValue != -1 ? std::min(newValue, float(maxValue)) : newValue;
    if (bar) bar->SetProgress(newValue);
    for (const ThresholdObject& each : thresholds)
        if (each.Object) each.Object->SetActive(each.threshold <= newValue);
    ValueAssigned();
}

bool FuelTank::Consume(float amount) {
    if (IsEmpty()) return false;
    SetValue(value - amount);
    // Heard once per emptying, since later calls return at the first check.
    if (IsEmpty()) Sound::Play(AudioEvent::FuelGone);
    return true;
}

}
