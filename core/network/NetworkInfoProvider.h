#pragma once
#include "core/network/INetworkInfoProvider.h"
#include "engine/object/Inject.h"

namespace velmora {

class IConnectionTester;
struct State_AppFocus;
struct State_AppPause;

/// Tests the connection again and again while the game is in front: each second while offline, then less and less often.
class NetworkInfoProvider : public Object, public INetworkInfoProvider {
public:
    NetworkInfoProvider();

    NetworkReachability ConnectionType() const override { return connectionType; }
    bool IsNetworkReachable() const override { return IsNetworkPhysicalActive() && (isNetworkReachable || !hasAnswer); }
    bool IsNetworkPhysicalActive() const override { return connectionType != NetworkReachability::NotReachable; }
    bool IsNetworkReachabilityValid() const override { return hasAnswer || !IsNetworkPhysicalActive(); }
    Task<bool> ForceUpdateNetworkReachability() override;
    TimeSpan TimeSinceReachabilityUpdated() const override { return TimeSpan::FromSeconds(Clock::RealNow() - lastRefreshTime); }

    OverrideNetworkReachabilityState GetOverride() const override { return overrideState; }
    void SetOverride(OverrideNetworkReachabilityState state) override;

private:
    void OnFocus(const State_AppFocus& event);
    void OnPause(const State_AppPause& event);
    Task<> KeepChecking();
    Task<> UpdateNetworkReachability();
    Task<> Probe();
    void SetNetworkReachability(bool isReachable);
    double GetUpdateInterval();

    IConnectionTester& connectionTester = Inject();
    AnyTask checking;   // goes on for ever
    Task<> probe;
    OverrideNetworkReachabilityState overrideState{};
    NetworkReachability connectionType{};
    bool hasAnswer = false, isNetworkReachable = false;
    bool successWasReceived = false;   // until then, failed tests may be the tests' fault
    bool isProbeLost = false;          // the game left the front meanwhile: how a test then ends says nothing
    bool needsAcceleratedCheck = false;
    double lastRefreshTime = -1e9, lastSuccessTime = 0;   // in real seconds
};

}
