/*
 * Runs the catalog code against two local servers whose newest version a test sets by number, down
 * to servers that lack everything, answer with a web page or keep silent. Load sums up an outcome
 * as text made of the returned state, the cached version and its server, while downloads counts
 * the requests for catalog files. Further tests cover the links of a storage service, damaged
 * files, two loads at once, the start-up controller and the choice of a version from the remote
 * setting.
 */
#include "content/ContentFixture.h"
#include "content/assets/AddressableCatalogController.h"
#include "content/assets/AddressableCatalogRemoteConfig.h"
#include "content/assets/ContentCatalog.h"
#include "content/bundles/FontsController.h"
#include "content/bundles/RequiredBundlesLoader.h"
#include "core/BuildConfigsSettings.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "state/configs/ContentDownloadController.h"
#include "state/configs/JsonConfigParser.h"
#include "state/configs/RemoteSettingsProvider.h"

namespace velmora {

namespace {

// The negative values lie below version 0, so the comparison with newest fails for every version
// and the answer is a 404. Two answers differ: loginPage sends a web page in place of a hash, and
// silence leaves a request for the catalog itself without a reply.
constexpr int all = 40, none = -1, loginPage = -2, silence = -3;   // for everything

/// Two servers; each has the catalogs up to a number.
struct CatalogTest : ContentFixture {
    CatalogTest() {
        WriteWhole(folder / "assets/news.txt", "built in");
        container.Single(build);
        container.Single(preferences);
        container.Single<JsonConfigParser>();
        container.Single<ContentDownloadController>();
        container.Single<ContentCatalog>();
        build.BundlesCdnDatas = {{"Near", near / ""}, {"Far", far / ""}};
        DeleteFolder(Folders::Persistent() + "/Catalogs");
    }

    static std::string News(int version) { return Format("news {0}", version); }
    std::map<std::string, LocalServer::Answer> Answers(std::atomic<int>& newest) {
        std::map<std::string, LocalServer::Answer> answers;
        for (int version = 0; version <= all; ++version) {
            std::string path = Format("addressables/standalone/1.0.0/catalog_1.0.0_{0}.", version);
            answers[path + "hash"] = [&newest, version](const std::string&) {
                if (newest == loginPage) return LocalServer::Reply("<html>Welcome to our network!</html>");
                return version <= newest ? LocalServer::Reply("5ca1ab1e\n") : LocalServer::Reply("", "404 Not Found");
            };
            answers[path + "bin"] = [this, &newest, version](const std::string&) {
                ++downloads;
                if (newest == silence) return std::string();
                const char* wrong = wrongCatalog;
                std::string catalog = wrong ? wrong : CatalogOf({{"news.txt", News(version)}});
                return version <= newest ? LocalServer::Reply(catalog) : LocalServer::Reply("", "404 Not Found");
            };
        }
        // One address for all versions, so served has to name the version whose size and hash the
        // loaded catalog lists.
        answers["addressables/standalone/1.0.0/news.txt"] = [this](const std::string&) { return LocalServer::Reply(News(served)); };
        return answers;
    }
    /// "actual updated 3 Near": how it ended and what is known then.
    std::string Load(int target, bool onlyCached = false) {
        CatalogState state = Finish(catalog().LoadCatalog(target, onlyCached, 30));
        const CachedCatalogInfo& info = catalog().CurrentCatalogInfo();
        // With nothing cached the version is 0 and the server's name is empty, which gives "0 "
        // with its trailing space.
        return Format("{0}{1}{2} {3}", state.IsActual ? "actual " : "", state.IsUpdated ? "updated " : "", info.CatalogVersion,
                      info.CdnType);
    }
    ContentCatalog& catalog() { return container.Get<ContentCatalog>(); }

    std::atomic<int> nearHas = 5, farHas = 5, downloads = 0, served = 0;
    std::atomic<const char*> wrongCatalog = nullptr;
    // Their answers hold references to the numbers above, so the servers must be declared after
    // them and are destroyed before them.
    LocalServer near{Answers(nearHas)}, far{Answers(farHas)};
    Preferences preferences{folder / "preferences"};
    BuildConfigsSettings build;
};

}

TEST_F(CatalogTest, FollowsTheVersionThatItIsTold) {
    struct {
        int target, near, far;
        const char* outcome;
    } steps[] = {
        {0, 5, 5, "actual updated 0 Near"},
        {3, 5, 5, "actual updated 3 Near"},
        {3, 5, 5, "actual 3 Near"},
        {5, 4, 4, "actual 3 Near"},
        {3, none, 5, "actual 3 Far"},
        {3, none, loginPage, "3 Far"},
        {1, 5, 5, "actual updated 1 Near"},
        {-1, 4, 4, "actual updated 4 Near"},
        {-1, all, all, "actual updated 24 Near"},   // the rest another time
    };
    // The steps build on each other. In the fourth, near lacks 5, so the cached 3 stays. In the
    // sixth, near denies 3 but far sends a web page, so 3 is kept though not confirmed. In the
    // last, the search starts from 4, tries 5 to 24 and stops there although 25 exists.
    for (const auto& [target, near, far, outcome] : steps) {
        nearHas = near;
        farHas = far;
        EXPECT_EQ(Load(target), outcome) << target;
    }
    // The first two and the last three steps download; the four between find 3 on disk and ask for
    // hashes alone.
    EXPECT_EQ(downloads, 5);
    EXPECT_EQ(FilesIn(Folders::Persistent() + "/Catalogs"), std::vector<std::string>{"catalog_1.0.0_0_24.bin"});

    served = 24;
    EXPECT_EQ(Finish(assets.Load({"news.txt", "Remote"}))->bytes, "news 24");
}

TEST_F(CatalogTest, ServesFromThisDeviceUntilItIsWithdrawnOrTheGameIsUpdated) {
    EXPECT_EQ(Load(2), "actual updated 2 Near");
    network.Set(false);
    // Offline no server is asked, so the target 3 has no effect and the cached 2 counts as actual.
    EXPECT_EQ(Load(3), "actual 2 Near");
    EXPECT_EQ(Load(-1, true), "actual 2 Near");
    network.Set(true);
    nearHas = none;
    farHas = loginPage;
    EXPECT_EQ(Load(2), "2 Near") << "the far one may have it still";
    EXPECT_TRUE(catalog().IsRemoteCatalogApplied());
    farHas = none;
    // Now both servers deny version 2, so the cached file and its info are dropped.
    EXPECT_EQ(Load(2), "0 ");
    EXPECT_FALSE(catalog().IsRemoteCatalogApplied());
    nearHas = 5;
    EXPECT_EQ(Load(2), "actual updated 2 Near");
    build.bundleBuildNumber = 7;
    // The full version is now 1.0.0_7 while the cache was saved for 1.0.0_0, so it is removed
    // before anything is applied.
    EXPECT_EQ(Load(-1, true), "0 ");
    EXPECT_EQ(assets.Find("news.txt"), std::vector<std::string>{"news.txt"}) << "only what came with the game";
}

TEST_F(CatalogTest, ComesFromAStorageServiceToo) {
    // The layout that RootOf builds for a server with a bucket: the dots of the version become
    // underscores, and the file name follows the open path parameter.
    const std::string path = "K/release_by_badge/addressables_1_0_0/entry_by_path/content/?path=";
    LocalServer cloud({{path + "catalog_1.0.0_2.hash", [](const std::string&) { return LocalServer::Reply("5ca1ab1e\n"); }},
                       {path + "catalog_1.0.0_2.bin",
                        [](const std::string&) {
                            return LocalServer::Reply(CatalogOf({{"news.txt", "news of the cloud"}}));
                        }},
                       {path + "news.txt", [](const std::string&) { return LocalServer::Reply("news of the cloud"); }}});
    nearHas = none;
    build.BundlesCdnDatas = {{"Pelk", near / ""}, {"Cloud", cloud / "", "K"}};
    EXPECT_EQ(Load(2), "actual updated 2 Cloud");
    EXPECT_EQ(Finish(assets.Load({"news.txt", "Remote"}))->bytes, "news of the cloud");
}

TEST_F(CatalogTest, NeverKeepsADamagedCatalog) {
    // The first is JSON cut short, the second is whole JSON that is no catalog.
    for (const char* wrong : {R"({"files": [{"address)", R"({"error": "maintenance"})"}) {
        wrongCatalog = wrong;
        EXPECT_EQ(Load(2), "0 ") << wrong;
        EXPECT_TRUE(FilesIn(Folders::Persistent() + "/Catalogs").empty());
    }
    wrongCatalog = nullptr;
    EXPECT_EQ(Load(2), "actual updated 2 Near");

    WriteWhole(Folders::Persistent() + "/Catalogs/catalog_1.0.0_0_2.bin", "{\"files\": [");
    // The server's hash confirms 2, so the file is not fetched. Applying it fails, which deletes
    // it and clears the state, while the info still says 2.
    EXPECT_EQ(Load(2), "2 Near");
    EXPECT_EQ(Load(2), "actual updated 2 Near") << "it is fetched again";
}

TEST_F(CatalogTest, WaitsOnceForAServerThatKeepsSilent) {
    nearHas = silence;
    farHas = 5;
    build.ReceiveDataTimeoutMs = 500;
    EXPECT_EQ(Load(0), "actual updated 0 Far");
    // One request that near left unanswered and one to far.
    EXPECT_EQ(downloads, 2);
    DeleteFolder(Folders::Persistent() + "/Catalogs");
    EXPECT_EQ(Load(0), "actual updated 0 Far");
    EXPECT_EQ(downloads, 3) << "the near one is not asked again";
}

TEST_F(CatalogTest, IsLoadedByOneAtATime) {
    Task<CatalogState> first = catalog().LoadCatalog(1, false, 30);
    // Refused at once, so Finish plays no frame and the first load is still under way for the next
    // line too.
    EXPECT_FALSE(Finish(catalog().LoadCatalog(1, false, 30)).IsActual);
    EXPECT_FALSE(Finish(catalog().PreloadCatalogToBackgroundAsync(1)));
    first.Stop();
    EXPECT_EQ(Load(1), "actual updated 1 Near") << "one that was stopped does not lock the others out";
}

TEST_F(CatalogTest, IsBroughtUpToDateAtTheStart) {
    WriteWhole(folder / "assets/Configs/RemoteSettings/AddressableCatalogRemoteConfig.json",
               R"({"Platforms": [{"Platform": "standalone", "CatalogVersions": [{"ApplicationVersion": "1.0.0", "CatalogVersion": 3}]}]})");
    assets.AddCatalog("", R"({"groups": {}})");   // looks at the folder again
    container.Single<RemoteSettingsProvider>().As<IRemoteSettingsProvider>();
    container.Single<FontsController>();
    container.Single<RequiredBundlesLoader>();
    container.Single<AnalyticsController>();
    container.Single<AddressableCatalogController>();
    auto& controller = container.Get<AddressableCatalogController>();

    nearHas = farHas = none;
    Task<> first = controller.LoadActualCatalog(), second = controller.LoadActualCatalog();
    Finish(first);
    // Both calls waited for one and the same Update.
    EXPECT_TRUE(second.IsDone());
    EXPECT_TRUE(container.Get<RequiredBundlesLoader>().IsRequiredBundlesLoaded());
    EXPECT_FALSE(catalog().IsRemoteCatalogApplied());

    // Five seconds pass: the first background attempt has failed and the second is due after ten.
    // The 60 frames below add fifteen more, in which it finds version 3.
    for (int i = 0; i < 20; ++i) Frame(0.25);
    nearHas = 5;
    for (int i = 0; i < 60; ++i) Frame(0.25);
    EXPECT_EQ(catalog().CurrentCatalogInfo().CatalogVersion, 3) << "for the next start";
    EXPECT_FALSE(catalog().IsRemoteCatalogApplied());
}

TEST(AddressableCatalogRemoteConfig, TakesTheFirstThatFits) {
    AddressableCatalogRemoteConfig config;
    FromJson(R"({"Platforms": [{"Platform": "androidgles3", "CatalogVersions": [
                    {"ApplicationVersion": "1.2.3", "BuildNumber": 200, "CatalogVersion": 7},
                    {"ApplicationVersion": "1.2.3", "CatalogVersion": 4}]}]})",
             config);
    // Build 200 fits both entries and gets 7 because that one is listed first. Build 5 skips it
    // and falls to the entry without a build number, which takes any.
    EXPECT_EQ(config.GetCatalogVersion("AndroidGLES3", "1.2.3", 200), 7);
    EXPECT_EQ(config.GetCatalogVersion("AndroidGLES3", "1.2.3", 5), 4);
    EXPECT_EQ(config.GetCatalogVersion("AndroidGLES3", "1.2.4", 5), 0);
    EXPECT_EQ(config.GetCatalogVersion("IOS", "1.2.3", 5), 0);
}

}
