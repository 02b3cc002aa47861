/*
 * Fetches configuration data by HTTP or from the assets and hands the text to the JSON parser.
 * Downloads from a URL go to a cache file first and are parsed from there, one after the other;
 * texts and files asked for directly come back in the response. The requests share a set of silent
 * servers, which Send keeps up to date and SendUnlessSilent consults before it sends. Preloading
 * sets the flag that decides with which keys assets are looked up, so it has to come before the
 * loads that want the newer assets.
 */
#include "state/configs/ContentDownloadController.h"
#include "core/BuildConfigsSettings.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/net/Http.h"
#include "engine/task/Background.h"
#include "state/configs/ContentDownloadUtils.h"
#include "state/configs/JsonConfigParser.h"
#include "state/configs/ScheduleDataSet.h"
#include <algorithm>

namespace velmora {

using namespace ContentDownloadUtils;

static constexpr const char* RemoteConfigs = "ConfigAssets";
static constexpr const char* Unreadable = " The content can't be read.";
static constexpr double PreloadSeconds = 10;
static constexpr double MostSecondsForText = 30;
// 64 << 20 is 67108864 bytes, or 64 MiB.
static constexpr std::uint64_t MostBytesOfText = 64 << 20, MostBytesOfDigest = 4096;

/// A server that keeps silent or sends byte by byte must not hold up the start, but has half a second.
HttpRequest ContentDownloadController::RequestFor(std::string url, std::string file) const {
    // The settings are in milliseconds, the request in seconds: 200 is raised to 500 and gives
    // 0.5. The whole may take 30 seconds, or longer if the receive timeout is: 45000 gives 45.
    double connect = std::max(settings.ConnectionTimeoutMs, 500) / 1000.0, receive = std::max(settings.ReceiveDataTimeoutMs, 500) / 1000.0;
    return {.url = std::move(url),
            .file = std::move(file),
            .connectTimeout = connect,
            .answerTimeout = receive,
            .silenceTimeout = receive,
            .wholeTimeout = std::max(MostSecondsForText, receive),
            .mostBytes = MostBytesOfText};
}

Task<HttpResponse> ContentDownloadController::Send(HttpRequest request) {
    // Copied before the request is moved away below, since the name is needed after the answer.
    std::string server(GetServer(request.url));
    HttpResponse response = co_await http.Send(std::move(request));
    // Only waiting in vain marks a server. Any other outcome clears it, even a 404, because then
    // it did answer.
    if (response.failure == HttpFailure::NoAnswer || response.failure == HttpFailure::Silence) silentServers.insert(server);
    else silentServers.erase(server);
    co_return response;
}

Task<HttpResponse> ContentDownloadController::SendUnlessSilent(HttpRequest request) {
    // Looks to the caller like a real lack of an answer, but costs no time. It doesn't pass
    // through Send, so the server stays marked.
    if (IsSilent(request.url)) co_return HttpResponse{.failure = HttpFailure::NoAnswer, .error = "The server has been silent"};
    co_return co_await Send(std::move(request));
}

static std::string ReadJson(std::string_view link, std::string bytes) {
    // The link tells whether the bytes are packed; the bytes themselves aren't looked at.
    return IsGzipArchive(link) ? ReadZipString(bytes) : std::move(bytes);
}

Task<LoadedConfig> ContentDownloadController::LoadConfig(ConfigMetaExtended meta, DataSetType type) {
    bool isRemote = IsRemoteURL(meta.Link);
    Log::Info(isRemote ? "[ContentDownloadController] Load remote config {0} for url {1}"
                       : "[ContentDownloadController] Load scriptable config {0} for key {1}",
              type.name, meta.Link);
    return isRemote ? LoadConfigFromURL(meta, type) : LoadConfigFromResource(meta, type);
}

Task<LoadedConfig> ContentDownloadController::LoadConfigFromURL(ConfigMetaExtended meta, DataSetType type) {
    std::string file = GetCachePath(meta.Link);
    if (file.empty()) co_return {.errorMsg = " URL must start with HyperText protocol."};
    // Held until this load ends. A second load of the same link then finds the file of the first,
    // and loads that waited behind a silent server are refused at once instead of each waiting out
    // its timeout.
    auto turn = co_await urlLoads.Enter();
    // A kept file that can't be read is deleted by ReadFile, and the load goes on to the download.
    if (HasFile(file))
        if (DataSetRef kept = co_await ReadFile(file, meta, type)) co_return {.dataSet = kept, .fromCache = true};

    HttpResponse response = co_await SendUnlessSilent(RequestFor(meta.Link, file));
    // Without an error text the status stands in for it, as in " 404.".
    if (!response.IsSuccess())
        co_return {.errorMsg = Format(" {0}.", response.error.empty() ? Format("{0}", response.status) : response.error)};
    DataSetRef dataSet = co_await ReadFile(file, meta, type);
    co_return {.dataSet = dataSet, .errorMsg = dataSet ? "" : Unreadable};
}

/// A file that can't be read goes, so that the next attempt downloads it again.
Task<DataSetRef> ContentDownloadController::ReadFile(std::string file, ConfigMetaExtended meta, DataSetType type) {
    std::string json;
    try {
        // Reading and unpacking can take long, so they run in the background, on copies of the
        // path and link. If they throw, json stays empty and still goes to the parser, whose
        // result decides whether the file is kept.
        json = co_await InBackground([file, link = meta.Link] { return ReadJson(link, ReadWhole(file).value_or("")); });
    } catch (const std::exception& error) { Log::Warning("{0}: {1}", meta.Link, error.what()); }
    DataSetRef dataSet = co_await jsonConfigParser.TryParseConfigDataSet(std::move(json), type, meta);
    if (!dataSet) DeleteFile(file);
    co_return dataSet;
}

Task<LoadedConfig> ContentDownloadController::LoadConfigFromResource(ConfigMetaExtended meta, DataSetType type) {
    if (meta.Link.starts_with("configs/")) meta.Link[0] = 'C';   // as older links have it
    // Only for a type's own default path, and only for schedules: a missing asset gives an empty
    // data set and counts as success. Other types go on and end in the error below.
    if (meta.Link == Format("Configs/{0}", type.name) && !assets.Has(meta.Link))
        if (DataSetRef none = type.make(); dynamic_cast<ScheduleDataSet*>(none.get())) co_return {none};   // its dates stand in the game's year
    // Until the newer assets have been preloaded, "Local" is part of the key.
    AssetKeys keys = isRemoteBundleConfigLoaded ? AssetKeys(meta.Link) : AssetKeys{meta.Link, "Local"};
    AssetRef asset = co_await assets.Load(keys);
    if (!asset) co_return {.errorMsg = Format("Couldn't load a ConfigDataSet from the Resources at the path '{0}'!", meta.Link)};
    DataSetRef dataSet = co_await jsonConfigParser.TryParseConfigDataSet(asset->bytes, type, meta, asset->unknownFields);
    co_return {.dataSet = dataSet, .errorMsg = dataSet ? "" : Unreadable};
}

Task<std::optional<std::string>> ContentDownloadController::DownloadJsonAsync(std::string url) {
    // No file is named, so the text comes back in the body and nothing is cached.
    HttpResponse response = co_await SendUnlessSilent(RequestFor(url));
    if (!response.IsSuccess()) co_return std::nullopt;
    try {
        co_return co_await InBackground([url, bytes = response.body] { return ReadJson(url, bytes); });
    } catch (const std::exception& error) { Log::Error("Error during asynchronous request: {0}", error.what()); }
    co_return std::nullopt;
}

Task<HttpResponse> ContentDownloadController::DownloadFileAsync(std::string url, double wholeTimeout, std::uint64_t mostBytes) {
    HttpRequest request = RequestFor(std::move(url));
    // Replaces just the two limits on the whole; the timeouts for connecting, answer and silence
    // stay as the settings have them.
    request.wholeTimeout = wholeTimeout;
    request.mostBytes = mostBytes;
    return SendUnlessSilent(std::move(request));
}

/// Of hexadecimal digits alone, unlike the pages with which a hotel's network answers everything before one logs in.
static bool IsDigest(std::string_view text) {
    // Trailing white space is cut: "9f3a\n" passes, "<html>" doesn't. For a text of white space
    // alone, npos + 1 is 0, which leaves it empty and so refused.
    text = text.substr(0, text.find_last_not_of(" \t\r\n") + 1);
    return !text.empty() && std::ranges::all_of(text, [](unsigned char letter) { return std::isxdigit(letter); });
}

Task<std::optional<bool>> ContentDownloadController::IsFileExistAndNotEmpty(std::string url) {
    HttpRequest request = RequestFor(url);
    request.wholeTimeout = request.answerTimeout;
    request.mostBytes = MostBytesOfDigest;
    // Uses Send directly, so a silent server is asked as well. This is how it can get off the list
    // again. The wait is kept short by the answer timeout, which also limits the whole here.
    HttpResponse response = co_await Send(std::move(request));
    if (response.IsSuccess() && IsDigest(response.body)) co_return true;
    // 404 and 410 say that the file isn't there. Other failures, and a success without a digest,
    // leave the question open.
    if (response.status == 404 || response.status == 410) co_return false;
    co_return std::nullopt;
}

Task<> ContentDownloadController::PreloadAddressableRemoteConfigs() {
    if (assets.Has(RemoteConfigs)) {
        Task<DownloadResult> download = assets.Download(RemoteConfigs);
        double end = Clock::RealNow() + PreloadSeconds;
        // Waits for the download or for 10 seconds, whichever ends first. A download that finishes
        // later no longer sets the flag, and the loads keep to the local assets.
        co_await Until([download, end] { return download.IsDone() || Clock::RealNow() >= end; });
        isRemoteBundleConfigLoaded = download.IsDone() && co_await download;
    }
    isPreloadFinished = true;
    Log::Info("PreloadAddressableRemoteConfigs completed with success : {0}", isRemoteBundleConfigLoaded);
    // Called in every case, also when there was nothing to download or time ran out, and after the
    // flag is set, so that listeners can read it.
    OnPreloadRemoteConfigsChanged(isRemoteBundleConfigLoaded);
}

}
