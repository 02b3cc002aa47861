/*
 * Turns each GameServerCallFinished event into one analytics event that joins the outcome of the
 * call with the state of the network when the call ended.
 */
#include "core/network/ServerCallsAnalytics.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/network/RpcException.h"

namespace velmora {

static constexpr std::size_t longestMessage = 100;

ServerCallsAnalytics::ServerCallsAnalytics() { Listen<&ServerCallsAnalytics::OnGameServerCallFinished>(); }

// A call without a host is told as "local", which is what a ServerRequest gives unless it
// overrides Host(). The message is cut, so one of 150 characters goes out with 100. ServerRequest
// sends a call once, hence the fixed tryNum.
void ServerCallsAnalytics::OnGameServerCallFinished(const GameServerCallFinished& call) {
    analyticsSender.SendEvent({"grpc_wrapper_event", "grpc_request_result", "grpc_wrapper_analytics", false},
                              {{"name", "game_server_request_result"},
                               {"host", call.Host.empty() ? "local" : call.Host},
                               {"method", call.MethodFullName},
                               {"time", call.TimeMs},
                               {"statusCode", call.StatusCode},
                               {"message", AnalyticsUtils::Cut(call.Message, longestMessage)},
                               {"tryNum", 1},
                               {"netReachable", networkInfoProvider.IsNetworkReachable()},
                               {"sinceNetRefreshed", networkInfoProvider.TimeSinceReachabilityUpdated().TotalSeconds()}});
}

}
