#pragma once
#include "content/bundles/BundleErrorInfo.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <memory>

namespace velmora {

class BundlesController;

/// One download that a screen watches, and may start again after it failed. Those who hold it share it.
///
///     listener = bundles.CreateBundlesListener("hotel_maps");
///     Listen<&Screen::OnComplete>(listener->CompleteEvent);
///     listener->StartLoadBundle();
class DownloadBundlesListener : public Object, public std::enable_shared_from_this<DownloadBundlesListener> {
public:
    DownloadBundlesListener(std::string key, std::int64_t size, BundleAnalyticsData data, bool silent);

    const std::string Key;
    const std::int64_t DownloadSize;   // in bytes; -1: unknown
    const BundleAnalyticsData AnalyticsData;
    const bool IsSilent;   // opens no error window

    CallbackList<> StartEvent;
    CallbackList<float> ProgressEvent;             // from 0 to 1
    CallbackList<BundleErrorInfo> CompleteEvent;   // every start ends with one
    CallbackList<> CancelReloadEvent;              // the player gave up after an error

    /// Does nothing while a download is on. The end is never announced before this returns.
    void StartLoadBundle();
    void CancelReload() { CancelReloadEvent(); }

    bool IsDownloadStarted() const { return isDownloadStarted; }
    bool IsDownloadCompleted() const { return isDownloadCompleted; }
    bool IsAlreadyDownloaded() const { return isAlreadyDownloaded; }
    float DownloadProgress() const { return downloadProgress; }
    const BundleErrorInfo& ErrorInfo() const { return errorInfo; }

private:
    friend class BundlesController;
    void InvokeProgressEvent(float progress);
    void InvokeCompleteEvent(const BundleErrorInfo& error);

    BundlesController& bundles = Inject();
    bool isDownloadStarted = false, isDownloadCompleted = false, isAlreadyDownloaded;
    float downloadProgress = 0;
    BundleErrorInfo errorInfo;
};
using DownloadBundlesListenerRef = std::shared_ptr<DownloadBundlesListener>;

}
