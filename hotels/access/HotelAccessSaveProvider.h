#pragma once
#include "engine/object/Inject.h"
#include "messages/HotelAccessData.h"
#include "messages/HotelAccessHotelData.h"

namespace velmora {

class IStateProvider;

using state::hotel_access::HotelAccessHotelData;

/// What is saved about the stars of each hotel.
class HotelAccessSaveProvider {
public:
    /// Null for a hotel of which nothing is known yet.
    const HotelAccessHotelData* Find(const std::string& hotel) const;
    /// For a change, which is saved.
    HotelAccessHotelData& Edit(const std::string& hotel);

    bool IsShownFirstOpenJournalWindowTutor() const;
    void SetShownFirstOpenJournalWindowTutor();

private:
    Lazy<IStateProvider> state = Inject();
};

}
