/*
 * Shares one load per key among its callers and keeps the assets that arrived.
 */
#include "content/assets/AddressableAssetPreloader.h"
#include "engine/Log.h"

namespace velmora {

Task<AssetRef> AddressableAssetPreloader::PreloadAsset(std::string key) {
    Task<AssetRef>& load = loads[key];
    // A running load is handed on; a finished one without an asset failed or never began, so it is
    // started anew.
    if (load.IsDone() && !IsAssetLoaded(key)) load = Load(key);
    return load;
}

Task<AssetRef> AddressableAssetPreloader::Load(std::string key) {
    AssetRef asset = co_await assets.Load(key);
    if (!asset) co_return asset;
    // Stored before the event, so a listener can already get it.
    loadedAssets[key] = asset;
    OnAssetPreloadEvent(key);
    co_return asset;
}

AssetRef AddressableAssetPreloader::GetAssetByKey(const std::string& key) const {
    auto found = loadedAssets.find(key);
    if (found != loadedAssets.end()) return found->second;
    Log::Error("Get asset by key {0} failed.", key);
    return nullptr;
}

}
