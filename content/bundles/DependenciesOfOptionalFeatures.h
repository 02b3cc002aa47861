#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <vector>

namespace velmora {

class GameState;
class IRemoteConfigsPreload;
class RequiredBundlesOfOptionalFeaturesLoader;
struct Network_ConnectionStatusChanged;

/// Something without which no optional feature may show. It is asked until it says that it is there.
class IMandatoryDependencyForFeatures {
public:
    virtual ~IMandatoryDependencyForFeatures() = default;
    virtual Task<bool> PrepareFeature() = 0;
};

/// Events, offers and the like wait until what all of them rely on is here: content, languages, the player's state.
class DependenciesOfOptionalFeatures : public Object {
public:
    DependenciesOfOptionalFeatures();

    /// Begins, and goes on until all is here.
    void Prepare();
    bool AreReady() const;   // and the newest configuration came with this start
    CallbackList<> Ready;    // once
    /// Seconds for which a tester holds them back.
    double RemainingDelay() const;

private:
    Task<> KeepTrying();
    Task<bool> TryPrepare();
    void OnNetwork(const Network_ConnectionStatusChanged& event);

    All<IMandatoryDependencyForFeatures> mandatoryDependencies = Inject();
    RequiredBundlesOfOptionalFeaturesLoader& bundles = Inject();
    IRemoteConfigsPreload& remoteConfigs = Inject();
    Lazy<GameState> gameState = Inject();
    std::vector<IMandatoryDependencyForFeatures*> prepared;
    Task<> preparation;
    double nextAttempt = 0, readyAt = 0;
    bool areReady = false;
};

}
