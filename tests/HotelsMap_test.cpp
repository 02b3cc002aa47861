#include "engine/ui/Pointer.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelMapsWindow.h"
#include "state/progress/IProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

struct HotelsMapTest : StartedGame {
    void GoTo(std::string_view hotel) {
        windows.ShowWindow<HotelMapsWindow>("test");
        Frames(7);
        ASSERT_TRUE(TapByName(scenes.Stage(), hotel));
        Frames(4);
    }
    ActivityBlocker alone{"test"};   // nothing pops up
    std::string Hotel() { return game.Get<SceneStateProvider>().GetLoadedHotelScene(); }
    IProgressStrategy& Progress() { return game.Get<IProgressControllerFacade>().CurrentProgress(); }
    HotelMapsSaveProvider& map = game.Get<HotelMapsSaveProvider>();
    WindowManager& windows = game.Get<WindowManager>();
};

TEST_F(HotelsMapTest, LeadsIntoTheNextHotelAndBackWithoutARestart) {
    GoTo("Regrata");
    EXPECT_EQ(Hotel(), "OldNewYork") << "it is still locked";
    EXPECT_TRUE(windows.CurrentWindow<HotelMapsWindow>());
    EXPECT_TRUE(TapByName(scenes.Stage(), "OldNewYork"));

    Progress().DebugSetLevel({0, 0, 10});
    GoTo("Regrata");
    EXPECT_EQ(Hotel(), "Regrata");
    EXPECT_EQ(Progress().CurrentLevelId(), LevelId(0, 1, 0));
    EXPECT_TRUE(windows.IsFree());
    EXPECT_EQ(map.LastShownUnlockedCoreHotelAnimationLocationName(), "Regrata");

    GoTo("OldNewYork");
    EXPECT_EQ(Hotel(), "OldNewYork");
    EXPECT_EQ(Progress().CurrentLevelId(), LevelId(0, 0, 10));
}

}
