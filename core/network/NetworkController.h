#pragma once
#include "core/network/INetworkInfoProvider.h"
#include "engine/net/Http.h"
#include "engine/object/Inject.h"

namespace velmora {

/// What features ask before they need the network, and their plain requests.
class NetworkController : public Object {
public:
    bool IsNetworkReachable() const { return network.IsNetworkReachable(); }
    bool IsNetworkPhysicalActive() const { return network.IsNetworkPhysicalActive(); }
    Task<> WaitForNetworkReachable();

    /// The token, when there is one, goes into the header of the same name. Offline, a 400 comes back at once.
    Task<HttpResponse> GetRequest(std::string address, std::string token = "", double timeoutSeconds = 100);
    Task<HttpResponse> PostRequest(std::string address, std::string json, std::string token = "");

private:
    Task<HttpResponse> Send(HttpRequest request, std::string token, std::string kind);

    INetworkInfoProvider& network = Inject();
    Http& http = Inject();
};

}
