/*
 * Keeps a record for each hotel, and the flag of a tutorial, in the player's saved state: reading
 * copes with a section that does not exist yet, while writing creates it and fires
 * StateChangedEvent.
 */
#include "hotels/access/HotelAccessSaveProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "messages/PlayerState.h"

namespace velmora {

static const std::string tutorFlag = "first_opening_journal_window_tutorial";

const HotelAccessHotelData* HotelAccessSaveProvider::Find(const std::string& hotel) const {
    const auto& saved = state->State().hotelAccessData;
    return saved ? saved->hotelDataMap.Find(hotel) : nullptr;
}

HotelAccessHotelData& HotelAccessSaveProvider::Edit(const std::string& hotel) {
    auto& hotels = state->State().hotelAccessData.OrNew().hotelDataMap;
    const bool isNew = !hotels.Contains(hotel);
    HotelAccessHotelData& record = hotels.OrNew(hotel);
    // Milestones count from 0, so a zero here would say that the first one was already shown; -1
    // says that none was.
    if (isNew) record.lastShownReachedMilestone = -1;
    StateChangedEvent::Fire();
    return record;
}

bool HotelAccessSaveProvider::IsShownFirstOpenJournalWindowTutor() const {
    const auto& saved = state->State().hotelAccessData;
    const bool* flag = saved ? saved->flags.Find(tutorFlag) : nullptr;
    return flag && *flag;
}

void HotelAccessSaveProvider::SetShownFirstOpenJournalWindowTutor() {
    state->State().hotelAccessData.OrNew().flags.Set(tutorFlag, true);
    StateChangedEvent::Fire();
}

}
