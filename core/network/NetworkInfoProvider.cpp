/*
 * Keeps the answer to whether the game is online, and renews it while the game is in front.
 * KeepChecking runs a probe, picks the pause by its outcome and waits. A forced update joins a
 * probe that is already running. Probe passes its finding to SetNetworkReachability, which
 * announces changes only. Leaving the front stops the loop and marks a running probe as lost.
 */
#include "core/network/NetworkInfoProvider.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/network/ConnectionTester.h"
#include "core/utils/TaskExceptionHelper.h"
#include "engine/Log.h"

namespace velmora {

// In seconds.
static constexpr double notReachableUpdateInterval = 1;
static constexpr double acceleratedReachableUpdateInterval = 10;   // for a while after the network came back
// Counted from the change to online, not from the latest good test.
static constexpr double acceleratedPeriod = 100;
static constexpr double reachableUpdateInterval = 60;
static constexpr double minCheckNetworkTimeInterval = 5;

NetworkInfoProvider::NetworkInfoProvider() {
    Listen<&NetworkInfoProvider::OnFocus>();
    Listen<&NetworkInfoProvider::OnPause>();
    checking = KeepChecking();
}

void NetworkInfoProvider::OnFocus(const State_AppFocus& event) {
    checking.Stop();
    // The probe outlives the stopped loop, hence the mark. It is or-ed, so that coming back does
    // not clear it; the next test does.
    isProbeLost |= !event.Focus && !probe.IsDone();
    if (event.Focus) checking = KeepChecking();
}
void NetworkInfoProvider::OnPause(const State_AppPause& event) { OnFocus({!event.Pause}); }

Task<bool> NetworkInfoProvider::ForceUpdateNetworkReachability() {
    if (TimeSinceReachabilityUpdated().TotalSeconds() >= minCheckNetworkTimeInterval) co_await UpdateNetworkReachability();
    co_return IsNetworkReachable();
}

void NetworkInfoProvider::SetOverride(OverrideNetworkReachabilityState state) {
    overrideState = state;
    // A forced state needs no waiting, so it already counts when this returns.
    Probe();
}

Task<> NetworkInfoProvider::KeepChecking() {
    for (;;) {
        co_await UpdateNetworkReachability();
        double interval = GetUpdateInterval();
        // The time is read anew at each look, so a forced test meanwhile puts off the next one.
        co_await Until([this, interval] { return Clock::RealNow() - lastRefreshTime >= interval; });
    }
}

double NetworkInfoProvider::GetUpdateInterval() {
    if (!isNetworkReachable) return notReachableUpdateInterval;
    // Back online at second 200, it tests every 10 seconds until 300 and then every 60. Only a
    // change from online to offline sets the flag, so the first connection of a run brings no
    // quick tests.
    if (needsAcceleratedCheck && Clock::RealNow() - lastSuccessTime < acceleratedPeriod) return acceleratedReachableUpdateInterval;
    needsAcceleratedCheck = false;
    return reachableUpdateInterval;
}

/// One test at a time; who asks meanwhile waits for its outcome.
Task<> NetworkInfoProvider::UpdateNetworkReachability() {
    // A lost probe is waited out first, because its outcome will not count.
    if (isProbeLost) co_await probe;
    if (probe.IsDone()) probe = Probe();
    co_await probe;
}

Task<> NetworkInfoProvider::Probe() {
    using enum OverrideNetworkReachabilityState;
    bool hasLink = overrideState == Auto ? connectionTester.HasLink() : overrideState == NetworkEnabled;
    // Set before SetNetworkReachability, whose listeners read it through IsNetworkReachable.
    connectionType = hasLink ? NetworkReachability::ReachableViaLocalAreaNetwork : NetworkReachability::NotReachable;
    if (!hasLink || overrideState == NetworkEnabled) {
        SetNetworkReachability(hasLink);
        co_return;
    }
    isProbeLost = false;
    bool isReachable = co_await TaskExceptionHelper::RethrowException(connectionTester.TestConnectionAsync());
    if (isProbeLost || overrideState != Auto) co_return;
    successWasReceived |= isReachable;
    if (successWasReceived) SetNetworkReachability(isReachable);
    // Also after a failure that was not taken as an answer; otherwise the loop would test again
    // without a pause.
    lastRefreshTime = Clock::RealNow();
}

void NetworkInfoProvider::SetNetworkReachability(bool isReachable) {
    lastRefreshTime = Clock::RealNow();
    if (!std::exchange(hasAnswer, true)) OnFirstValidationCompleted();
    if (std::exchange(isNetworkReachable, isReachable) == isReachable) return;

    if (isReachable) lastSuccessTime = lastRefreshTime;
    else needsAcceleratedCheck = true;
    Log::Info("[NetworkInfoProvider] IsNetworkReachable: {0}", IsNetworkReachable());
    OnReachabilityChanged(IsNetworkReachable());
    EventManager::Fire(Network_ConnectionStatusChanged{isNetworkReachable, connectionType});
}

}
