/*
 * Answers requests for remote settings from the game's own assets, without waiting for anything.
 */
#include "state/configs/RemoteSettingsProvider.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"

namespace velmora {

static constexpr std::string_view Folder = "Configs/RemoteSettings/";

Task<std::vector<std::string>> RemoteSettingsProvider::GetKeysAsync() {
    // The folder takes 23 characters and the last dot of "Configs/RemoteSettings/DailyBonus.json"
    // is at 33, which leaves the 10 of "DailyBonus".
    std::vector<std::string> keys;
    for (const std::string& address : assets.Find(std::string(Folder)))
        keys.push_back(address.substr(Folder.size(), address.rfind('.') - Folder.size()));
    co_return keys;
}

/// Read anew each time: a newer one may have been published.
Task<std::string> RemoteSettingsProvider::GetStringAsync(std::string key) {
    const std::string address = std::string(Folder) + key;
    // An unknown key gives an empty string and no load is tried.
    if (assets.Find(address, true).empty()) co_return "";
    AssetRef asset = assets.LoadNow(address);
    std::string value = asset ? asset->bytes : "";
    // Only line feeds go; carriage returns stay.
    std::erase(value, '\n');
    co_return value;
}

Task<velmora::InitStatus> RemoteSettingsProvider::GetReadyAsync() { co_return InitStatus(); }

void RemoteSettingsResolver::Resolve(Container& container) { container.Get<IRemoteSettingsProvider>(); }

}
