/*
 * Finds a hotel's pictures in two catalogues, a local one and a remote one that is set once its
 * bundle has arrived. Until then a lookup can only find local hotels. ContentLoadingFinished fires
 * after a failed load too, so a listener that needs the remote hotels must ask IsContentLoaded.
 */
#include "hotels/map/HotelMapsContentController.h"
#include "content/bundles/BundlesController.h"
#include "engine/Log.h"

namespace velmora {

static constexpr const char* remoteBundleKey = "hotel_maps_common_remote";

Task<> HotelMapsContentController::StubbornLoadContent() {
    try {
        co_await bundles.StubbornLoadBundleAsync(remoteBundleKey);
        remote = DataFile<HotelsMapContentConfig>("HotelMapsRemoteHotelsConfig");
        isContentLoaded = true;
    } catch (const std::exception& error) { Log::Error("HotelMaps. ContentController. {0}", error.what()); }
    ContentLoadingFinished();
}

bool HotelMapsContentController::AreRemoteBundlesDownloaded() const { return bundles.IsBundlesAlreadyDownloaded(remoteBundleKey); }

const HotelsMapHotelContentInfo* HotelMapsContentController::TryGetContentConfig(std::string_view hotel) const {
    // The local catalogue is asked first, so its entry wins when both know a hotel; one that is
    // not loaded is skipped.
    for (const DataFile<HotelsMapContentConfig>* catalogue : {&local, &remote})
        if (*catalogue)
            if (const HotelsMapHotelContentInfo* found = (*catalogue)->infos.Find(hotel)) return found;
    return nullptr;
}

}
