#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "ui/items/CoinsResourcesAsset.h"
#include <set>

namespace velmora {

class Assets;
class BundlesController;
class HotelActualCoinProvider;
class NetworkController;
class ProgressControllerFacade;
struct HotelCoin;

/// Each region of the map has a coin of its own, and so has a hotel that keeps its coins for itself. One that is not on this device
/// yet is fetched; until then, and when it can't be had, the first region's stands for it.
class ActualCoinIconProvider : public Object {
public:
    /// As it looks where the player is.
    std::string GetCoinSprite(CoinSpriteResource type);
    std::string GetCoinSprite(CoinSpriteResource type, const HotelCoin& coin);
    std::string GetCoinSprite(CoinSpriteResource type, int region);
    /// A region's coin has arrived: ask again.
    CallbackList<> OnCoinsLoaded;

private:
    /// Empty: that hotel has none.
    std::string GetHotelCoinSprite(CoinSpriteResource type, const std::string& hotel);
    bool IsHere(const std::string& group);
    Task<> Download(std::string group);

    std::set<std::string> onTheirWay;   // groups
    Assets& assets = Inject();
    Lazy<BundlesController> bundles = Inject();
    Lazy<NetworkController> network = Inject();
    Lazy<HotelActualCoinProvider> purses = Inject();
    ProgressControllerFacade& progress = Inject();
};

}
