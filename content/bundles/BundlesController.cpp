/*
 * Answers whether content is on this device and fetches what is missing. The public download calls
 * go through DownloadBundlesForKeyAsync and its two permits, while a listener's download goes from
 * Run straight to Download and takes none. Both ways end, on success, in MarkDownloaded, which
 * remembers the key and announces it once until a change of catalogs empties the memory.
 */
#include "content/bundles/BundlesController.h"
#include "content/assets/ContentLog.h"
#include "content/bundles/IBundleErrorView.h"
#include "core/device/DeviceInfo.h"
#include "core/network/NetworkController.h"
#include "core/utils/StubbornAsync.h"
#include "engine/AtEnd.h"
#include "engine/asset/Assets.h"
#include <algorithm>

namespace velmora {

static BundleErrorInfo CreateBundleErrorInfo(const DownloadResult& result, std::int64_t missingBytes) {
    switch (result.error) {
        case DownloadError::None: return {};
        case DownloadError::UnknownKey: return {BundleErrorType::GetAssetError, result.message};
        case DownloadError::NoConnection: return {BundleErrorType::NetworkError, result.message};
        case DownloadError::WrongContent: return {BundleErrorType::FileContentError, result.message};
        case DownloadError::DiskFull: break;
    }
    // Shifting by 20 turns bytes into megabytes: 314572800 bytes are 300, and with 120 free the
    // player lacks 180.
    int required = int(missingBytes >> 20);
    return {BundleErrorType::NotEnoughDiskSpace, result.message, required, required - FreeDiskMegabytes()};
}

BundlesController::BundlesController() { Listen<&BundlesController::Forget>(assets.OnCatalogsChanged); }

bool BundlesController::IsBundlesAlreadyDownloaded(const std::vector<std::string>& keys) const {
    return std::ranges::all_of(keys, [this](const std::string& key) { return IsBundlesAlreadyDownloaded(key); });
}

std::int64_t BundlesController::GetDownloadSize(const std::string& key) const { return assets.DownloadSize(key); }

bool BundlesController::IsBundlesForKeyDownloaded(const std::string& key) {
    if (IsBundlesAlreadyDownloaded(key)) return true;
    // Only 0 means that nothing is missing; an unknown key gives -1 and counts as not downloaded.
    // Finding content here raises the event, so even this question can run handlers.
    if (GetDownloadSize(key) != 0) return false;
    MarkDownloaded(key);
    return true;
}

void BundlesController::MarkDownloaded(const std::string& key) {
    // The key goes in before the event is raised, so a handler that asks for the same key again
    // finds it and does not raise the event anew.
    if (!downloadedBundles.insert(key).second) return;
    assets.MarkUsed(key);
    OnBundleDownloadEvent(key);
}

/// Fails in no other way than this: who waits for content needs an end.
Task<DownloadResult> BundlesController::Download(std::string key, std::function<void(float)> onProgress) {
    DownloadResult result;
    try {
        result = co_await assets.Download(key, std::move(onProgress));
    } catch (const std::exception& error) { result = {DownloadError::WrongContent, error.what()}; }
    if (result) MarkDownloaded(key);
    else ContentLog::ErrorWhenOnline("DownloadBundlesForKeyAsync failed: key={0}; Exception={1};", key, result.message);
    co_return result;
}

Task<bool> BundlesController::DownloadBundlesForKeyAsync(std::string key, std::function<void(float)> onProgress) {
    if (IsBundlesForKeyDownloaded(key)) co_return true;
    // The permit is held until this coroutine ends, so it covers the whole download.
    auto permit = co_await bundleDownloads.Enter();
    if (IsBundlesForKeyDownloaded(key)) co_return true;   // it came while this one waited
    co_return bool(co_await Download(key, std::move(onProgress)));
}

Task<bool> BundlesController::DownloadBundlesForKeysAsync(std::vector<std::string> keys) {
    if (keys.empty()) throw std::invalid_argument("keys list is empty!");
    for (const std::string& key : keys)
        if (!co_await DownloadBundlesForKeyAsync(key)) co_return false;
    co_return true;
}

Task<bool> BundlesController::TryDownloadBundleAsync(std::string key) {
    // Content that is already here needs no network, so this comes before the wait.
    if (IsBundlesForKeyDownloaded(key)) co_return true;
    co_await network.WaitForNetworkReachable();
    co_return co_await DownloadBundlesForKeyAsync(key);
}

Task<bool> BundlesController::DownloadBundleForKeyWithTimeLimitAsync(std::string key, double realSeconds,
                                                                     std::function<void(float)> onProgress) {
    // The callback is shared because the download can outlive this coroutine; emptying it on
    // leaving silences later progress without stopping the download.
    auto listener = std::make_shared<std::function<void(float)>>(std::move(onProgress));
    AtEnd leave([listener] { *listener = {}; });   // who waited may be gone when the rest arrives
    Task<bool> download = DownloadBundlesForKeyAsync(key, [listener](float progress) {
        if (*listener) (*listener)(progress);
    });
    // The time runs from the call, so waiting for a permit uses it up too.
    double end = Clock::RealNow() + realSeconds;
    co_await Until([download, end] { return download.IsDone() || Clock::RealNow() >= end; });
    // An unfinished download gives false without being awaited, which would hold the caller past
    // the limit.
    co_return download.IsDone() && co_await download;
}

Task<> BundlesController::StubbornLoadBundleAsync(std::string key) {
    for (StubbornAsync attempts; !co_await attempts.Try(DownloadBundlesForKeyAsync(key));) co_await attempts.Pause();
}

DownloadBundlesListenerRef BundlesController::CreateBundlesListener(std::string key, BundleAnalyticsData data, bool silent) {
    std::int64_t size = GetDownloadSize(key);
    return {new DownloadBundlesListener(std::move(key), size, data, silent), &Object::Destroy};
}

Task<> BundlesController::Run(DownloadBundlesListenerRef listener) {
    // Completion must not be announced before StartLoadBundle returns, so the work begins a frame
    // later.
    co_await NextFrame();
    // Measured before the download, as the disk-full message needs the size that was to be
    // fetched.
    std::int64_t missingBytes = GetDownloadSize(listener->Key);
    DownloadResult result = co_await Download(listener->Key, [&](float progress) { listener->InvokeProgressEvent(progress); });
    listener->InvokeCompleteEvent(CreateBundleErrorInfo(result, missingBytes));
    if (!listener->IsSilent) errors->OnEndLoadingBundle(listener);
}

}
