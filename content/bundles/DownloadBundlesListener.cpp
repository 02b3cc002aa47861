/*
 * Holds the state of one watched download and passes its events to the screen. StartLoadBundle
 * hands the work to BundlesController::Run, which reports back through the two Invoke methods.
 */
#include "content/bundles/DownloadBundlesListener.h"
#include "content/bundles/BundlesController.h"

namespace velmora {

DownloadBundlesListener::DownloadBundlesListener(std::string key, std::int64_t size, BundleAnalyticsData data, bool silent)
    : Key(std::move(key)), DownloadSize(size), AnalyticsData(data), IsSilent(silent), isAlreadyDownloaded(size == 0) {}

void DownloadBundlesListener::StartLoadBundle() {
    if (isDownloadStarted && !isDownloadCompleted) return;
    isDownloadStarted = true;
    isDownloadCompleted = false;
    errorInfo = {};
    StartEvent();
    InvokeProgressEvent(0);
    // The shared pointer keeps this listener alive until Run ends, even if the screen lets go of
    // it.
    bundles.Run(shared_from_this());
}

void DownloadBundlesListener::InvokeProgressEvent(float progress) { ProgressEvent(downloadProgress = progress); }

void DownloadBundlesListener::InvokeCompleteEvent(const BundleErrorInfo& error) {
    // The state is complete before the event is raised, so a handler can read the result or start
    // again at once.
    isDownloadCompleted = true;
    errorInfo = error;
    isAlreadyDownloaded = !error.IsError();
    CompleteEvent(error);
}

}
