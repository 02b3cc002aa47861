/*
 * Tests the loading screen against real template files in a temporary folder, with a container
 * that holds the services it asks for. The fixture writes three skins and offers a skin list that
 * also names one without a template. The tests run frames by hand, so fades, downloads and bar
 * movement advance only when a test says so.
 */
#include "ui/loading/LoadingScreen.h"
#include "content/ContentFixture.h"
#include "engine/Loop.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Scenes.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Templates.h"
#include "state/conditions/ConditionProvider.h"
#include "state/conditions/ConditionTags.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/TestProgress.h"
#include "ui/loading/GdprLoadingScreenView.h"
#include "ui/loading/LoadingScreenSkinDataSet.h"

using namespace velmora;

namespace {

// The order matters: Palermo fits Snow first, but its condition is not met, so Beach gets it.
// Nowhere has no template on purpose, and the second Snow entry, without conditions, serves
// Helsinki.
LoadingScreenSkinDataSet Skins() {
    LoadingScreenSkinDataSet skins;
    const ConditionData never{.type = "Misc", .subtype = "DateTime"};
    skins.skinDataList = {{"Snow", {"Palermo"}, {{{never}}}}, {"Beach", {"Regrata", "Palermo"}}, {"Nowhere", {"Atlantis"}}, {"Snow", {"Helsinki"}}};
    return skins;
}

struct LoadingScreenTest : testing::Test {
    LoadingScreenTest() {
        // Plans are dropped before and after each test, because each one writes its templates into
        // a temporary folder of its own.
        ForgetPlans();
        for (const char* skin : {"default", "Beach", "Snow"})
            WriteWhole(assets / (std::string("loading/") + skin + ".json"),
                       Format(R"({"name": "{0}", "components": {"LoadingScreenView": {}}})", skin));
        content.emplace(assets / "", assets / "cache");
        game.container.Single(*content);
        game.container.Single(network).As<INetworkInfoProvider>();
        game.container.Single<Http>();
        game.container.Single<NetworkController>();
        game.container.Single<BundlesController>();
        game.container.Single(skins);
        game.container.Single<Scenes>();
        game.container.Single<LoadingScreen>();
        game.container.Single<TimeController>();
        game.container.Single<ConditionTagManager>();
        game.container.Single<ConditionProvider>();
    }
    ~LoadingScreenTest() override { ForgetPlans(); }

    // The chosen view stays switched on after Hide and only its container goes off, so an empty
    // name tells that the fade has ended.
    std::string ShownSkin() {
        for (Ref<LoadingScreenView>& view : game.container.Get<Scenes>().Kept().FindAll<LoadingScreenView>())
            if (view->node->IsActive()) return view->node->name;
        return "";
    }

    TemporaryAssets assets;
    std::optional<Assets> content;
    TestNetwork network;
    ApplicationConfig<LoadingScreenSkinDataSet> skins{Skins()};
    // Declared last and so destroyed first, while the content, network and skins handed to its
    // container still exist.
    TestProgress game;
};

}

TEST_F(LoadingScreenTest, HasTheSkinOfItsSceneUntilItIsHidden) {
    LogRecorder log;
    LoadingScreen& screen = game.container.Get<LoadingScreen>();
    // No view exists before the first Show; the call must simply do nothing.
    screen.SetProgress(0.5f);
    for (auto [scene, skin] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Palermo", "Beach"}, {"OldNewYork", "default"}, {"Atlantis", "default"}}) {
        screen.Show(scene);
        // GameScene alone would get the default, so Beach staying in place proves that a second
        // Show keeps the skin.
        screen.Show("GameScene");
        EXPECT_EQ(ShownSkin(), skin);
        screen.Hide();
        EXPECT_FALSE(screen.IsVisible());
    }
    // Atlantis asks for Nowhere, whose template can't be built: one error is logged and the
    // default is shown.
    EXPECT_EQ(log.errors, 1) << "a skin that is missing";
    // One second in all, well past the fade of 0.25.
    for (int i = 0; i < 10; ++i) Loop::Frame(0.1);
    EXPECT_EQ(ShownSkin(), "");
}

TEST_F(LoadingScreenTest, FetchesASkinForTheNextTime) {
    LocalServer server{{{"snow", [](const std::string&) { return LocalServer::Reply("snow"); }}}};
    content->toUrl = [&](const std::string& address) { return server / address; };
    // The catalog has a group named Snow, so the skin's own id is the key to download, not the
    // path of its template.
    content->AddCatalog("main", ContentFixture::CatalogOf({{"snow", "snow"}}, R"("Snow": ["loading/Snow", "snow"])"));
    LoadingScreen& screen = game.container.Get<LoadingScreen>();
    // Helsinki fits the last Snow entry; this call starts the download and settles for the
    // default.
    screen.Show("Helsinki");
    EXPECT_EQ(ShownSkin(), "default");
    while (content->DownloadSize("Snow") > 0) ContentFixture::Frame();
    EXPECT_EQ(ShownSkin(), "default") << "not while it shows";
    screen.Hide();
    // A skin is chosen only when the screen goes from hidden to visible, hence the Hide before it.
    screen.Show("Helsinki");
    EXPECT_EQ(ShownSkin(), "Snow");
}

TEST_F(LoadingScreenTest, ItsBarFollowsSmoothlyAndStartsAnew) {
    LoadingScreen& screen = game.container.Get<LoadingScreen>();
    screen.Show("GameScene");
    // Clamped to 1. One frame of 0.1 seconds should then bring the bar to about 0.5, between the
    // two bounds below.
    screen.SetProgress(1.7f);
    Loop::Frame(0.1);
    EXPECT_GT(screen.DisplayedProgress(), 0.1f);
    EXPECT_LT(screen.DisplayedProgress(), 0.9f);
    for (int i = 0; i < 20; ++i) Loop::Frame(0.1);
    EXPECT_TRUE(screen.IsBarFull());
    // Going back is not smoothed, so the value is exact without a frame in between.
    screen.SetProgress(0.3f);
    EXPECT_EQ(screen.DisplayedProgress(), 0.3f);
    screen.Hide();
    screen.Show("GameScene");
    EXPECT_EQ(screen.DisplayedProgress(), 0);
}

TEST_F(LoadingScreenTest, TheFirstBarCreepsOnButIsFullOnlyAtTheEnd) {
    auto& view = Templates::MakeView<GdprLoadingScreenView>(game.container.Get<Scenes>().Kept());
    view.SetProgress(0.5f, true);
    // Ten seconds, while the creep from 0.5 to its limit of 0.6 takes two at 0.05 a second.
    for (int i = 0; i < 100; ++i) Loop::Frame(0.1);
    EXPECT_FLOAT_EQ(view.DisplayedProgress(), 0.6f);
    // The limit is now 0.98 and not 1.05, so the bar can't look full however long it waits.
    view.SetProgress(0.95f);
    for (int i = 0; i < 100; ++i) Loop::Frame(0.1);
    EXPECT_FALSE(view.IsVisualProgressComplete());
    view.SetProgress(1);
    for (int i = 0; i < 10; ++i) Loop::Frame(0.1);
    EXPECT_TRUE(view.IsVisualProgressComplete());
}
