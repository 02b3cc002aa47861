/*
 * Keeps the set of event ids for which the player has a bonus, in a list fetched anew through
 * `saved` at each use.
 */
#include "meta/schedule/EventBonusModel.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"

namespace velmora {

void EventBonusModel::ActivateBonus(const std::string& eventId, const WalletFlowMessage& message) {
    if (eventId.empty()) return Log::Error("Couldn't to activate bonus because the event isn't active!");
    // Without this a repeated call would tell the listeners again about a bonus that he already
    // has.
    if (IsBonusActivated(eventId)) return;
    saved().Add(eventId);
    StateChangedEvent::Fire();
    OnBonusStatusChanged(message);
}

void EventBonusModel::DeactivateBonus(const std::string& eventId) {
    if (eventId.empty()) return Log::Error("Couldn't deactivate bonus because an event isn't active now!");
    saved().Remove(eventId);
    StateChangedEvent::Fire();
}

void EventBonusModel::DeactivateAllEventsBonuses() {
    saved().clear();
    StateChangedEvent::Fire();
}

}
