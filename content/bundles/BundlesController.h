#pragma once
#include "content/bundles/DownloadBundlesListener.h"
#include "engine/task/Semaphore.h"
#include <functional>
#include <set>
#include <vector>

namespace velmora {

class Assets;
class IBundleErrorView;
class NetworkController;
struct DownloadResult;

/// Brings the content that a feature needs to this device. A key is whatever Assets knows: mostly a group, such as "hotel_maps".
/// Failures are logged, unless the player is offline.
class BundlesController : public Object {
public:
    BundlesController();

    /// As far as it was found out in this run.
    bool IsBundlesAlreadyDownloaded(const std::string& key) const { return downloadedBundles.contains(key); }
    bool IsBundlesAlreadyDownloaded(const std::vector<std::string>& keys) const;
    /// Raised with each key that is found to be here or arrives.
    CallbackList<std::string> OnBundleDownloadEvent;

    /// Looks for it, without a download.
    bool IsBundlesForKeyDownloaded(const std::string& key);
    /// In bytes, what is missing; -1 for a key that nobody knows.
    std::int64_t GetDownloadSize(const std::string& key) const;

    /// Two run at once, others wait for their turn.
    Task<bool> DownloadBundlesForKeyAsync(std::string key, std::function<void(float)> onProgress = {});
    /// One after the other, until one fails. There must be at least one.
    Task<bool> DownloadBundlesForKeysAsync(std::vector<std::string> keys);
    /// Waits for the network first.
    Task<bool> TryDownloadBundleAsync(std::string key);
    /// The download goes on after the time is over.
    Task<bool> DownloadBundleForKeyWithTimeLimitAsync(std::string key, double realSeconds, std::function<void(float)> onProgress = {});
    /// Tries until it succeeds.
    Task<> StubbornLoadBundleAsync(std::string key);

    /// For screens that show the download and its errors. A silent one opens no error window.
    DownloadBundlesListenerRef CreateBundlesListener(std::string key, BundleAnalyticsData data = {}, bool silent = false);

private:
    friend class DownloadBundlesListener;
    Task<> Run(DownloadBundlesListenerRef listener);
    Task<DownloadResult> Download(std::string key, std::function<void(float)> onProgress);
    void MarkDownloaded(const std::string& key);
    void Forget() { downloadedBundles.clear(); }

    Assets& assets = Inject();
    NetworkController& network = Inject();
    Lazy<IBundleErrorView> errors = Inject();
    std::set<std::string> downloadedBundles;
    Semaphore bundleDownloads{2};
};

}
