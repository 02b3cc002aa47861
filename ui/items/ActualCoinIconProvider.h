#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "ui/items/CoinsResourcesAsset.h"
#include <set>

namespace velmora {

class Assets;
class BundlesController;
class IProgressControllerFacade;
class NetworkController;

/// Each region of the map has a coin of its own. One that is not on this device yet is fetched; until then, and when it can't be
/// had, the first region's stands for it.
class ActualCoinIconProvider : public Object {
public:
    /// As it looks where the player is.
    std::string GetCoinSprite(CoinSpriteResource type);
    std::string GetCoinSprite(CoinSpriteResource type, int region);
    /// A region's coin has arrived: ask again.
    CallbackList<> OnCoinsLoaded;

private:
    Task<> DownloadRegionCoins(int region);

    std::set<int> onTheirWay;
    Assets& assets = Inject();
    Lazy<BundlesController> bundles = Inject();
    Lazy<NetworkController> network = Inject();
    IProgressControllerFacade& progress = Inject();
};

}
