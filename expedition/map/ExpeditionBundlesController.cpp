/*
 * Downloads an island's bundles together with the shared group and keeps one progress record per
 * skin. DownloadBundles starts Load, which creates two Fetch tasks, and each of them writes its
 * own half of the record. Readiness is asked of BundlesController, not read from the record.
 */
#include "expedition/map/ExpeditionBundlesController.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer expeditionBundlesInstaller("ExpeditionBundles", [](Container& c) { c.Single<ExpeditionBundlesController>(); });
static constexpr const char* sharedGroup = "ExpeditionGameScene";

bool ExpeditionBundlesController::IsBundlesReady(const std::string& skin) const {
    return bundles.IsBundlesForKeyDownloaded(skin) && bundles.IsBundlesForKeyDownloaded(sharedGroup);
}

bool ExpeditionBundlesController::IsDownloadInProgress(const std::string& skin) const {
    const Download* download = downloads.Find(skin);
    return download && !download->task.IsDone();
}

float ExpeditionBundlesController::GetDownloadProgress(const std::string& skin) const {
    if (IsBundlesReady(skin)) return 1;
    const Download* download = downloads.Find(skin);
    // Own 1 and shared 0.5 give 0.75. With no record yet the answer is 0.
    return download ? (download->own + download->shared) / 2 : 0;
}

Task<bool> ExpeditionBundlesController::DownloadBundles(const std::string& skin) {
    if (!IsDownloadInProgress(skin)) {
        downloads[skin] = {};
        downloads[skin].task = Load(skin);
    }
    return downloads[skin].task;
}

Task<bool> ExpeditionBundlesController::Load(std::string skin) {
    Task<bool> own = Fetch(skin, skin, &Download::own), shared = Fetch(sharedGroup, skin, &Download::shared);
    const bool hasOwn = co_await own;
    // The shared task is awaited before hasOwn is tested, so a failed own fetch does not cut it
    // short.
    co_return co_await shared && hasOwn;
}

Task<bool> ExpeditionBundlesController::Fetch(std::string key, std::string skin, float Download::*progress) {
    const bool isHere = bundles.IsBundlesForKeyDownloaded(key) || co_await bundles.DownloadBundlesForKeyAsync(key, [this, skin, progress](float now) {
        downloads[skin].*progress = now;
    });
    // Success sets this half to 1, failure drops it back to 0.
    downloads[skin].*progress = isHere;
    co_return isHere;
}

}
