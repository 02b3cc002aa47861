#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"

namespace velmora {

class BundlesController;
class NetworkController;
struct Network_ConnectionStatusChanged;

/// Keeps the bank's content on this device: fetches it early, and again when the network is back.
class ShopController : public StateControllerBase {
public:
    bool IsContentReady() const { return isContentReady; }
    /// False: this time it could not be had. All who ask meanwhile wait for the same answer.
    Task<bool> EnsureContentLoadedAsync();
    void Init() override;

private:
    Task<bool> LoadContentAsync();
    void OnConnectionChanged(const Network_ConnectionStatusChanged& event);

    BundlesController& bundles = Inject();
    NetworkController& network = Inject();
    Task<bool> loading;
    bool isContentReady = false;
};

}
