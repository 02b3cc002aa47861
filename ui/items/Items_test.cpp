/*
 * Checks how a reward becomes a list of visuals, how an ItemDataOrderer sorts such a list, and how
 * SimpleRewardWidget lays it out. The first and the last test load a game state, while the second
 * works on items made by hand. Each result is flattened into one string, so that a single
 * comparison covers which items are there, what they say and, in the first two tests, their order.
 */
#include "app/GameServices.h"
#include "engine/Format.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "tests/LoadGameState.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

TEST(Items, AreShownAsTheyWouldBeReceivedEachInItsOwnWords) {
    LogRecorder log;
    TemporaryFolder folder;
    // Comes before GameServices, so that the temporary folder is in place when the services are
    // made and the state is loaded.
    Folders::SetPersistent(folder / "");
    GameServices game;
    LoadGameState(game);
    auto& visuals = game.Get<UICashDataProvider>();
    struct {
        CashData reward;
        const char* shown;   // picture, counter, tooltip
    } cases[] = {
        {{{"Coin", 5}, {"CrystalCurrency", 2}, {"RocketBooster", 1}},
         "pictures/icons/rocket x1 Tooltips/Rocket, pictures/icons/crystal 2 Tooltips/Crystals, pictures/icons/coin 5 Tooltips/Coins"},
        {{{"InstantDeliveryBuff", 7200}, {"AutoSuperStaffBuff", 60}},
         "pictures/super-staff 1m AB and PR/Autoboosters/Tooltip/AutoSuperStaff, pictures/icons/scooter 2h Tooltips/InstantDelivery"},
        {{{"Branch[Bonus]_Coin-2", 3}, {"GuestGoldenOrderBooster", 2}},
         "pictures/guests/golden-lady x2 Boosters/GuestGoldenOrder/Description, pictures/icons/coin 3 Tooltips/PremiumCoins"},
        {{{"SuperStaffTokens", 3}, {"SuperStationTokens", 10}},
         "pictures/super-staff x3 Tokens/Tooltip/Incomplete, pictures/icons/pan x10 Tokens/Tooltip/Full"},
        {{{"UniqueHotelBanknotes", 2}, {"NoAds", 1}},
         "pictures/bank/no-ads Off , pictures/merge/banknote x2 AlternativeHotel/AlternativeHotel/Banknotes/Tooltip"},
        {{{"Unheard", 3}, {"CrystalCurrency", 0}}, ""},
        {{}, ""},
    };
    for (const auto& [reward, shown] : cases) {
        std::string seen;
        // An empty part still leaves its space: NoAds has the counter "Off" and no tooltip key,
        // hence "Off , " in the expected text.
        for (const ItemVisualData& item : visuals.GetItemsVisualData(reward))
            seen += Format("{0}{1} {2} {3}", seen.empty() ? "" : ", ", item.SpriteSmall, item.CounterText, item.TooltipKey);
        EXPECT_EQ(seen, shown);
    }
}

TEST(Items, StandAsALookOrdersThem) {
    // Lower numbers come first, and a name counts before a type. Lives gets -1 and Staff 1 by
    // type, Coin and Crystal share the default 2 and keep the order they were given in, and Rocket
    // gets 3 by name although its type alone would give 1.
    const ItemDataOrderer orderer{
        .itemDataNameOrders = {{"Rocket", 3}}, .itemDataTypeOrders = {{"Boosters", 1}, {"Buffs", -1}}, .defaultOrder = 2};
    std::vector<ItemVisualData> items;
    for (auto [name, type] : {std::pair("Rocket", ItemIds::ItemType::Boosters),
                              {"Coin", ItemIds::ItemType::Coins},
                              {"Crystal", ItemIds::ItemType::Currencies},
                              {"Staff", ItemIds::ItemType::Boosters},
                              {"Lives", ItemIds::ItemType::Buffs}})
        items.push_back({.ItemType = type, .ItemName = name});
    orderer.OrderItemVisualsInPlace(items);
    std::string order;
    for (const ItemVisualData& item : items) order += item.ItemName + " ";
    EXPECT_EQ(order, "Lives Staff Coin Crystal Rocket ");
}

/// As many as are in the last reward, each as large as there is room.
TEST(Items, OfARewardStandInARow) {
    GameServices game;
    LoadGameState(game);
    // One row serves all the cases, so each case also shows that the widgets of the one before are
    // gone.
    SimpleRewardWidget& row = *Templates::Make("widgets/offers/Default", game.Get<Scenes>().Stage()).Find<SimpleRewardWidget>(true);
    const std::pair<CashData, const char*> cases[] = {
        {{{"RocketBooster", 1}, {ItemIds::Crystals, 5}}, "x1:240 "},
        {{{"RocketBooster", 2}, {"SuperStaffBooster", 3}, {"DjinnTonicBooster", 4}, {"DoubleIncomeBooster", 5}},
         "x2:147 x3:147 x4:147 x5:147 "},
        {{{"RocketBooster", 2}, {"SuperStaffBooster", 3}}, "x2:210 x3:210 "},
        {{{"AvatarLady", 1}}, "Face:240 "},
        {{{ItemIds::Crystals, 5}}, ""},
    };
    for (const auto& [reward, expected] : cases) {
        row.SetReward(reward);
        Loop::Frame(1 / 60.0);
        // The set sorts the entries, so the expected text doesn't depend on where a cell stands.
        // It also merges equal ones: two cells with the same counter and width would count as one,
        // which is why the boosters in a case have different counts.
        std::set<std::string> shown;
        for (const Ref<ItemWidgetSimple>& item : row.node->FindAll<ItemWidgetSimple>(false))
            shown.insert(Format("{0}:{1}", item->VisualData().CounterText, item->node->box.size.x));
        std::string text;
        for (const std::string& item : shown) text += item + " ";
        // Crystals alone leave the row inactive, which counts as an empty text here.
        EXPECT_EQ(row.IsActive() ? text : "", expected);
    }
}

}
