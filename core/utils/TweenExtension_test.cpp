/*
 * Checks where a plate ends up when the tween that hides it is completed at once.
 */
#include "core/utils/TweenExtension.h"
#include "engine/object/Node.h"
#include "engine/object/Owned.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(TweenExtension, HidesAPlateByTwiceItsWidthInAnyDirection) {
    auto plate = Make<Node>("plate");
    plate->rect = {0, 0, 300, 80};
    plate->position = {10, 20};
    HideUIObject(plate.get(), {0, 1}, 0.3f).Play().Complete();
    // The distance comes from the width even when moving along y: 20 + 2 * 300 = 620.
    EXPECT_EQ(plate->position, (Vec2{10, 620}));
}

}
