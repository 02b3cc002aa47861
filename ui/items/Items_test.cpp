#include "app/GameServices.h"
#include "engine/Format.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "tests/LoadGameState.h"
#include "ui/items/UICashDataProvider.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Items, AreShownAsTheyWouldBeReceivedEachInItsOwnWords) {
    LogRecorder log;
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    GameServices game;
    LoadGameState(game);
    auto& visuals = game.Get<UICashDataProvider>();
    struct {
        CashData reward;
        const char* shown;   // picture, counter, tooltip
    } cases[] = {
        {{{"Coin", 5}, {"CrystalCurrency", 2}, {"RocketBooster", 1}},
         "🚀 x1 Tooltips/Rocket, 💎 2 Tooltips/Crystals, 🪙 5 Tooltips/Coins"},
        {{{"InstantDeliveryBuff", 7200}, {"AutoSuperStaffBuff", 60}},
         "👩‍🍳 1m AB and PR/Autoboosters/Tooltip/AutoSuperStaff, 🛵 2h Tooltips/InstantDelivery"},
        {{{"Branch[Bonus]_Coin-2", 3}, {"GuestGoldenOrderBooster", 2}},
         "🌟 x2 Boosters/GuestGoldenOrder/Description, 🪙 3 Tooltips/PremiumCoins"},
        {{{"SuperStaffTokens", 3}, {"SuperStationTokens", 10}}, "👩‍🍳 x3 Tokens/Tooltip/Incomplete, 🍳 x10 Tokens/Tooltip/Full"},
        {{{"Unheard", 3}, {"CrystalCurrency", 0}}, ""},
        {{}, ""},
    };
    for (const auto& [reward, shown] : cases) {
        std::string seen;
        for (const ItemVisualData& item : visuals.GetItemsVisualData(reward))
            seen += Format("{0}{1} {2} {3}", seen.empty() ? "" : ", ", item.SpriteSmall, item.CounterText, item.TooltipKey);
        EXPECT_EQ(seen, shown);
    }
}

}
