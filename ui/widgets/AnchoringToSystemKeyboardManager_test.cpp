/*
 * Checks how far a bar is lifted, and whether a hint shows, as the keyboard's height and the focus
 * change.
 */
#include "ui/widgets/AnchoringToSystemKeyboardManager.h"
#include "engine/ui/InputField.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

TEST_F(WidgetsFixture, WhatIsAnchoredToTheKeyboardStandsAboveIt) {
    Node& screen = Make(R"({"flow": "Stack", "size": [1920, 1080], "components": {"AnchoringToSystemKeyboardManager": [
        {"movedUI": "#bar", "yOffset": 40}, {"movedUI": "#hint", "isDisabledWhenDontShowKeyboard": true}]}, "children": [
        {"name": "bar", "at": [0.5, 1, 0, -40], "size": [500, 100]}, {"name": "hint", "at": [0, 0, 0, 0], "size": [50, 50]},
        {"name": "field", "components": {"InputField": {}}}]})");
    Node &bar = *screen.FindNode("bar"), &hint = *screen.FindNode("hint");
    // The bar's foot lies at 1040, exactly its offset of 40 above the screen's, so it moves by the
    // full height of the keyboard. A height of 0 while writing stands for a device with keys: the
    // bar stays, but the hint shows.
    struct {
        float covered;
        bool isWriting;
        float moved;
    } cases[] = {{0, false, 0}, {0, true, 0}, {600, true, -600}, {700, true, -700}, {700, false, 0}};
    for (const auto& [covered, isWriting, moved] : cases) {
        container.Get<SystemKeyboard>().Covered = covered;
        if (isWriting) screen.Find<InputField>()->Focus();
        else InputField::Leave({});
        // The late update of this frame places both.
        Frame();
        EXPECT_EQ(bar.position.y, moved) << covered;
        EXPECT_EQ(hint.IsActive(), isWriting) << covered;
    }
}

}
