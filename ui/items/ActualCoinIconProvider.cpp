#include "ui/items/ActualCoinIconProvider.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "core/network/NetworkController.h"
#include "core/utils/StubbornAsync.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
#include "state/progress/IProgressControllerFacade.h"

namespace velmora {

static const Installer installer("UiInstaller", [](Container& c) { c.Single<ActualCoinIconProvider>(); });

static constexpr int mostAttempts = 3;

std::string ActualCoinIconProvider::GetCoinSprite(CoinSpriteResource type) {
    return GetCoinSprite(type, progress.CurrentProgress().CurrentLevelId().region);
}

std::string ActualCoinIconProvider::GetCoinSprite(CoinSpriteResource type, int region) {
    if (region > 0 && assets.DownloadSize(CoinsResourcesAsset::GetBundleKey(region)) != 0) {
        if (onTheirWay.insert(region).second) DownloadRegionCoins(region);
        region = 0;
    }
    const DataFile<CoinsResourcesAsset> coin(Format("{0}", std::max(0, region)));
    return coin ? coin->GetSprite(type) : "";
}

Task<> ActualCoinIconProvider::DownloadRegionCoins(int region) {
    AtEnd ended([this, region] { onTheirWay.erase(region); });
    StubbornAsync attempts;
    for (int attempt = 0; attempt < mostAttempts && network->IsNetworkReachable(); ++attempt) {
        if (attempt > 0) co_await attempts.Pause();
        if (co_await bundles->DownloadBundlesForKeyAsync(CoinsResourcesAsset::GetBundleKey(region))) co_return OnCoinsLoaded();
    }
    Log::Warning("[ActualCoinIconProvider] The coin of region {0} can't be had", region);
}

}
