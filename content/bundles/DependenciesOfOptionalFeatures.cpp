/*
 * Prepares in the background what optional features rely on, and raises Ready when it is done.
 * Prepare starts KeepTrying, which repeats TryPrepare with growing pauses until the bundles, the
 * mandatory dependencies and the game state are in place. AreReady also asks for the remote
 * configuration, so it can still be false when Ready is raised. A debug page shows these
 * conditions and which features run.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "content/bundles/RequiredBundlesOfOptionalFeaturesLoader.h"
#include "core/ILiveFeature.h"
#include "core/IRemoteConfigsPreload.h"
#include "core/debug/DebugPage.h"
#include "core/debug/TesterSetting.h"
#include "core/events/SettingsEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/GameState.h"
#include <algorithm>

namespace velmora {

static constexpr double FirstPause = 60, LongestPause = 300;   // seconds
static const TesterSetting<int> debugReadinessDelay("DependenciesOfOptionalFeaturesDebugger_DebugReadinessDelay", 0);

DependenciesOfOptionalFeatures::DependenciesOfOptionalFeatures() { Listen<&DependenciesOfOptionalFeatures::OnNetwork>(); }

bool DependenciesOfOptionalFeatures::AreReady() const { return areReady && remoteConfigs.IsRemoteBundleConfigLoaded(); }

double DependenciesOfOptionalFeatures::RemainingDelay() const { return std::max(readyAt - Clock::Now(), 0.0); }

void DependenciesOfOptionalFeatures::Prepare() {
    // While KeepTrying runs, the task is not done, so further calls start no second loop.
    if (!areReady && preparation.IsDone()) preparation = KeepTrying();
}

/// What failed for want of a network gets another chance at once.
void DependenciesOfOptionalFeatures::OnNetwork(const Network_ConnectionStatusChanged& event) {
    // Ends a pause that KeepTrying is sitting out, since the clock is already past 0.
    if (event.NetworkReachable) nextAttempt = 0;
}

Task<> DependenciesOfOptionalFeatures::KeepTrying() {
    Log::Info("OptionalFeatureDependencies. Preparation started. {0}", Clock::RealNow());
    // The tester's delay runs alongside the attempts: with 30 seconds set and 20 spent on
    // preparing, 10 are left to wait at the end.
    readyAt = Clock::Now() + debugReadinessDelay.Get();
    // The pauses after failed attempts are 60, 180, 300 and then 300 seconds again, as 180 times 3
    // is cut to the longest.
    for (double pause = FirstPause; !co_await TryPrepare(); pause = std::min(pause * 3, LongestPause)) {
        nextAttempt = Clock::Now() + pause;
        co_await Until([this] { return Clock::Now() >= nextAttempt; });
    }
    co_await Until([this] { return Clock::Now() >= readyAt; });
    // Set before Ready is raised, so that handlers which ask AreReady see this part fulfilled.
    areReady = true;
    Ready();
    Log::Info("OptionalFeatureDependencies. Preparation ready. {0}", Clock::RealNow());
}

Task<bool> DependenciesOfOptionalFeatures::TryPrepare() {
    // An exception counts as a failed attempt; if it left this method, it would end the loop in
    // KeepTrying.
    try {
        if (!co_await bundles.LoadBundles()) co_return false;
        for (IMandatoryDependencyForFeatures& dependency : mandatoryDependencies) {
            // What succeeded is not asked again. If the second of three dependencies fails, the
            // next attempt checks the bundles again and then goes on with the second.
            if (Contains(prepared, &dependency)) continue;
            if (!co_await dependency.PrepareFeature()) co_return false;
            prepared.push_back(&dependency);
        }
        // Waits without a limit, because a game state that is still loading is no failure.
        co_await Until([this] { return gameState->ControllersPostLoaded(); });
        co_return true;
    } catch (const std::exception& error) {
        Log::Error("OptionalFeatureDependencies. {0}", error.what());
        co_return false;
    }
}

namespace {

/// Why events and offers do not show yet.
class OptionalFeaturesDebugInfo : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Dependencies ready: {0}", dependencies.AreReady());
        rows.Text("Newest configuration here: {0}", remoteConfigs.IsRemoteBundleConfigLoaded());
        rows.Text("Held back for {0} more seconds", int(dependencies.RemainingDelay()));
        for (ILiveFeature& feature : features) rows.Text("{0}: {1}", feature.FeatureName(), feature.IsFeatureActive() ? "runs" : "rests");
    }
    DependenciesOfOptionalFeatures& dependencies = Inject();
    IRemoteConfigsPreload& remoteConfigs = Inject();
    All<ILiveFeature> features = Inject();
};

}

static const DebugPageEntry optionalFeaturesPage("Optional features", TypeOf<OptionalFeaturesDebugInfo>());
}
