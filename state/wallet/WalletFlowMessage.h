#pragma once
#include "core/analytics/EventParameters.h"

namespace velmora {

/// Where a change of the wallet comes from: `WalletFlowMessage{.source = "lives", .subSource = "window"}`.
struct WalletFlowMessage {
    std::string source;
    std::string subSource;
    EventParameters parameters{};   // more to tell about this change

    /// What is there already is replaced.
    void AppendParametersTo(EventParameters& eventParameters) const {
        for (const auto& [name, value] : parameters) eventParameters[name] = value;
    }
};

struct ItemCountDiff {
    std::string itemName;
    int newCount = 0;
    int diff = 0;
    WalletFlowMessage flowMessage;
};

}
