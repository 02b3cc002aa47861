#pragma once
#include "engine/asset/Assets.h"
#include <map>

namespace velmora {

/// Loads what a feature will want without waiting for it, and keeps it until the game ends.
class AddressableAssetPreloader : public Object {
public:
    /// Nothing when it can't be had; the next call tries again.
    Task<AssetRef> PreloadAsset(std::string key);
    CallbackList<std::string> OnAssetPreloadEvent;

    bool IsAssetLoaded(const std::string& key) const { return loadedAssets.contains(key); }
    /// Nothing and a line in the log for what was not preloaded.
    AssetRef GetAssetByKey(const std::string& key) const;

private:
    Task<AssetRef> Load(std::string key);

    Assets& assets = Inject();
    std::map<std::string, AssetRef> loadedAssets;
    std::map<std::string, Task<AssetRef>> loads;   // the last of each key
};

}
