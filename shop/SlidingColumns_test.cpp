/*
 * Checks one step of a row with three columns, two of them visible: the first is gone, the third
 * is seen, and taps stay unread for a moment.
 */
#include "shop/SlidingColumns.h"
#include "engine/Loop.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "shop/TestShop.h"

namespace velmora {

TEST(SlidingColumns, ShowTheNextAndForgetTheFirst) {
    TestShop game;
    SlidingColumns& row = game.Get<Scenes>().Stage().AddChild().Add<SlidingColumns>();
    auto stand = [&] {
        std::string all;
        for (Node* column : row.node->Children())
            all += Format("{0} at {1}{2}, ", column->name, column->position.x, column->alpha > 0 ? "" : " unseen");
        return all;
    };
    row.Begin(2);
    for (const char* name : {"tea", "cake", "jam"}) row.Add().name = name;
    EXPECT_EQ(stand(), "tea at -210, cake at 210, jam at 630 unseen, ");
    Task<> moving = row.MoveOn();
    // One second outlasts the slide of 0.43 seconds, but not the unread moment that begins when
    // the slide ends.
    game.Run(1);
    EXPECT_TRUE(moving.IsDone());
    EXPECT_EQ(stand(), "cake at -210, jam at 210, ");
    EXPECT_TRUE(row.IsUnread()) << "who still taps meant the tea";
    game.Run(1);
    EXPECT_FALSE(row.IsUnread());
}

}
