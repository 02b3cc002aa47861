/*
 * A debug page about downloadable content: the catalog in use, how many remote files are missing,
 * and the state of each asset group. Missing compares the remote addresses with those already on
 * the device; both the listing and the full download start from it. Single groups are fetched
 * through the bundles controller, the full download file by file through the assets. The progress
 * field links the running download with the text that List shows.
 */
#include "content/assets/ContentCatalog.h"
#include "content/bundles/BundlesController.h"
#include "core/debug/DebugPage.h"
#include "core/network/NetworkController.h"
#include "engine/asset/Assets.h"
#include "engine/net/Browser.h"

namespace velmora {
namespace {

/// Which content is in use, and where from. Fetches what the game would otherwise fetch when it needs it.
class DebugAddressableGroupsLoader : public DebugPage {
    void List(DebugRows& rows) override {
        const std::vector<std::string> missing = Missing();
        const CachedCatalogInfo& info = catalog.CurrentCatalogInfo();
        if (catalog.IsRemoteCatalogApplied())
            rows.Text("Catalog {0} of {1}", info.CatalogVersion, catalog.UsedCdnType()).Button("Open", [link = info.CatalogPath] {
                OpenInBrowser(link);
            });
        else rows.Text("Everything in use came with the game");
        rows.Text("{0} files are not on this device", missing.size());
        // While the page is busy the percentage takes the place of the button, so the full
        // download can't be started twice from here.
        if (IsBusy()) rows.Text("Loading {0:F0}%", progress * 100);
        else if (!missing.empty() && network.IsNetworkReachable())
            rows.Button("Download all", [this] { return LoadAllAddressableGroups(); });
        ListGroups(rows);
    }
    /// First those that come from a server.
    void ListGroups(DebugRows& rows) {
        std::vector<std::string> local;
        for (const std::string& group : assets.Groups()) {
            // A group without a single remote asset is local and waits for the end of the list.
            // The button copies the group's name, as it outlives this loop.
            if (assets.Find({group, "Remote"}).empty()) local.push_back(group);
            else if (bundles.IsBundlesForKeyDownloaded(group)) rows.Text("{0}: isDownloaded", group);
            else rows.Text("{0}", group).Button("Download", [this, group] { return bundles.DownloadBundlesForKeyAsync(group); });
        }
        for (const std::string& group : local) rows.Text("{0}: isLocal", group);
    }
    std::vector<std::string> Missing() const {
        if (!assets.Has("Remote")) return {};
        std::vector<std::string> missing = assets.Find("Remote");
        const std::vector<std::string> here = assets.Find("Remote", true);
        // binary_search needs a sorted range, so this relies on Find returning addresses in order.
        // With a, b, c remote and b on the device, a and c remain.
        std::erase_if(missing, [&](const std::string& address) { return std::ranges::binary_search(here, address); });
        return missing;
    }
    /// One after the other. What can't be had holds up none of the others.
    Task<bool> LoadAllAddressableGroups() {
        // Taken once, so the list and the percentage's base don't shrink while files arrive.
        const std::vector<std::string> all = Missing();
        bool isComplete = true;
        for (std::size_t i = 0; i < all.size(); ++i) {
            // Counts the files finished before this one: with four files it shows 0, 25, 50 and
            // 75.
            progress = float(i) / float(all.size());
            // The &= evaluates the download even after a failure, where && would skip it. One
            // failure is enough to make the result false.
            isComplete &= bool(co_await assets.Download(all[i]));
        }
        co_return isComplete;
    }

    float progress = 0;
    Assets& assets = Inject();
    BundlesController& bundles = Inject();
    ContentCatalog& catalog = Inject();
    NetworkController& network = Inject();
};

}

static const DebugPageEntry contentPage("Content", TypeOf<DebugAddressableGroupsLoader>());
}
