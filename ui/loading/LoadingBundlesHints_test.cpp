/*
 * Checks with two hints that they alternate, and that switching the component off and on goes on
 * with the next one.
 */
#include "ui/loading/LoadingBundlesHints.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(LoadingBundlesHints, FollowEachOtherAndGoOnWhereTheyStopped) {
    TemporaryAssets folder;
    WriteWhole(folder / "texts/English/hints.json", R"({"Bundles/LoadingScreen/Replica1": "a", "Bundles/LoadingScreen/Replica2": "b"})");
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    container.Single<Scenes>();
    auto& hints = Templates::MakeView<LoadingBundlesHints>(container.Get<Scenes>().Kept());
    std::string shown;
    auto run = [&](int seconds) {
        // An eighth of a second is exact in binary, so the frames add up without rounding.
        for (int frame = 0; frame < seconds * 8; ++frame) Loop::Frame(1 / 8.0);
        shown += hints.node->FindNode("HintsText")->box.text;
    };
    // Looks after 1, 6 and 11 seconds, each a second past a change, and finds "a", "b" and "a".
    for (int seconds : {1, 5, 5}) run(seconds);
    hints.SetActive(false);
    hints.SetActive(true);
    run(1);
    EXPECT_EQ(shown, "abab");
}

}
