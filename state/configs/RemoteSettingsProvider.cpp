#include "state/configs/RemoteSettingsProvider.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"
#include <algorithm>

namespace velmora {

static constexpr std::string_view Folder = "Configs/RemoteSettings/";

RemoteSettingsProvider::RemoteSettingsProvider() {
    for (const std::string& address : assets.Find(std::string(Folder))) {
        AssetRef asset = assets.LoadNow(address);
        if (!asset) continue;
        std::string key = address.substr(Folder.size(), address.rfind('.') - Folder.size()), value = asset->bytes;
        std::erase(value, '\n');
        values[key] = value;
    }
}

Task<std::vector<std::string>> RemoteSettingsProvider::GetKeysAsync() {
    std::vector<std::string> keys;
    for (const auto& [key, value] : values) keys.push_back(key);
    co_return keys;
}

Task<std::string> RemoteSettingsProvider::GetStringAsync(std::string key) { co_return values.Get(key); }
Task<velmora::InitStatus> RemoteSettingsProvider::GetReadyAsync() { co_return InitStatus(); }

void RemoteSettingsResolver::Resolve(Container& container) { container.Get<IRemoteSettingsProvider>(); }

}
