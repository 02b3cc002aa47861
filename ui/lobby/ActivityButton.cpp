/*
 * Shows a lock on a lobby button and, when it is open, asks the activity's generator to run. The
 * lock is worked out afresh on enabling, on the main menu's event and on each click.
 */
#include "ui/lobby/ActivityButton.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "state/configs/LocksController.h"
#include "ui/activities/ActivitiesProvider.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

// The comma expression registers the type during static initialization; the constant itself only
// carries the call.
static const bool isKnown = (ComponentTypes::Add<ActivityButton>(), true);

void ActivityButton::Describe(Fields& f) { f(FIELDS(button, lock, activity, feature)); }

void ActivityButton::OnEnable() {
    Listen<&ActivityButton::OnClick>(button->OnClick);
    Listen<Game_MainMenuControllerEnabled, &ActivityButton::Refresh>();
    Refresh();
}

bool ActivityButton::IsLocked() const { return (!feature.empty() && locks.IsLocked(feature)) || !activities.HasActivity(activity); }

void ActivityButton::Refresh() { lock->SetActive(IsLocked()); }

void ActivityButton::OnClick() {
    // Things may have changed since the last refresh, so the lock is redrawn before the same test
    // decides the click.
    Refresh();
    if (IsLocked()) return node->Get<Animator>()->Play("shake");
    if (auto generator = activities.GetActivityById<RequirableActivityGenerator>(activity)) generator->Require(true);
}

}
