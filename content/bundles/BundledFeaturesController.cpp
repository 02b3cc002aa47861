/*
 * Keeps each initialized feature model in step with its content group: started when the group is
 * here, paused when it is missing, with a download begun for what is missing. Model events,
 * arriving bundles and a returning network lead to the same pass over the models, which may run at
 * any time because startedWith keeps Start and Pause from repeating.
 */
#include "content/bundles/BundledFeaturesController.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/IBundledFeatureModel.h"
#include "core/events/SettingsEvents.h"

namespace velmora {

BundledFeaturesController::BundledFeaturesController() {
    for (IBundledFeatureModel& model : models) {
        Listen<&BundledFeaturesController::UpdateModels>(model.OnInitialized);
        Listen<&BundledFeaturesController::UpdateModels>(model.OnBundleGroupChanged);
    }
    Listen<&BundledFeaturesController::UpdateModels>(bundles.OnBundleDownloadEvent);
    Listen<&BundledFeaturesController::OnNetwork>();
    UpdateModels();
}

/// What failed for want of a network gets another chance.
void BundledFeaturesController::OnNetwork(const Network_ConnectionStatusChanged& event) {
    if (!event.NetworkReachable) return;
    std::erase_if(downloads, [](const auto& each) { return each.second.IsDone(); });
    UpdateModels();
}

void BundledFeaturesController::UpdateModels() {
    for (IBundledFeatureModel& model : models)
        if (model.IsInitialized()) UpdateModel(model);
}

void BundledFeaturesController::UpdateModel(IBundledFeatureModel& model) {
    std::string group = model.RequiredBundleGroupKey();
    bool isReady = group.empty() || bundles.IsBundlesForKeyDownloaded(group);
    auto known = startedWith.find(&model);
    bool isNew = known == startedWith.end();
    // A paused model holds no group, which differs even from an empty string, so it starts as soon
    // as its content is here.
    if (isReady && (isNew || known->second != group)) {
        startedWith[&model] = group;
        model.Start();
    } else if (!isReady && (isNew || known->second)) {
        startedWith[&model] = std::nullopt;
        model.Pause();
    }
    // A finished task stays in the map, so a failed group is not asked for again on each pass,
    // only after OnNetwork has cleared it.
    if (!isReady && !downloads.contains(group)) downloads[group] = bundles.DownloadBundlesForKeyAsync(group);
}

}
