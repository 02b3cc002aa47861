#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class Assets;
class ContentDownloadController;
class Fields;
class NetworkController;
class Preferences;
struct BuildConfigsSettings;
struct BundlesCdnData;

/// The catalog on this device.
struct CachedCatalogInfo {
    int CatalogVersion = 0;
    std::string CdnType;       // which server it came from
    std::string CatalogPath;   // under which link
    std::string CatalogAppVersion;
    void Describe(Fields& f);
};

struct CatalogState {
    bool IsActual = false;    // what the game uses now is what it should use
    bool IsUpdated = false;   // and it has just come
};

/// Which content there is beyond what came with the game. Servers have numbered catalogs of it for each version of the game;
/// the latest that was fetched stays on this device until every server says that it has it no more.
class ContentCatalog : public Object {
public:
    ContentCatalog();

    /// The target is a catalog's number; below 0 it is the newest that a server has. The time-out is in seconds, 0: none.
    /// One at a time: a second call is refused.
    Task<CatalogState> LoadCatalog(int targetCatalogVersion, bool useOnlyCachedCatalog, double downloadTimeout);
    /// For the next start.
    Task<bool> PreloadCatalogToBackgroundAsync(int targetCatalogVersion);

    const CachedCatalogInfo& CurrentCatalogInfo() const { return info; }
    bool IsRemoteCatalogApplied() const { return isRemoteCatalogApplied; }
    /// The name of the server in use; empty without one.
    std::string UsedCdnType() const;
    /// "catalog_1.2.3_7.bin", as the servers name it.
    std::string GetCatalogName(int version) const;

private:
    Task<CatalogState> CheckCachedAndUpdateCatalog(int target, double timeout);
    Task<CatalogState> CheckCachedAndUpdateCatalog(BundlesCdnData server, int target, double timeout);
    Task<bool> IsWithdrawn();
    Task<std::optional<int>> FindVersion(BundlesCdnData server, int target);
    Task<bool> TryLoadAndCachedCatalog(std::string link, std::string path, double timeout);
    bool ApplyCachedCatalog();
    void RemoveOldCatalogs();
    void RemoveAllCachedCatalogs();
    void SaveCdnCatalogInfos();
    void LogStart(std::string_view operation) const;

    std::vector<BundlesCdnData> Servers() const;
    std::string FullAppVersion() const;
    std::string LinkOf(const BundlesCdnData& server, int version) const;
    std::string GetPathCachedCatalog(int version) const;

    BuildConfigsSettings& build = Inject();
    Assets& assets = Inject();
    ContentDownloadController& downloads = Inject();
    NetworkController& network = Inject();
    Preferences& preferences = Inject();
    CachedCatalogInfo info;
    bool isLoading = false, isRemoteCatalogApplied = false;
};

}
