/*
 * Runs Assets against real files in a temporary folder and a local server. The fixture writes
 * three files and a catalog with two groups, and turns the coroutines Load and Download into plain
 * calls by driving workers and tasks until they are done. Tests replace `assets` where they need a
 * fresh run over the same cache.
 */
#include "engine/asset/Assets.h"
#include "engine/file/Digest.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/net/Http.h"
#include "engine/net/LocalServer.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

class AssetsTest : public testing::Test, public Object {
protected:
    AssetsTest() {
        container.Single<Http>();
        WriteWhole(folder / "assets/sounds/coin.json", "coin");
        WriteWhole(folder / "assets/sounds/bell.json", "bell");
        WriteWhole(folder / "assets/fonts/title.ttf", "font");
        WriteWhole(folder / "assets/catalog.json", R"({"groups": {"shop": ["sounds/coin", "fonts/"], "season": []}})");
        assets = std::make_unique<Assets>(folder / "assets", folder / "cache");
    }

    AssetRef Load(AssetKeys keys) {
        Finish(BeginLoad(std::move(keys)));
        // Moved out, so that the fixture holds no reference and a later load has to read the file
        // again.
        return std::move(asset);
    }
    bool Download(AssetKeys keys) {
        Finish(BeginDownload(std::move(keys)));
        return isDownloaded;
    }

    TemporaryFolder folder;
    Container container;
    std::unique_ptr<Assets> assets;
    std::vector<float> progress;
    void CountChanges() { Listen<&AssetsTest::OnChange>(assets->OnCatalogsChanged); }
    int changes = 0;

private:
    void OnChange() { ++changes; }
    Task<> BeginLoad(AssetKeys keys) { asset = co_await assets->Load(std::move(keys)); }
    Task<> BeginDownload(AssetKeys keys) {
        isDownloaded = bool(co_await assets->Download(std::move(keys), [this](float p) { progress.push_back(p); }));
    }
    static void Finish(Task<> task) {
        // A load may wait several times, for a transfer and then for a worker, so both steps
        // repeat until the task is done.
        while (!task.IsDone()) {
            Background::WaitForAll();
            Tasks::Update();
        }
    }

    AssetRef asset;
    bool isDownloaded = false;
};

std::string CatalogLine(const std::string& address, const std::string& content) {
    return R"({"address": ")" + address + R"(", "size": )" + std::to_string(content.size()) + R"(, "sha256": ")" + ToHex(Sha256(content)) +
           "\"}";
}

}

TEST_F(AssetsTest, FindWhatStandsInTheFolder) {
    struct Case {
        AssetKeys keys;
        std::vector<std::string> found;
    };
    // Results follow the order of the index, not of the group: "shop" names the coin first, but
    // the font is found first. "Remote" is no key at all while nothing is remote, and "sounds"
    // lacks its slash.
    for (const Case& c :
         {Case{"sounds/coin.json", {"sounds/coin.json"}}, Case{"sounds/coin", {"sounds/coin.json"}},
          Case{"sounds/", {"sounds/bell.json", "sounds/coin.json"}}, Case{"shop", {"fonts/title.ttf", "sounds/coin.json"}},
          Case{{"shop", "sounds/"}, {"sounds/coin.json"}}, Case{{"shop", "Remote"}, {}}, Case{"season", {}}, Case{"sounds", {}}})
        EXPECT_EQ(assets->Find(c.keys), c.found) << c.keys.all[0];
    EXPECT_TRUE(assets->Has("season"));
    EXPECT_FALSE(assets->Has("sounds"));
    EXPECT_TRUE(Download("season")) << "a known group without files is complete";
    EXPECT_FALSE(Download("unknown"));
}

TEST_F(AssetsTest, AreSharedByAllWhoLoadThem) {
    AssetRef coin = Load("sounds/coin");
    ASSERT_TRUE(coin);
    EXPECT_EQ(coin->bytes, "coin");
    EXPECT_EQ(assets->LoadNow("sounds/coin.json"), coin);
    // Keys are looked up in the index and not used as paths, so a path that leads to a real file
    // still finds nothing.
    for (const char* bad : {"", "sounds/none", "/etc/hostname", "../assets/sounds/coin.json", "sounds/../sounds/coin.json"}) {
        EXPECT_FALSE(Load(bad)) << bad;
        EXPECT_FALSE(assets->LoadNow(bad)) << bad;
    }
}

TEST_F(AssetsTest, ArriveWholeFromElsewhere) {
    std::string newCoin(200000, 'c'), sky = "sky";
    std::atomic<int> asked = 0;
    LocalServer server{{{"new/coin", [&](const std::string&) { return ++asked, LocalServer::Reply(newCoin); }},
                        {"new/sky", [&](const std::string&) { return LocalServer::Reply(sky); }},
                        {"new/forged", [&](const std::string&) { return LocalServer::Reply("forged"); }}}};
    assets->toUrl = [&](const std::string& address) { return server / "new/" + address.substr(address.rfind('/') + 1); };
    // The address "sounds/coin" equals the folder's "sounds/coin.json" without its ending, so both
    // answer to one key, the catalog's first.
    ASSERT_TRUE(assets->AddCatalog("main", "{\"files\": [" + CatalogLine("sounds/coin", newCoin) + "," + CatalogLine("sky", sky) + "," +
                                               CatalogLine("forged", "honest") + R"(], "groups": {"event": ["sky", "sounds/coin"]}})"));

    EXPECT_EQ(Load("sounds/coin")->bytes, "coin") << "what came with the game serves until the new one is here";
    // 200000 bytes of coin and 3 of sky; the old coin is in the group too, but needs no download.
    EXPECT_EQ(assets->DownloadSize("event"), 200003);
    EXPECT_TRUE(Download("event"));
    EXPECT_EQ(progress.back(), 1);
    EXPECT_EQ(assets->DownloadSize("event"), 0);
    EXPECT_EQ(Load("sounds/coin")->bytes, newCoin);
    EXPECT_EQ(Load({"sounds/coin", "Local"})->bytes, "coin");
    EXPECT_TRUE(Download("event"));
    EXPECT_EQ(asked, 1);

    // One byte in place of three: the size alone shows that the file must come again.
    WriteWhole(folder / ("cache/" + ToHex(Sha256(sky))), "s");
    EXPECT_TRUE(Download("event"));
    EXPECT_EQ(Load("sky")->bytes, sky) << "a damaged file is fetched again";

    // "forged" and "honest" both have six letters, so only the sha256 tells them apart. The
    // refused file is deleted, which leaves coin and sky in the cache.
    EXPECT_FALSE(Load("forged"));
    EXPECT_EQ(FilesIn(folder / "cache").size(), 2u);

    assets->RemoveCatalog("main");
    EXPECT_EQ(Load("sounds/coin")->bytes, "coin");
    EXPECT_FALSE(assets->Has("event"));
}

TEST_F(AssetsTest, LeaveTheCacheWhenTheyWereNotUsedForLong) {
    const std::string files[] = {std::string(600, 'a'), std::string(600, 'b'), std::string(600, 'c')};
    LocalServer server{{{"0", [&](const std::string&) { return LocalServer::Reply(files[0]); }},
                        {"1", [&](const std::string&) { return LocalServer::Reply(files[1]); }},
                        {"2", [&](const std::string&) { return LocalServer::Reply(files[2]); }}}};
    // Stands for a new run of the game: nothing is marked as used, but the cache folder keeps its
    // files.
    auto start = [&] {
        assets = std::make_unique<Assets>(folder / "assets", folder / "cache");
        assets->mostCachedBytes = 1000;
        assets->toUrl = [&](const std::string& address) { return server / address; };
        assets->AddCatalog("main", "{\"files\": [" + CatalogLine("0", files[0]) + "," + CatalogLine("1", files[1]) + "," +
                                       CatalogLine("2", files[2]) + "]}");
    };
    start();
    EXPECT_TRUE(Download("0") && Download("1"));
    EXPECT_EQ(assets->DownloadSize("0"), 0) << "this run needs both";

    start();
    assets->MarkUsed("0");
    // Listening starts after the catalog is in, so the one change counted is the dropping.
    CountChanges();
    // Three files make 1800 bytes. "0" is marked and "2" was just asked for, so only "1" goes, and
    // the 1200 left remain above the limit.
    EXPECT_TRUE(Download("2"));
    EXPECT_EQ(assets->Find("Remote", true), (std::vector<std::string>{"0", "2"}));
    EXPECT_EQ(changes, 1);
}

TEST_F(AssetsTest, ServeWhoeverReadsFilesByName) {
    TemporaryAssets ofTheGame;
    WriteWhole(ofTheGame / "scenes/Lobby.json", "old");
    std::string player = Folders::Persistent();
    Folders::SetPersistent(folder / "data");
    LocalServer server{{{"scenes/Lobby.json", [](const std::string&) { return LocalServer::Reply("new"); }}}};
    // The new instance sets Folders::findNewer before the fixture's old one is destroyed; the old
    // one leaves it alone, as its isOfTheGame is false.
    assets = std::make_unique<Assets>();
    assets->toUrl = [&](const std::string& address) { return server / address; };
    assets->AddCatalog("main", "{\"files\": [" + CatalogLine("scenes/Lobby.json", "new") + "]}");
    EXPECT_EQ(ReadWhole(Folders::AssetFile("scenes/Lobby.json")), "old");
    EXPECT_TRUE(Download("scenes/Lobby"));
    EXPECT_EQ(ReadWhole(Folders::AssetFile("scenes/Lobby.json")), "new");
    // The destructor takes the function away, and reading by name falls back to the game's file.
    assets.reset();
    EXPECT_EQ(ReadWhole(Folders::AssetFile("scenes/Lobby.json")), "old");
    Folders::SetPersistent(player);
}

TEST_F(AssetsTest, RefuseACatalogThatCannotBeTrusted) {
    // Broken JSON, no object, neither field, no sha256, and a path in place of the sha256.
    for (const char* bad : {"{", "[]", R"({"error": "maintenance"})", R"({"files": [{"address": "a"}]})",
                            R"({"files": [{"address": "a", "sha256": "../../player/save.dat"}]})"}) {
        EXPECT_FALSE(assets->AddCatalog("main", bad)) << bad;
        EXPECT_FALSE(assets->Has("a"));
    }
}

}
