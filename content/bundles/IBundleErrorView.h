#pragma once
#include "content/bundles/DownloadBundlesListener.h"

namespace velmora {

/// Tells the player which content did not come.
class IBundleErrorView {
public:
    virtual ~IBundleErrorView() = default;
    /// After each download that is not silent, well or not.
    virtual void OnEndLoadingBundle(DownloadBundlesListenerRef listener) = 0;
};

}
