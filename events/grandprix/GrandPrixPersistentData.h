#pragma once
#include "core/files/PersistentDataProvider.h"
#include "meta/ranking/LastShown.h"

namespace velmora {

struct GrandPrixPersistentDataBase : PersistentDataBase {
    static constexpr std::string_view File = "GrandPrix";
    static constexpr int LocalVersion = 1;
    std::string eventId;   // of which all this was shown
    bool isAnnouncementWindowShowed = false;
    LastShown<int> presentsScore, tablePlace, tableScore, boardPlace;
    void Describe(Fields& f) { f(FIELDS(eventId, isAnnouncementWindowShowed, presentsScore, tablePlace, tableScore, boardPlace)); }
};

class GrandPrixHotel;

/// What the player has seen of this race. It begins anew with each.
class GrandPrixPersistentDataProvider : public PersistentDataProvider<GrandPrixPersistentDataBase> {
public:
    GrandPrixPersistentDataBase& Seen();

private:
    Lazy<GrandPrixHotel> hotel = Inject();
};
}
