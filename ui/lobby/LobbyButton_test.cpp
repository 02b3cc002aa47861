/*
 * Checks with a made-up gift button that the dot follows HasPresent and that a second press during
 * an answer is dropped.
 */
#include "ui/lobby/LobbyButton.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

namespace {

struct GiftButton : LobbyButton {
    Task<> Answer() override {
        // Keeps the answer open for a second, so that the second tap falls within it.
        co_await Seconds(1);
        ++taken;
        isReady = false;
    }
    bool HasPresent() override { return isReady; }
    bool isReady = false;
    int taken = 0;
};

}

TEST_F(WidgetsFixture, ALobbyButtonShowsItsDotWhileSomethingNewWaits) {
    ComponentTypes::Add<GiftButton>();
    Node& place = Make(R"({"template": "widgets/LobbyButton", "name": "gift", "data": {"icon": "🎁"}, "components": {"GiftButton": {}}})");
    Ref<GiftButton> gift = place.Get<GiftButton>();
    Ref<Node> dot = place.FindNode("dot");
    EXPECT_FALSE(dot->IsActive());
    gift->isReady = true;
    // The dot is looked at once a second, so a shorter wait could miss the change.
    Run(1.1);
    EXPECT_TRUE(dot->IsActive());
    for (int finger = 0; finger < 2; ++finger) EXPECT_TRUE(TapByName(scenes.Stage(), "gift"));
    // Outlasts the one-second answer, which would count to two if both taps were taken.
    Run(1.1);
    EXPECT_EQ(gift->taken, 1) << "the second press came while the first was answered";
    EXPECT_FALSE(dot->IsActive());
}

}
