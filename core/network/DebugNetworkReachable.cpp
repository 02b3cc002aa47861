/*
 * Adds a debug page that shows whether the game counts as online and lets a tester override it.
 */
#include "core/debug/DebugPage.h"
#include "core/network/INetworkInfoProvider.h"

namespace velmora {
namespace {

/// As if the network were gone.
class DebugNetworkReachable : public DebugPage {
    void List(DebugRows& rows) override {
        using enum OverrideNetworkReachabilityState;
        // Must keep the order of the enum: the override's number serves as the row's index, and
        // the chosen index is looked up here, so 1 has to be NetworkDisabled both ways.
        static constexpr OverrideNetworkReachabilityState all[] = {Auto, NetworkDisabled, NetworkEnabled};
        rows.Text("Reachable: {0}", network.IsNetworkReachable() ? "Yes" : "No");
        std::vector<std::string> names;
        for (auto state : all) names.emplace_back(ToText(state));
        rows.Choice("Pretend", int(network.GetOverride()), names, [this](int chosen) { network.SetOverride(all[chosen]); });
    }

    INetworkInfoProvider& network = Inject();
};

}

static const DebugPageEntry networkPage("Network", TypeOf<DebugNetworkReachable>());
}
