/*
 * Runs the bundle classes against a local server whose replies can be cut short, forged or
 * withheld. The fixture counts requests and collects the announced keys, so a test can tell a real
 * fetch from an answer out of memory. Tests drive tasks by hand with Finish, Frame or
 * Tasks::Update, and compare the heard strings to check both which events came and their order.
 */
#include "content/ContentFixture.h"
#include "content/bundles/BundledFeaturesController.h"
#include "content/bundles/IBundledFeatureModel.h"
#include "content/bundles/RequiredBundlesOfOptionalFeaturesLoader.h"

namespace velmora {

namespace {

struct BundlesTest : ContentFixture {
    BundlesTest() {
        Listen<&BundlesTest::OnDownload>(bundles.OnBundleDownloadEvent);
        assets.toUrl = [this](const std::string& address) { return server / address; };
        // The server answers "forged" where the catalog expects "honest". Both have six letters,
        // so the length cannot give the difference away. "gone" is in the catalog but has no entry
        // on the server.
        assets.AddCatalog("main",
                          CatalogOf({{"hotel", hotel}, {"forged", "honest"}, {"gone", "gone"}, {"silent1", "1"}, {"silent2", "2"}}));
    }
    void OnDownload(const std::string& key) { arrived += key + " "; }

    std::string hotel = std::string(300000, 'h');
    std::atomic<int> asked = 0, silent = 0;
    std::atomic<bool> isCut = false;
    // Declared after the strings and counters that its handlers use, so it is destroyed before
    // them.
    LocalServer server{{{"hotel",
                         [this](const std::string&) {
                             ++asked;
                             std::string reply = LocalServer::Reply(hotel);
                             // The catalog expects 300000 bytes of content, so a reply of 100000
                             // characters, headers included, is always too short.
                             return isCut ? reply.substr(0, 100000) : reply;
                         }},
                        {"forged", [](const std::string&) { return LocalServer::Reply("forged"); }},
                        {"silent1", [this](const std::string&) { return ++silent, std::string(); }},
                        {"silent2", [this](const std::string&) { return ++silent, std::string(); }}}};
    BundlesController& bundles = container.Get<BundlesController>();
    std::string arrived;
};

/// What a screen hears of its download.
struct Watcher : Object {
    explicit Watcher(DownloadBundlesListener& listener) {
        Listen<&Watcher::OnStart>(listener.StartEvent);
        Listen<&Watcher::OnProgress>(listener.ProgressEvent);
        Listen<&Watcher::OnComplete>(listener.CompleteEvent);
    }
    void OnStart() { heard += "start "; }
    void OnProgress(float progress) {
        // Only the two ends are noted, since the number of steps between them depends on how the
        // data arrives.
        if (progress == 0 || progress == 1) heard += std::to_string(int(progress)) + " ";
    }
    void OnComplete(const BundleErrorInfo& error) { heard += Format("{0} ", error.ErrorType); }
    std::string heard;
};

struct Model : IBundledFeatureModel {
    bool IsInitialized() const override { return isInitialized; }
    std::string RequiredBundleGroupKey() const override { return group; }
    void Start() override { heard += "start "; }
    void Pause() override { heard += "pause "; }
    bool isInitialized = true;
    std::string group, heard;
};

}

TEST_F(BundlesTest, AreFetchedOnceAndAnnounced) {
    EXPECT_EQ(bundles.GetDownloadSize("hotel"), 300000);
    EXPECT_EQ(bundles.GetDownloadSize("unknown"), -1);
    EXPECT_FALSE(bundles.IsBundlesForKeyDownloaded("hotel"));
    EXPECT_TRUE(Finish(bundles.DownloadBundlesForKeyAsync("hotel")));
    // The second call is answered from memory, so the server is still asked once and the key
    // announced once.
    EXPECT_TRUE(Finish(bundles.DownloadBundlesForKeyAsync("hotel")));
    EXPECT_TRUE(bundles.IsBundlesAlreadyDownloaded("hotel"));
    EXPECT_EQ(arrived, "hotel ");
    EXPECT_EQ(asked, 1);
    // The unknown key fails first and ends the sequence, so "forged" is not tried and a single
    // error is logged.
    EXPECT_FALSE(Finish(bundles.DownloadBundlesForKeysAsync({"unknown", "forged"})));
    EXPECT_EQ(log.errors, 1) << log.text;

    assets.ClearCache();
    // The remembered key must not outlive the cleared cache.
    EXPECT_FALSE(bundles.IsBundlesForKeyDownloaded("hotel"));
}

TEST_F(BundlesTest, NeverKeepACutDownload) {
    isCut = true;
    EXPECT_FALSE(Finish(bundles.DownloadBundlesForKeyAsync("hotel")));
    EXPECT_TRUE(FilesIn(folder / "cache").empty());
    isCut = false;
    // A failed download is not marked as here, so the same key can be fetched again.
    EXPECT_TRUE(Finish(bundles.DownloadBundlesForKeyAsync("hotel")));
}

// The two silent downloads take both permits, and "hotel" has to wait for one of them.
TEST_F(BundlesTest, AreFetchedTwoAtATimeAndWithinTheirTime) {
    Task<bool> first = bundles.DownloadBundlesForKeyAsync("silent1");
    Task<bool> second = bundles.DownloadBundleForKeyWithTimeLimitAsync("silent2", 5, [](float) { ADD_FAILURE(); });
    Task<bool> third = bundles.DownloadBundlesForKeyAsync("hotel");
    while (silent < 2) Tasks::Update();
    EXPECT_FALSE(second.IsDone());
    Clock::Advance(5);
    Tasks::Update();
    EXPECT_TRUE(second.IsDone());
    // The second caller has given up after 5 seconds, but its download goes on and keeps its
    // permit, so the third still waits and the server has not been asked for "hotel".
    EXPECT_FALSE(third.IsDone());
    EXPECT_EQ(asked, 0);
    // Stopping the first download gives its permit back, which lets the third begin.
    first.Stop();
    while (!third.IsDone()) Tasks::Update();
    EXPECT_EQ(asked, 1);
}

TEST_F(BundlesTest, TellTheirListenerOfEachEnd) {
    struct {
        const char *key, *heard;
    } cases[] = {{"hotel", "start 0 1 None "},
                 {"forged", "start 0 FileContentError "},
                 {"gone", "start 0 NetworkError "},
                 {"unknown", "start 0 GetAssetError "}};
    for (const auto& [key, heard] : cases) {
        DownloadBundlesListenerRef listener = bundles.CreateBundlesListener(key, {}, true);
        Watcher watcher(*listener);
        listener->StartLoadBundle();
        // A second start during a download is ignored, so "start 0" is heard once. The end is not
        // heard yet, because Run waits for the next frame.
        listener->StartLoadBundle();
        EXPECT_EQ(watcher.heard, "start 0 ") << key;
        while (!listener->IsDownloadCompleted()) Frame();
        EXPECT_EQ(watcher.heard, heard) << key;
    }
}

// One listener serves both rounds: the first fails on a cut reply, the second succeeds. Starting
// again has to clear the old error at once, before the new result is known.
TEST_F(BundlesTest, AreFetchedAgainForAListenerThatFailed) {
    isCut = true;
    DownloadBundlesListenerRef listener = bundles.CreateBundlesListener("hotel", {}, true);
    Watcher watcher(*listener);
    for (bool cut : {true, false}) {
        isCut = cut;
        listener->StartLoadBundle();
        EXPECT_FALSE(listener->ErrorInfo().IsError());
        while (!listener->IsDownloadCompleted()) Frame();
        EXPECT_EQ(listener->IsAlreadyDownloaded(), !cut);
    }
    EXPECT_EQ(watcher.heard, "start 0 NetworkError start 0 1 None ");
}

// Without a configuration the loader fails, while an empty list counts as loaded. One missing
// bundle among several is enough for a failure.
TEST_F(BundlesTest, OfOptionalFeaturesAreAllNeeded) {
    RequiredBundlesOfOptionalFeaturesLoader loader;
    EXPECT_FALSE(Finish(loader.LoadBundles())) << "nobody says what is needed";
    struct {
        const char* keys;
        bool isLoaded;
    } cases[] = {{"[]", true}, {R"(["hotel", "gone"])", false}, {R"(["hotel"])", true}};
    for (const auto& [keys, isLoaded] : cases) {
        WriteWhole(folder / "assets/Configs/RequiredBundlesOfOptionalFeaturesConfig.json", Format(R"({"requiredBundleKeys": {0}})", keys));
        assets.AddCatalog("", R"({"groups": {}})");   // looks at the folder again
        EXPECT_EQ(Finish(loader.LoadBundles()), isLoaded) << keys;
    }
}

// Follows three models: one needs no content, one waits for "hotel", and one wants the same group
// but is initialized later.
TEST_F(BundlesTest, LetFeaturesRunOnlyWithTheirContent) {
    Model free, event, late;
    event.group = late.group = "hotel";
    late.isInitialized = false;
    // The models are registered before the controller is built, because its constructor listens to
    // the models it finds and updates them at once.
    for (Model* model : {&free, &event, &late}) container.Single(*model).As<IBundledFeatureModel>();
    isCut = true;
    container.Single<BundledFeaturesController>();
    container.Get<BundledFeaturesController>();
    EXPECT_EQ(free.heard, "start ");
    while (asked < 1 || log.errors < 1) Frame();
    late.isInitialized = true;
    late.OnInitialized();
    // One pause each: the update that late sets off passes over event again, which is already
    // paused and hears nothing more.
    EXPECT_EQ(event.heard + late.heard, "pause pause ") << "a failed download is no content";

    isCut = false;
    // Going offline and back raises the event that drops the failed task, so the group is
    // downloaded again.
    network.Set(false);
    network.Set(true);
    while (arrived.empty()) Frame();
    EXPECT_EQ(event.heard + late.heard, "pause start pause start ");
    event.group = "forged";
    event.OnBundleGroupChanged();
    // The new group is not here, so a running model is paused although its former content still
    // is.
    EXPECT_EQ(event.heard, "pause start pause ");
}

}
