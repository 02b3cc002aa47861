#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Inject.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"

namespace velmora {

class BundlesController;

/// How a hotel looks on the map.
struct HotelsMapHotelContentInfo {
    std::string hotel;
    std::string before;   // until somebody renovates it
    const std::string& ForSale() const { return before.empty() ? hotel : before; }
    void Describe(Fields& f) { f(FIELDS(hotel, before)); }
};

struct HotelsMapContentConfig {
    static constexpr std::string_view folder = "map";
    OrderedMap<std::string, HotelsMapHotelContentInfo> infos;   // by the hotel's name
    void Describe(Fields& f) { f(FIELDS(infos)); }
};

/// The hotels that the map has pictures of: those that came with the game, and those that came later.
class HotelMapsContentController : public Object {
public:
    /// Fetches what belongs to the map, until it is here.
    Task<> StubbornLoadContent();
    bool IsContentLoaded() const { return isContentLoaded; }
    bool AreRemoteBundlesDownloaded() const;
    CallbackList<> ContentLoadingFinished;

    /// Null for a hotel that the map does not know.
    const HotelsMapHotelContentInfo* TryGetContentConfig(std::string_view hotel) const;
    bool IsContentReady(std::string_view hotel) const { return TryGetContentConfig(hotel); }

private:
    BundlesController& bundles = Inject();
    DataFile<HotelsMapContentConfig> local{"HotelMapsLocalHotelsConfig"}, remote;
    bool isContentLoaded = false;
};

}
