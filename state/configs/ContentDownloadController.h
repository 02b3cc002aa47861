#pragma once
#include "core/IRemoteConfigsPreload.h"
#include "engine/task/Semaphore.h"
#include "state/configs/ConfigMeta.h"
#include "state/configs/ContentDownloadUtils.h"
#include <set>

namespace velmora {

class Assets;
struct BuildConfigsSettings;
class Http;
struct HttpRequest;
struct HttpResponse;
class JsonConfigParser;

/// What became of the attempt to load a data set. Without one, the error says why.
struct LoadedConfig {
    DataSetRef dataSet;
    std::string errorMsg;
    bool fromCache = false;
};

/// Loads data sets from where their metas say: a URL, whose text stays on this device, or an asset.
/// The player waits for them: a server that has been silent is asked for no other one before it has answered again.
class ContentDownloadController : public Object, public IRemoteConfigsPreload {
public:
    Task<LoadedConfig> LoadConfig(ConfigMetaExtended meta, DataSetType type);
    /// A text from the network that is not kept; nothing when it did not come.
    Task<std::optional<std::string>> DownloadJsonAsync(std::string url);
    /// A file of content as it is, at most this long; with a time for the whole of it, or 0.
    Task<HttpResponse> DownloadFileAsync(std::string url, double wholeTimeout, std::uint64_t mostBytes);
    /// Whether a server has a file with a digest. Nothing when it doesn't say, or says something else.
    Task<std::optional<bool>> IsFileExistAndNotEmpty(std::string url);
    /// Whether the server of this URL let us wait the last time.
    bool IsSilent(std::string_view url) const { return silentServers.contains(ContentDownloadUtils::GetServer(url)); }

    /// Fetches newer assets with data sets, if a catalog names any; they must be here in time.
    Task<> PreloadAddressableRemoteConfigs();
    bool IsRemoteBundleConfigLoaded() const override { return isRemoteBundleConfigLoaded; }

private:
    Task<LoadedConfig> LoadConfigFromURL(ConfigMetaExtended meta, DataSetType type);
    Task<LoadedConfig> LoadConfigFromResource(ConfigMetaExtended meta, DataSetType type);
    HttpRequest RequestFor(std::string url, std::string file = "") const;
    Task<HttpResponse> Send(HttpRequest request);
    Task<HttpResponse> SendUnlessSilent(HttpRequest request);
    Task<DataSetRef> ReadFile(std::string file, ConfigMetaExtended meta, DataSetType type);

    BuildConfigsSettings& settings = Inject();
    Http& http = Inject();
    Assets& assets = Inject();
    JsonConfigParser& jsonConfigParser = Inject();
    Semaphore urlLoads;   // one at a time
    std::set<std::string, std::less<>> silentServers;
    bool isRemoteBundleConfigLoaded = false;
    bool isPreloadFinished = false;
};

}
