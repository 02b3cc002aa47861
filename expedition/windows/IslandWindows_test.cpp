#include "engine/LogRecorder.h"
#include "engine/ui/WindowCheck.h"
#include "expedition/windows/ExpeditionCompendiumWindow.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "expedition/windows/ExpeditionInfoWindow.h"
#include "expedition/windows/ExpeditionInventoryWindow.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "expedition/windows/TestIslandWindows.h"

namespace velmora {

TEST(IslandWindows, AllOfThemLook) {
    TemporaryFolder folder;
    LogRecorder log;
    IslandWindows player(folder / "");
    const Island& island = player.Here();
    player.Pay({{"stick", 12}, {"stone", 30}, {"grass", 7}, {"log", 4}, {"passion_fruit", 3}, {"cloth", 2}, {"clay", 3}});
    const Thing& fire = *island.map.Named("campfire")[0];
    player.Here().SetLook(fire, fire.Steps());
    Templates::Make("widgets/IslandHud", player.game.Get<Scenes>().Kept());
    player.Frames(1);
    player.Shoot("hud");
    player.Open<ExpeditionCraftWindow>(fire.id);
    player.Shoot("craft");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionUpgradeWindow>(island.map.Named("bridge")[0]->id);
    player.Shoot("upgrade");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionShopWindow>();
    player.Shoot("shop");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionInventoryWindow>();
    player.Shoot("inventory");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionCompendiumWindow>();
    player.Frames(2);
    player.Shoot("compendium");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionInfoWindow>();
    player.Frames(2);
    player.Shoot("info");
    player.windows.HideAllWindows(); player.Frames(1);
    player.Open<ExpeditionDialogsWindow>(island.data.dialogDates[0]);
    player.Shoot("dialog");
    std::puts(log.text.c_str());
}

}
