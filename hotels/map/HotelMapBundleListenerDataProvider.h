#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include <map>

namespace velmora {

/// The downloads of the hotels on the map. They go on while nobody looks.
class HotelMapBundleListenerDataProvider {
public:
    DownloadBundlesListenerRef GetBundleListener(const std::string& hotel, int region, int location);

private:
    std::map<std::string, DownloadBundlesListenerRef> bundlesListeners;
    BundlesController& bundles = Inject();
};

}
