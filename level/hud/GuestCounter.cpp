/*
 * Shows the number of guests still to come, or another node in levels without such a number.
 * OnPrepare picks the node and writes the full total; objective updates then lower it.
 */
#include "level/hud/GuestCounter.h"
#include "core/events/LevelEvents.h"
#include "engine/Format.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include <algorithm>

namespace velmora {

template struct Components<GuestCounter>;

void GuestCounter::Describe(Fields& f) { f(FIELDS(defaultCounter, grindLevelCounter, defaultCounterText)); }

void GuestCounter::OnCreate() {
    Listen<Level_Prepare, &GuestCounter::OnPrepare>();
    Listen<&GuestCounter::OnObjectiveUpdate>();
    // Called by hand too, so the counter is right before the next Level_Prepare.
    OnPrepare();
}

/// Some levels have no last guest.
void GuestCounter::OnPrepare() {
    const bool isEndless = objectives.ScoreObjective.Type() == ObjectiveType::Grind || !objectives.GuestsObjective.IsActive();
    grindLevelCounter->SetActive(isEndless);
    defaultCounter->SetActive(!isEndless);
    defaultCounterText->SetText(Format("{0}", objectives.GuestsObjective.TotalGuests()));
}

/// Of waves more may come than were announced.
void GuestCounter::OnObjectiveUpdate(const Objective_Update& e) {
    if (e.Type != ObjectiveType::Guests) return;
    const IGuestObjective& guests = objectives.GuestsObjective;
    // Of 10 guests with 4 spawned, 6 remain; with 12 spawned, -2 becomes 0.
    defaultCounterText->SetText(Format("{0}", std::max(guests.TotalGuests() - guests.GuestsSpawned(), 0)));
}

}
