/*
 * Checks that an asset is loaded and announced once, however often it is asked for, and that a
 * failed load does not block the next try. The events are gathered in one string, with a space
 * after each key.
 */
#include "content/assets/AddressableAssetPreloader.h"
#include "content/ContentFixture.h"

namespace velmora {

namespace {

struct PreloaderTest : ContentFixture {
    PreloaderTest() {
        WriteWhole(folder / "assets/icons.json", "icons");
        assets.AddCatalog("", R"({"groups": {}})");   // looks at the folder again
        Listen<&PreloaderTest::OnPreload>(preloader.OnAssetPreloadEvent);
    }
    void OnPreload(const std::string& key) { preloaded += key + " "; }
    AddressableAssetPreloader preloader;
    std::string preloaded;
};

}

TEST_F(PreloaderTest, GivesAtOnceWhatItHasLoadedOnce) {
    EXPECT_FALSE(preloader.GetAssetByKey("icons"));
    EXPECT_EQ(log.errors, 1);
    Task<AssetRef> first = preloader.PreloadAsset("icons"), second = preloader.PreloadAsset("icons");
    AssetRef icons = Finish(first);
    ASSERT_TRUE(icons);
    EXPECT_EQ(Finish(second), icons);
    EXPECT_EQ(Finish(preloader.PreloadAsset("icons")), icons);
    EXPECT_EQ(preloader.GetAssetByKey("icons"), icons);
    // Three requests, one event: the second joined the running load and the third found it
    // finished.
    EXPECT_EQ(preloaded, "icons ");
}

TEST_F(PreloaderTest, TriesAgainWhatItCouldNotLoad) {
    EXPECT_FALSE(Finish(preloader.PreloadAsset("late")));
    EXPECT_FALSE(preloader.IsAssetLoaded("late"));
    WriteWhole(folder / "assets/late.json", "late");
    assets.AddCatalog("", R"({"groups": {}})");
    EXPECT_TRUE(Finish(preloader.PreloadAsset("late")));
    // The failed first try fired nothing.
    EXPECT_EQ(preloaded, "late ");
}

}
