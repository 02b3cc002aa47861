#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class INetworkInfoProvider;
class TechAnalyticsSender;

/// Tells how long it took until the game was online for the first time.
class NetworkInfoProviderAnalytics : public Object {
public:
    NetworkInfoProviderAnalytics();

private:
    void Tell();

    INetworkInfoProvider& network = Inject();
    TechAnalyticsSender& sender = Inject();
    bool isTold = false;
};

}
