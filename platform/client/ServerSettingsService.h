#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

struct BuildConfigsSettings;
class IConnectionTester;
class IRemoteSettingsProvider;

/// Knows where the game's servers are: what the build says, unless the remote setting "ServerSettingRemoteData" names others.
class ServerSettingsService : public Object {
public:
    ServerSettingsService() { initialized = Initialize(); }

    /// The player's own wish goes before all others: "localhost:8080".
    void UseServer(std::string host);
    /// Of the game's server, when it is known. None: the game answers itself.
    Task<std::string> GameServerHost(std::string authType);

private:
    Task<> Initialize();
    void NameServer(const std::string& host);

    std::string chosen;
    Task<> initialized;
    BuildConfigsSettings& build = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    Lazy<IConnectionTester> connection = Inject();
};

/// "https://" and the host; on this machine nobody listens on the way.
std::string AddressOf(const std::string& host);

}
