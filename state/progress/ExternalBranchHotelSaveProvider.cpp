/*
 * Reads and changes one branch's ticket record inside the player state. Reads go through Find,
 * which does not make the record, so a player without one simply has no tickets, unlocked hotels
 * or keys. Writes go through Edit, which makes the record when it is absent and fires the state
 * change event. The branch must be one with a tickets function; the core and event rows have none.
 */
#include "state/progress/ExternalBranchHotelSaveProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "messages/BonusHotelData.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelBranch.h"

namespace velmora {

const ExternalBranchHotelSaveProvider::Record* ExternalBranchHotelSaveProvider::Find() const { return branch.tickets(state.State(), false); }

ExternalBranchHotelSaveProvider::Record& ExternalBranchHotelSaveProvider::Edit() {
    StateChangedEvent::Fire();
    return *branch.tickets(state.State(), true);
}

bool ExternalBranchHotelSaveProvider::HasTicket(const std::string& hotel) const {
    // An entry can hold false, so being present is not enough.
    const bool* ticket = Find() ? Find()->hasHotelTickets.Find(hotel) : nullptr;
    return ticket && *ticket;
}

bool ExternalBranchHotelSaveProvider::HasAnyTicket() const { return Find() && !Find()->hasHotelTickets.empty(); }

/// What was bought once is not taken away.
void ExternalBranchHotelSaveProvider::SetHasTicket(const std::string& hotel, bool value) {
    if (!HasTicket(hotel)) Edit().hasHotelTickets.Set(hotel, value);
}

bool ExternalBranchHotelSaveProvider::IsHotelUnlock(const std::string& hotel) const {
    return Find() && Find()->unlockedHotels.Contains(hotel);
}

bool ExternalBranchHotelSaveProvider::IsAnyHotelUnlock() const { return HasAnyTicket() || (Find() && !Find()->unlockedHotels.empty()); }

void ExternalBranchHotelSaveProvider::UnlockHotel(const std::string& hotel) {
    // The check keeps a hotel from being added twice and fires no event when nothing changes.
    if (!IsHotelUnlock(hotel)) Edit().unlockedHotels.Add(hotel);
}

int ExternalBranchHotelSaveProvider::BonusKeys() const { return Find() ? Find()->bonusHotelKey : 0; }
void ExternalBranchHotelSaveProvider::SetBonusKeys(int count) { Edit().bonusHotelKey = count; }

bool ExternalBranchHotelSaveProvider::IsUnlock() const { return Find() && Find()->isUnlock; }
void ExternalBranchHotelSaveProvider::SetUnlockState(bool unlocked) { Edit().isUnlock = unlocked; }

// Puts a fresh record in place of the old one, so tickets, unlocked hotels, keys and the branch
// flag go together.
void ExternalBranchHotelSaveProvider::ClearSave() { Edit() = {}; }

}
