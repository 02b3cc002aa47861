#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <map>
#include <optional>
#include <string>

namespace velmora {

class BundlesController;
class IBundledFeatureModel;
struct Network_ConnectionStatusChanged;

/// Fetches the content of features in the background, and lets each one run as soon as its own is here.
class BundledFeaturesController : public Object {
public:
    BundledFeaturesController();

private:
    void OnNetwork(const Network_ConnectionStatusChanged& event);
    void UpdateModels();
    void UpdateModel(IBundledFeatureModel& model);

    All<IBundledFeatureModel> models = Inject();
    BundlesController& bundles = Inject();
    std::map<IBundledFeatureModel*, std::optional<std::string>> startedWith;   // which group; none: paused
    std::map<std::string, Task<bool>> downloads;                               // by group
};

}
