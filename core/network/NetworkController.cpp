/*
 * Sends the plain requests of features through one private step, which turns them down while
 * offline and otherwise adds the token and passes them to Http.
 */
#include "core/network/NetworkController.h"
#include "engine/Format.h"

namespace velmora {

Task<> NetworkController::WaitForNetworkReachable() {
    // Both are needed: before the first answer a link alone counts as reachable, and without a
    // link the state is valid but offline.
    co_await Until([this] { return network.IsNetworkReachabilityValid() && network.IsNetworkReachable(); });
}

Task<HttpResponse> NetworkController::GetRequest(std::string address, std::string token, double timeoutSeconds) {
    return Send({.url = std::move(address), .answerTimeout = timeoutSeconds, .wholeTimeout = timeoutSeconds}, std::move(token),
                "GetRequest");
}

Task<HttpResponse> NetworkController::PostRequest(std::string address, std::string json, std::string token) {
    return Send({.url = std::move(address), .body = std::move(json), .wholeTimeout = 100}, std::move(token), "PostRequest");
}

Task<HttpResponse> NetworkController::Send(HttpRequest request, std::string token, std::string kind) {
    if (!IsNetworkReachable()) {
        std::string error = Format("{0} {1} is failed. Network not reachable", kind, request.url);
        // By its status this looks like a server's refusal; NotConnected tells the two apart. The
        // error text names the address but not the token.
        co_return HttpResponse{.status = 400, .failure = HttpFailure::NotConnected, .error = std::move(error)};
    }
    if (!token.empty()) request.headers.emplace_back("token", std::move(token));
    co_return co_await http.Send(std::move(request));
}

}
