/*
 * Sends a single event with the clock's reading once the provider reports the game online on the
 * strength of an answer.
 */
#include "core/network/NetworkInfoProviderAnalytics.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/network/INetworkInfoProvider.h"

namespace velmora {

NetworkInfoProviderAnalytics::NetworkInfoProviderAnalytics() {
    Listen<&NetworkInfoProviderAnalytics::Tell>(network.OnReachabilityChanged);
    Listen<&NetworkInfoProviderAnalytics::Tell>(network.OnFirstValidationCompleted);
    // The provider may have its answer already, and then the callbacks would not repeat it.
    if (network.IsNetworkReachabilityValid()) Tell();
}

void NetworkInfoProviderAnalytics::Tell() {
    // The flag is set only when online, so a call while offline does not use up the one event.
    if (!network.IsNetworkReachable() || std::exchange(isTold, true)) return;
    sender.SendEvent({"first_network_connect", "network_info_proxy", "network_info_provider"},
                     {{"realtime_since_startup", int(Clock::RealNow())}, {"provider_name", "NetworkInfoProvider"}});
}

}
