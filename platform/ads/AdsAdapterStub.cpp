/*
 * Registers both ad sources and lets a tester setting, off by default, decide in AdsService which
 * of them is handed out as the IAdsAdapter.
 */
#include "platform/ads/AdsAdapterStub.h"
#include "core/Installer.h"
#include "core/debug/TesterSetting.h"
#include "engine/object/Container.h"
#include "platform/ads/LocalAds.h"

namespace velmora {

static const TesterSetting<bool> isStubWanted("AdsAdapterStub", false);   // from the next start on

static IAdsAdapter& AdsService() {
    if (isStubWanted.Get()) {
        // Asked for inside the branch, so this function requests only the chosen source.
        AdsAdapterStub& stub = Inject();
        return stub;
    }
    LocalAds& local = Inject();
    return local;
}

static const Installer mainAdsAdapterInstaller("MainAdsAdapter", [](Container& c) {
    c.Single<AdsAdapterStub>();
    c.Single<LocalAds>();
    c.From<&AdsService>();
});
}
