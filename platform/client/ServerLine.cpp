/*
 * Carries calls to the game's server, either over HTTP to a named host or to a GameServer inside
 * the game. Send chooses between the two, and SendTo handles the repeats and lets Read turn the
 * response into a reply. Work on the inner server runs in the background, where each job holds a
 * share of it, so the server outlives this object if a job is still running.
 */
#include "platform/client/ServerLine.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/file/Folders.h"
#include "engine/net/Http.h"
#include "engine/task/Background.h"
#include "platform/client/NewsLine.h"
#include "platform/client/ServerSettingsService.h"

namespace velmora {

static constexpr double answerTimeout = 20;            // seconds
// Makes four tries at most, with 6 seconds of pauses in all. The 0 has to stay at the end, as it
// marks the last try, whose result is returned whatever it is.
static constexpr double pauses[] = {0.5, 1.5, 4, 0};   // before it is tried again; after the last one it is given up

ServerLine::ServerLine() : own(std::make_shared<GameServer>(GameServer::FileIn(Folders::Persistent()))) {}

Task<ServerReply> ServerLine::Send(std::string host, ServerCall call) {
    // Comes before the choice of host, so the server inside the game does not answer offline
    // either.
    if (!network.IsNetworkReachable()) co_return ServerReply{RpcStatus::Unavailable, "the game is offline"};
    if (!host.empty()) co_return co_await SendTo(std::move(host), std::move(call));
    // The inner server gets the game's time with the call; a call to a named host leaves without
    // it.
    call.now = time.UnixTimeNowSeconds();
    co_return co_await InBackground([server = own, call = std::move(call)] { return server->Answer(call); });
}

Task<std::optional<std::string>> ServerLine::CopyWorld() {
    return InBackground([server = own] { return server->Copy(); });
}

Task<bool> ServerLine::TakeWorld(std::string copy) {
    return InBackground([server = own, copy = std::move(copy)] { return server->TakeOver(copy); });
}

static ServerReply Read(HttpResponse& response) {
    const bool isAnswer = response.body.empty() || response.body.starts_with('{');   // else a page of somebody on the way
    // A web page sent with status 200 fails here, as it does not start with a brace. It ends below
    // as Unavailable, "the server answers with 200", because it does not parse as a refusal.
    if (response.IsSuccess() && isAnswer) return {RpcStatus::OK, std::move(response.body)};
    if (response.failure != HttpFailure::None) return {RpcStatus::Unavailable, response.error};
    // Filled in beforehand, so that a body which cannot be read still leaves a code and a message.
    ServerRefusal refusal{RpcStatus::Unavailable, Format("the server answers with {0}", response.status)};
    try {
        FromJson(response.body, refusal);
    } catch (const std::exception&) {}   // from somebody on the way
    return {refusal.code, refusal.message};
}

Task<ServerReply> ServerLine::SendTo(std::string host, ServerCall call) {
    // The request is built once and used for every try. The limit of 1 << 22 is 4194304 bytes, or
    // 4 MiB.
    HttpRequest request{.url = AddressOf(host) + "/" + call.name,
                        .body = std::move(call.body),
                        .answerTimeout = answerTimeout,
                        .wholeTimeout = answerTimeout,
                        .mostBytes = 1 << 22};
    if (!call.token.empty()) request.headers.emplace_back("Authorization", "Bearer " + call.token);
    for (const double pause : pauses) {
        HttpResponse response = co_await http.Send(request);
        // Other failures, such as a timeout, may come after the server has acted on the call, and
        // repeating it could do the same thing twice.
        if (response.failure != HttpFailure::NotConnected || pause == 0) co_return Read(response);
        co_await RealSeconds(pause);
    }
    co_return ServerReply{RpcStatus::Unavailable};
}

Task<std::shared_ptr<NewsLine>> ServerLine::OpenNewsLine(std::string host, std::string token) {
    if (!host.empty()) co_return std::make_shared<NewsLine>(AddressOf(host), token);
    // The time is read while the job is put together, before it goes to the background.
    co_return co_await InBackground(
        [server = own, token, now = time.UnixTimeNowSeconds()] { return std::make_shared<NewsLine>(*server, token, now); });
}

}
