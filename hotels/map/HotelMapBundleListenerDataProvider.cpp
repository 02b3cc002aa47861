/*
 * Hands out one download listener per hotel, so that callers asking during a download share it.
 */
#include "hotels/map/HotelMapBundleListenerDataProvider.h"
#include "content/bundles/BundlesController.h"

namespace velmora {

DownloadBundlesListenerRef HotelMapBundleListenerDataProvider::GetBundleListener(const std::string& hotel, int region, int location) {
    DownloadBundlesListenerRef& known = bundlesListeners[hotel];
    const bool isRunning = known && known->IsDownloadStarted() && !known->IsDownloadCompleted();
    // A missing, unstarted or completed listener is replaced; region and location matter only
    // then.
    if (!isRunning) known = bundles.CreateBundlesListener(hotel, {BundleAnalyticsType::Any, region, location});
    return known;
}

}
