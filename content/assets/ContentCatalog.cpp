/*
 * Keeps one catalog of remote content on disk and puts it to use. LoadCatalog drops what belongs
 * to another build, asks the servers in turn unless it is offline or told not to, and then applies
 * whatever file is on disk. PreloadCatalogToBackgroundAsync goes the same way but stops before
 * applying. Both rely on info, which is saved in the preferences and names the cached version and
 * its server, and on isLoading, which lets one of them run at a time.
 */
#include "content/assets/ContentCatalog.h"
#include "content/assets/ContentLog.h"
#include "core/BuildConfigsSettings.h"
#include "core/debug/TesterSetting.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/AtEnd.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/net/Http.h"
#include "engine/task/Background.h"
#include "state/configs/ContentDownloadController.h"
#include <algorithm>

namespace velmora {

static constexpr const char* cachedCatalogInfoKey = "Addressables_CachedCatalogInfo";
static constexpr const char* mainCatalog = "main";
static constexpr std::uint64_t mostCatalogBytes = 64 << 20;
static constexpr int mostVersionsAtOnce = 20;

static const TesterSetting<bool> clearAllCacheAtStartup("Addressables_ClearAllCacheAtStartup", false);
static const TesterSetting<std::string> alternativeCdnSelected("Addressables_AlternativeCdnSelected", "");

static std::string CatalogFolder() { return Folders::Persistent() + "/Catalogs"; }

static std::string CatalogFileName(const std::string& build, int version) { return Format("catalog_{0}_{1}.bin", build, version); }

/// A small file that stands beside each catalog on a server.
static std::string HashLinkOf(std::string link) { return link.replace(link.size() - 3, 3, "hash"); }

void CachedCatalogInfo::Describe(Fields& f) { f(FIELDS(CatalogVersion, CdnType, CatalogPath, CatalogAppVersion)); }

ContentCatalog::ContentCatalog() {
    if (clearAllCacheAtStartup.Get()) {
        if (assets.ClearCache()) ContentLog::Info("Cache was cleared!");
        else ContentLog::Error("Cache not cleared!");
    }
    // The info outlives the run, so the next start finds its file by the version named here.
    TryParse(preferences.GetText(cachedCatalogInfoKey), info);
}

// Names on disk hold the bundle build number and names on a server do not: version 3 is
// catalog_1.0.0_0_3.bin here and catalog_1.0.0_3.bin there.
std::string ContentCatalog::FullAppVersion() const { return Format("{0}_{1}", build.applicationVersion, build.bundleBuildNumber); }
std::string ContentCatalog::GetCatalogName(int version) const { return CatalogFileName(build.applicationVersion, version); }
std::string ContentCatalog::GetPathCachedCatalog(int version) const {
    return CatalogFolder() + "/" + CatalogFileName(FullAppVersion(), version);
}

// The folder on a server that holds both the catalog and the files it lists. With a bucket K and
// version 1.0.0 it becomes K/release_by_badge/addressables_1_0_0/ and so on, ending in an open
// path parameter, so a name can be appended in both layouts.
static std::string RootOf(const BundlesCdnData& server, const std::string& appVersion) {
    if (server.BucketId.empty()) return Format("{0}addressables/standalone/{1}/", server.ServerURL, appVersion);
    std::string badge = appVersion;
    std::ranges::replace(badge, '.', '_');
    return Format("{0}{1}/release_by_badge/addressables_{2}/entry_by_path/content/?path=", server.ServerURL, server.BucketId, badge);
}
/// A tester may want one of them only.
std::vector<BundlesCdnData> ContentCatalog::Servers() const {
    std::vector<BundlesCdnData> servers = build.BundlesCdnDatas;
    const std::string wanted = alternativeCdnSelected.Get();
    // The list is narrowed only if the wanted name is in it; an unknown name leaves all servers
    // instead of none.
    if (std::ranges::count(servers, wanted, &BundlesCdnData::CdnType))
        std::erase_if(servers, [&wanted](const BundlesCdnData& server) { return server.CdnType != wanted; });
    return servers;
}
// The link ends in bin, which HashLinkOf counts on: it swaps the last three characters for hash.
std::string ContentCatalog::LinkOf(const BundlesCdnData& server, int version) const {
    return RootOf(server, build.applicationVersion) + GetCatalogName(version);
}

std::string ContentCatalog::UsedCdnType() const {
    // Before any catalog was fetched, the first configured server stands in.
    if (!info.CdnType.empty() || build.BundlesCdnDatas.empty()) return info.CdnType;
    return build.BundlesCdnDatas[0].CdnType;
}

Task<CatalogState> ContentCatalog::LoadCatalog(int targetCatalogVersion, bool useOnlyCachedCatalog, double downloadTimeout) {
    LogStart("LoadCatalog");
    // The refused call returns before isLoading is touched, so it can't release the lock of the
    // running one.
    if (isLoading) co_return ContentLog::Error("Is loading catalog to progress"), CatalogState{};
    if (build.BundlesCdnDatas.empty()) co_return CatalogState{.IsActual = true};
    isLoading = true;
    // Runs on each way out, also when the task is stopped halfway; otherwise one stopped load
    // would shut out all later ones.
    AtEnd done([this] { isLoading = false; });

    RemoveOldCatalogs();
    // Without a check the state stays actual, so a caller that is offline does not go on to fetch
    // in the background.
    CatalogState state{.IsActual = true};
    if (!useOnlyCachedCatalog && network.IsNetworkReachable())
        state = co_await CheckCachedAndUpdateCatalog(targetCatalogVersion, downloadTimeout);
    // Also when no server answers: what the player has fetched is here.
    isRemoteCatalogApplied = HasFile(GetPathCachedCatalog(info.CatalogVersion)) && ApplyCachedCatalog();
    // No usable file, even if a server has just confirmed it: the caller is told so, and a remote
    // catalog applied earlier is taken out, which leaves the built-in content.
    if (!isRemoteCatalogApplied) {
        state = {};
        assets.RemoveCatalog(mainCatalog);
    }
    ContentLog::Info("LoadCatalog completed. In use: {0}", isRemoteCatalogApplied ? info.CatalogPath : "built-in");
    co_return state;
}

// Replaces the cached file and info but not the catalog in use, so until the next LoadCatalog the
// info may name a newer version than the one applied.
Task<bool> ContentCatalog::PreloadCatalogToBackgroundAsync(int targetCatalogVersion) {
    LogStart("PreloadCatalogToBackgroundAsync");
    if (isLoading) co_return ContentLog::Error("Is loading catalog to progress"), false;
    isLoading = true;
    AtEnd done([this] { isLoading = false; });
    RemoveOldCatalogs();
    if (!network.IsNetworkReachable()) co_return false;
    co_return (co_await CheckCachedAndUpdateCatalog(targetCatalogVersion, 0)).IsActual;
}

void ContentCatalog::LogStart(std::string_view operation) const {
    ContentLog::Info("{0}: initializeStarted={1}; NetworkReachable={2};", operation, isLoading, network.IsNetworkReachable());
}

/// Those of another build of the game.
void ContentCatalog::RemoveOldCatalogs() {
    // With nothing saved yet the versions differ as well, so a first run passes through the
    // removal too.
    if (info.CatalogAppVersion == FullAppVersion()) return;
    ContentLog::Info("App version was changed. Old version: {0}, current version: {1}", info.CatalogAppVersion, FullAppVersion());
    RemoveAllCachedCatalogs();
}

void ContentCatalog::RemoveAllCachedCatalogs() {
    if (DeleteFolder(CatalogFolder())) ContentLog::Info("Remove all cached catalogs");
    // The current version is noted along with the reset; without it each later call would find a
    // difference and remove everything again.
    info = {.CatalogAppVersion = FullAppVersion()};
    SaveCdnCatalogInfos();
}

void ContentCatalog::SaveCdnCatalogInfos() {
    preferences.SetText(cachedCatalogInfoKey, ToJson(info));
    preferences.Save();
}

Task<CatalogState> ContentCatalog::CheckCachedAndUpdateCatalog(int target, double timeout) {
    // The first server that confirms or delivers a catalog ends the search; the rest are not
    // asked.
    for (const BundlesCdnData& server : Servers()) {
        CatalogState state = co_await CheckCachedAndUpdateCatalog(server, target, timeout);
        if (state.IsActual) {
            ContentLog::Info("CheckCachedAndUpdateCatalog completed. Result CDN: {0} Catalog version: {1}", server.CdnType,
                             info.CatalogVersion);
            co_return state;
        }
        ContentLog::ErrorWhenOnline("LoadCatalog: CheckCachedCatalogIsActual for CdnType={0} failed.", server.CdnType);
    }
    // Reached when every server has failed. The cached file is given up only if each of them
    // denies having it, since a failure alone may be a passing one.
    if (HasFile(GetPathCachedCatalog(info.CatalogVersion)) && co_await IsWithdrawn()) RemoveAllCachedCatalogs();
    co_return CatalogState{};
}

/// Whoever is silent, or talks of something else, may have it still.
Task<bool> ContentCatalog::IsWithdrawn() {
    for (const BundlesCdnData& server : Servers()) {
        if (downloads.IsSilent(server.ServerURL)) co_return false;
        // An answer that is neither yes nor no counts as a yes here, so a web page in place of the
        // hash keeps the catalog.
        if (co_await downloads.IsFileExistAndNotEmpty(HashLinkOf(LinkOf(server, info.CatalogVersion))) != false) co_return false;
    }
    co_return true;
}

Task<CatalogState> ContentCatalog::CheckCachedAndUpdateCatalog(BundlesCdnData server, int target, double timeout) {
    ContentLog::Info("Check bundle link creator: cdnType={0}; rootPath={1};", server.CdnType, server.ServerURL);
    if (!info.CdnType.empty() && info.CdnType != server.CdnType)
        ContentLog::Info("CDN differs from cached. Old: {0}, current: {1}", info.CdnType, server.CdnType);
    std::optional<int> found = co_await FindVersion(server, target);
    if (!found) co_return CatalogState{};
    // The old version is noted before info is replaced below; its file is found by this number.
    const int version = *found, previous = info.CatalogVersion;
    std::string link = LinkOf(server, version), path = GetPathCachedCatalog(version);
    // A version already on disk needs no download, just the server's word that its hash is still
    // there. Here an unclear answer counts as a failure, unlike in IsWithdrawn.
    bool isKnown = version == previous && HasFile(path);
    bool isHere = isKnown ? co_await downloads.IsFileExistAndNotEmpty(HashLinkOf(link)) == true
                          : co_await TryLoadAndCachedCatalog(link, path, timeout);
    if (!isHere) co_return CatalogState{};

    // The order matters: the new file is on disk by now, the info is saved next and the old file
    // goes last, so a stop in between leaves info that names an existing file.
    info = {.CatalogVersion = version, .CdnType = server.CdnType, .CatalogPath = link, .CatalogAppVersion = FullAppVersion()};
    SaveCdnCatalogInfos();
    // For an unchanged version the old path is also the new one, and deleting it would remove the
    // catalog just fetched.
    if (version != previous && DeleteFile(GetPathCachedCatalog(previous)))
        ContentLog::Info("Remove cached catalog: {0};", GetPathCachedCatalog(previous));
    co_return CatalogState{.IsActual = true, .IsUpdated = !isKnown};
}

/// A target that the server lacks is not taken. Nothing when the server is silent: who waits for it has waited enough.
Task<std::optional<int>> ContentCatalog::FindVersion(BundlesCdnData server, int target) {
    int version = info.CatalogVersion;
    // Nothing to search for; the caller checks this version itself.
    if (target == version) co_return version;
    // A negative target means the newest. From version 4 it tries 5, 6 and so on up to 24, and
    // stops at the first that is missing, so versions beyond a gap are not found. A given target
    // is tried once, and if it is missing the cached version is returned.
    int next = target < 0 ? version + 1 : target;
    const int last = target < 0 ? version + mostVersionsAtOnce : target;
    for (; next <= last && co_await downloads.IsFileExistAndNotEmpty(HashLinkOf(LinkOf(server, next))) == true; ++next) {
        version = next;
        ContentLog::Info("search catalog next version: nextVersion={0}; nextPath={1}; result={2};", version, LinkOf(server, version), true);
    }
    // Asked after the loop, because a silent server looks there just like one that lacks the
    // version.
    if (downloads.IsSilent(server.ServerURL)) co_return std::nullopt;
    co_return version;
}

/// Only a catalog that can be read reaches the disk, and only whole.
Task<bool> ContentCatalog::TryLoadAndCachedCatalog(std::string link, std::string path, double timeout) {
    ContentLog::Info("Start download catalog: catalogUrl={0} savePath: {1} timeout: {2}", link, path, timeout);
    HttpResponse response = co_await downloads.DownloadFileAsync(link, timeout, mostCatalogBytes);
    if (!response.IsSuccess()) {
        ContentLog::ErrorWhenOnline("TryLoadAndCachedCatalog for {0} failed.\n{1} {2}", link, response.status, response.error);
        co_return false;
    }
    // Reading and writing a large catalog would hold up the main thread. The function owns the
    // path and the text, so it needs nothing from this coroutine while it runs. The check comes
    // first, so an unreadable text never replaces a file.
    bool isKept =
        co_await InBackground([path, json = std::move(response.body)] { return Assets::IsCatalog(json) && WriteWhole(path, json); });
    if (isKept) ContentLog::Info("End save catalog: saveCatalogPath={0}", path);
    else ContentLog::Error("The catalog {0} can't be read or kept", link);
    co_return isKept;
}

bool ContentCatalog::ApplyCachedCatalog() {
    std::string path = GetPathCachedCatalog(info.CatalogVersion);
    if (!assets.AddCatalog(mainCatalog, ReadWhole(path).value_or(""))) {
        ContentLog::Error("Apply catalog failed. Can't load catalog: path={0};", path);
        // The info keeps its version, but with the file gone the next check no longer takes it for
        // known and downloads it.
        return DeleteFile(path), false;   // to be fetched again
    }
    auto server = std::ranges::find(build.BundlesCdnDatas, info.CdnType, &BundlesCdnData::CdnType);
    // The server that the info names may have left the configuration. The first one exists, as
    // LoadCatalog turns back earlier when the list is empty.
    if (server == build.BundlesCdnDatas.end()) server = build.BundlesCdnDatas.begin();
    // The root is copied into the function, which outlives this call. For news.txt it gives the
    // link beside the catalog on the same server.
    assets.toUrl = [root = RootOf(*server, build.applicationVersion)](const std::string& address) { return root + address; };
    ContentLog::Info("Apply catalog complete: usedCdnType={0}; catalogPath={1};", UsedCdnType(), info.CatalogPath);
    return true;
}

}
