#pragma once
#include "core/IRemoteSettingsProvider.h"
#include "engine/object/Inject.h"

namespace velmora {

class Assets;
class Container;

/// Settings that came with the game: each file in assets/Configs/RemoteSettings is one, "DailyBonus.json" that of "DailyBonus".
class RemoteSettingsProvider : public Object, public IRemoteSettingsProvider {
public:
    std::string_view SourceName() const override { return "RemoteSettingsProvider"; }
    int SourceBasePriority() const override { return 3; }   // what they name comes before the game's own content
    velmora::InitStatus InitStatus() const override { return velmora::InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override;
    Task<std::string> GetStringAsync(std::string key) override;
    Task<velmora::InitStatus> GetReadyAsync() override;

private:
    Assets& assets = Inject();
};

/// Start-up makes the provider as early as it can, so that the settings are on their way.
class RemoteSettingsResolver {
public:
    static void Resolve(Container& container);
};

}
