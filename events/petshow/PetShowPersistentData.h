#pragma once
#include "core/files/PersistentDataProvider.h"
#include "events/race/RaceNews.h"

namespace velmora {

/// How the tile in the lobby showed the race last.
struct PetShowPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "PetShow";
    static constexpr int LocalVersion = 1;
    RaceSeen seen;
    void Describe(Fields& f) { f(FIELDS(seen)); }
};

class PetShowPersistentDataProvider : public PersistentDataProvider<PetShowPersistentData> {};

}
