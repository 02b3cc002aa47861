#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class INetworkInfoProvider;
class TechAnalyticsSender;
struct GameServerCallFinished;

/// Tells how long each call to the game server took, and how it ended.
class ServerCallsAnalytics : public Object {
public:
    ServerCallsAnalytics();

private:
    void OnGameServerCallFinished(const GameServerCallFinished& call);

    TechAnalyticsSender& analyticsSender = Inject();
    INetworkInfoProvider& networkInfoProvider = Inject();
};

}
