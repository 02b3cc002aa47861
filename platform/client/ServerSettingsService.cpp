/*
 * Lets the server's own settings replace what the build says about where the servers are. The
 * constructor starts Initialize(), which writes the remote values into the shared
 * BuildConfigsSettings; GameServerHost() waits for it before it reads a host. A host named through
 * UseServer() goes before both, and whichever host is settled on is handed to the connection
 * tester.
 */
#include "platform/client/ServerSettingsService.h"
#include "core/BuildConfigsSettings.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/network/ConnectionTester.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer serverSettingsServiceInstaller("ServerSettingsService", [](Container& c) { c.Single<ServerSettingsService>(); });

namespace {

struct ServerSettingsRemoteData {
    std::string TestServerHost, ProdServerHost, ServerURL, SaveURL;
    void Describe(Fields& f) { f(FIELDS(TestServerHost, ProdServerHost, ServerURL, SaveURL)); }
};

}

static bool IsOnThisMachine(std::string_view host) {
    // "localhost:8080/save" loses its path here and its port on the next line, which leaves
    // "localhost" to compare.
    host = host.substr(0, host.find('/'));
    const std::string_view name = host.substr(0, host.rfind(':'));
    return name == "localhost" || name == "127.0.0.1" || name == "[::1]";
}

std::string AddressOf(const std::string& host) { return (IsOnThisMachine(host) ? "http://" : "https://") + host; }

/// Saves and logins go there: never in the clear over the network.
static void Replace(std::string& address, const std::string& remote) {
    if (remote.empty()) return;
    const bool isSafe = remote.starts_with("https://") || (remote.starts_with("http://") && IsOnThisMachine(remote.substr(7)));
    if (isSafe) address = remote;
    else Log::Error("{0} is no safe address for a server", remote);
}

Task<> ServerSettingsService::Initialize() {
    ServerSettingsRemoteData remote;
    // When the fetch throws, the fields stay empty, the build's values remain and whoever waits
    // for the end of Initialize() can still go on.
    try {
        TryParse(co_await remoteSettings.GetStringAsync("ServerSettingRemoteData"), remote);
    } catch (const std::exception&) { Log::Exception(); }
    if (!remote.TestServerHost.empty()) build.TestServerHost = remote.TestServerHost;
    if (!remote.ProdServerHost.empty()) build.ProdServerHost = remote.ProdServerHost;
    Replace(build.PolicyServerAddress, remote.ServerURL);
    Replace(build.SaveURL, remote.SaveURL);
}

Task<std::string> ServerSettingsService::GameServerHost(std::string authType) {
    co_await initialized;
    // Read after the wait, so a host chosen while the settings were loading still counts.
    const std::string host = !chosen.empty() ? chosen : authType == "Test" ? build.TestServerHost : build.ProdServerHost;
    NameServer(host);
    co_return host;
}

void ServerSettingsService::UseServer(std::string host) {
    chosen = std::move(host);
    NameServer(chosen);
}

/// Without its server the game is as good as offline.
void ServerSettingsService::NameServer(const std::string& host) { connection->AskServer(host.empty() ? "" : AddressOf(host)); }

}
