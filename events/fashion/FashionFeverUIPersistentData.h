#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

/// What the player has seen of the Fashion Weeks: the next look goes on from there. Without it only pictures are played again.
struct FashionFeverUIPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "FashionFeverUI";
    static constexpr int LocalVersion = 1;

    std::string eventId;                  // to which all this belongs
    OrderedMap<std::string, int> tasks;   // by their configId: how far they were
    int dayTasks = 0;                     // on the bar of today's chests
    int likes = 0;                        // in the lobby
    std::vector<std::string> goods;       // that he could pay
    std::int64_t freeBuff = 0;            // the last day on which all tasks paid more
    std::vector<std::string> stories;     // that were told
    void Describe(Fields& f) { f(FIELDS(eventId, tasks, dayTasks, likes, goods, freeBuff, stories)); }
};

class FashionFeverUIPersistentDataProvider : public PersistentDataProvider<FashionFeverUIPersistentData> {
public:
    FashionFeverUIPersistentData& Of(const std::string& eventId) {
        if (Data().eventId != eventId) {
            Data() = {};
            Data().eventId = eventId;
        }
        return Data();
    }
};

}
