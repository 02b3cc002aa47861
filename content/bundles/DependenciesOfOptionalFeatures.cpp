#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "content/bundles/RequiredBundlesOfOptionalFeaturesLoader.h"
#include "core/IRemoteConfigsPreload.h"
#include "core/events/SettingsEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "state/GameState.h"
#include <algorithm>

namespace velmora {

static constexpr double FirstPause = 60, LongestPause = 300;   // seconds

DependenciesOfOptionalFeatures::DependenciesOfOptionalFeatures() { Listen<&DependenciesOfOptionalFeatures::OnNetwork>(); }

bool DependenciesOfOptionalFeatures::AreReady() const { return areReady && remoteConfigs.IsRemoteBundleConfigLoaded(); }

void DependenciesOfOptionalFeatures::Prepare() {
    if (!areReady && preparation.IsDone()) preparation = KeepTrying();
}

/// What failed for want of a network gets another chance at once.
void DependenciesOfOptionalFeatures::OnNetwork(const Network_ConnectionStatusChanged& event) {
    if (event.NetworkReachable) nextAttempt = 0;
}

Task<> DependenciesOfOptionalFeatures::KeepTrying() {
    Log::Info("OptionalFeatureDependencies. Preparation started. {0}", Clock::RealNow());
    for (double pause = FirstPause; !co_await TryPrepare(); pause = std::min(pause * 3, LongestPause)) {
        nextAttempt = Clock::Now() + pause;
        co_await Until([this] { return Clock::Now() >= nextAttempt; });
    }
    areReady = true;
    Ready();
    Log::Info("OptionalFeatureDependencies. Preparation ready. {0}", Clock::RealNow());
}

Task<bool> DependenciesOfOptionalFeatures::TryPrepare() {
    try {
        if (!co_await bundles.LoadBundles()) co_return false;
        for (IMandatoryDependencyForFeatures& dependency : mandatoryDependencies) {
            if (Contains(prepared, &dependency)) continue;
            if (!co_await dependency.PrepareFeature()) co_return false;
            prepared.push_back(&dependency);
        }
        co_await Until([this] { return gameState->ControllersPostLoaded(); });
        co_return true;
    } catch (const std::exception& error) {
        Log::Error("OptionalFeatureDependencies. {0}", error.what());
        co_return false;
    }
}

}
