/*
 * Runs a storm with a fixed wait and checks when a bolt and the glow are there, also after the
 * storm was switched off and on.
 */
#include "level/night/LightningRain.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

TEST_F(WidgetsFixture, AThunderstormFlashesAtOnceAndThenNowAndThen) {
    // Equal limits take the chance out of the wait. The curve ends at 0.5, so the glow goes out by
    // its time and not by its strength.
    Node& sky = Make(R"({"components": {"LightningRain": {"lightningGroup": "#bolts", "lightningPrefab": "#bolt", "lightningGlow": "#glow",
        "lightningGlowCurve": {"at": [0, 0.5], "to": [1, 0.5]}, "lightningIntervalMin": 3, "lightningIntervalMax": 3, "screenWidth": 40}},
        "children": [{"name": "glow"}, {"name": "bolts", "flow": "Free", "children": [{"name": "bolt", "active": false}]}]})");
    Node &glow = *sky.FindNode("glow"), &bolts = *sky.FindNode("bolts");
    // The hidden sample is a child of the group too, hence the one less.
    auto seen = [&] { return std::pair(bolts.Children().size() - 1, glow.IsActive()); };
    using Seen = std::pair<std::size_t, bool>;
    Frame();
    EXPECT_EQ(seen(), Seen(1, true));
    EXPECT_LE(std::abs(bolts.Children().back()->position.x), 40);
    Run(0.7);
    EXPECT_EQ(seen(), Seen(1, false)) << "the bolt stays for a second";
    Run(0.5);
    EXPECT_EQ(seen(), Seen(0, false));
    // 0.7 + 0.5 + 2 = 3.2 seconds have passed since the flash, more than the wait of 3.
    Run(2);
    EXPECT_EQ(seen(), Seen(1, true));
    sky.SetActive(false);
    sky.SetActive(true);
    Frame();
    EXPECT_EQ(seen(), Seen(0, false)) << "what was left is gone";
}

}
