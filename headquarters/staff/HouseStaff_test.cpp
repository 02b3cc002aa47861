/*
 * Lets Lily live for a while with a finished generator upstairs, then checks that she has climbed
 * to it and that a tap on her opens the speech bubble.
 */
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/TouchEventTrigger.h"
#include "headquarters/TestHouse.h"
#include "headquarters/staff/StaffUnitView.h"
#include "level/hud/BarkController.h"

namespace velmora {

TEST(HouseStaff, WalksUpTheStairsToWhatIsReady) {
    TemporaryFolder folder;
    HousePlayer player(folder / "");
    player.Pay({{"HQ_Floor2", 1}, {"HQ_DecorGen_Stage_1", 1}});
    player.house.ForceComplete(player.Thing("HQ_DecorGen_Stage"));

    Node& stage = player.game.Get<Scenes>().Stage();
    Node& staff = Templates::Make("widgets/HouseStaff", stage);
    Node& thing = stage.AddChild("HQ_DecorGen_Stage");
    Layout::Arrange(stage, {0, 0, 3600, 1760});
    thing.rect = {1820, 972, 320, 290};
    const Ref<StaffUnitView> lily = staff.Find<StaffUnitView>();
    const float downstairs = lily->Spot().y;
    player.Play(8);
    EXPECT_LT(lily->Spot().y, downstairs - 300);
    // She comes from the left of its centre, 1820 + 160 = 1980, so Live sends her to the left
    // edge. Go ends by setting the exact spot, which is why equality can be asked for.
    EXPECT_EQ(lily->Spot().x, 1820) << "beside it";

    const Ref<BarkBubble> speech = staff.Find<BarkBubble>();
    EXPECT_FALSE(speech->IsActive());
    lily->touch->PointerClickEvent();
    EXPECT_TRUE(speech->IsActive());
}

}
