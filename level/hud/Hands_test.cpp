#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "level/hud/TestStage.h"
#include "level/people/Servant.h"
#include "level/stations/Item.h"

using namespace velmora;

struct Hands : TestStage {};

TEST_F(Hands, ShowWhatTheBellboyCarriesAndThrowItAway) {
    Begin({.Gold = 30, .NoTrash = true});
    Node& bellboy = Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy", "look": "bellboy"}})");
    Frame();
    auto& servant = *bellboy.Get<Servant>();
    for (const char* key : {"juice", "coffee"}) {
        Node& item = *ItemType(key).Instantiate(hotel);
        item.Add<PooledObject>();
        EXPECT_TRUE(servant.PickUpItem(item));
    }
    Run(0.8);
    SavePicture("hands");
    Node& left = *stage->node->FindNode("leftPos");
    EXPECT_EQ(left.box.sprite, "pictures/items/juice");

    stage->node->FindNode("leftButton")->Get<Button>()->Click();
    Run(0.1);
    EXPECT_EQ(left.box.sprite, "pictures/items/coffee") << "the other hand's thing moves up";
    EXPECT_FALSE(stage->node->FindNode("rightPos")->IsActive());
    EXPECT_FALSE(Objectives().NoTrash.IsComplete());
}
