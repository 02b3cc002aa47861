/*
 * Checks cash records along their whole way: arithmetic, families of items, JSON, the save, item
 * ids and the one-line text format. Records are mostly compared through Text, which also fixes the
 * order of their items. The tables at the end pair an input with its expected reading or its error
 * message.
 */
#include "engine/LogRecorder.h"
#include "messages/RewardData.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/CashStringParser.h"
#include "state/wallet/SavedRewards.h"
#include <gtest/gtest.h>

namespace velmora {

/// "Coin-2 100, CrystalCurrency 5"
static std::string Text(const CashData& record) {
    std::string text;
    for (const auto& [id, amount] : record.Items()) text += Format("{0}{1} {2}", text.empty() ? "" : ", ", id, amount);
    return text;
}

TEST(CashData, KeepsItsItemsInOrderAndDropsWhatIsNothing) {
    CashData reward{{ItemIds::Crystals, 5}, {"Coin-2", 100}, {"SuperStaffBooster", 1}};
    // Multiplier -1 subtracts: 100 - 50 leaves 50 coins, and 1 - 1 removes the booster. The buff
    // set next therefore comes right after the coins.
    reward.Add({{"Coin-2", 50}, {"SuperStaffBooster", 1}}, -1);
    reward.SetBuff(BuffName::Immortality, 2);
    EXPECT_EQ(Text(reward), "CrystalCurrency 5, Coin-2 50, ImmortalityBuff 2");
    // Subtracting a record from itself removes items during the walk, which works only because Add
    // walks a copy.
    reward.Add(reward, -1);
    EXPECT_TRUE(reward.IsEmpty());
    EXPECT_EQ(reward.ItemsCount(), 0);
}

TEST(CashData, ASumStopsAtTheLargestAmount) {
    CashData reward{{ItemIds::Crystals, 2'000'000'000}};
    // The sum of 4,000,000,000 is above INT32_MAX, so it stops at 2,147,483,647 instead of
    // wrapping round.
    reward.Add(ItemIds::Crystals, 2'000'000'000);
    EXPECT_EQ(reward.GetCrystals(), INT32_MAX);
    // The product is -2,000,000,000,000,000: far outside an int but well within 64 bits, so it
    // ends at INT32_MIN.
    reward.Add({{ItemIds::Crystals, 2'000'000'000}}, -1'000'000);
    EXPECT_EQ(reward.GetCrystals(), INT32_MIN);
}

TEST(CashData, ShowsFamiliesOfItems) {
    CashData reward{{"CrystalCurrency", 5}, {"SuperStaffTokens", 2}, {"RocketTokens", 3}, {"RocketBooster", 4}, {"Coin", 6}, {"Coin-1", 7},
                    {"Coin12", 8}};
    EXPECT_EQ(reward.Currencies(), (OrderedMap<CurrencyName, int>{{CurrencyName::Crystal, 5}}));
    EXPECT_EQ(reward.Boosters(), (OrderedMap<BoosterName, int>{{BoosterName::Rocket, 4}}));
    // SuperStaff 2 and Rocket 3 make 5; the 4 Rocket boosters are another family and do not count.
    EXPECT_EQ(reward.GetTotalTokens(), 5);
    // The region is the number after "Coin", with its sign. The plain "Coin" with its 6 is left
    // out.
    EXPECT_EQ(reward.RegionCoins(), (std::vector<RegionCoin>{{-1, 7}, {12, 8}}));
}

TEST(CashData, ReadsFromConfigurationAndNeverLosesItsClothes) {
    CashData reward;
    // The items hold only coins; Hat and Cat join them with amount 1 because they are named as
    // rewards.
    FromJson(R"({"CashId": "chest", "items": {"m_keys": ["Coin-2"], "m_values": [30]}, "wardrobeReward": "Hat", "petsReward": "Cat"})",
             reward);
    EXPECT_EQ(Text(reward), "Coin-2 30, Hat 1, Cat 1");
    EXPECT_EQ(reward.Valuation(), "Default");
    CashData copy;
    FromJson(ToJson(reward), copy);
    EXPECT_EQ(copy, reward);

    // Zero removes the hat, and AddSpecialRewards puts it back at the end, now behind the cat. The
    // copy still has the old order, so the next comparison also shows that order does not matter.
    reward.SetItemAmount("Hat", 0);
    EXPECT_EQ(reward.GetItemAmount("Hat"), 1);
    EXPECT_EQ(copy, (CashData(reward)));
    // Clear forgets the wardrobe reward but not the pet, so the cat alone returns.
    reward.Clear();
    EXPECT_EQ(Text(reward), "Cat 1");
    EXPECT_FALSE(copy == reward);
}

TEST(CashData, WaitsInTheSave) {
    RewardDataState saved;
    saved.rewardId = "chapter";
    saved.items.Set("Coin", 100);
    // An amount of zero in the save does not become an item: the text below shows only the coins
    // and the hat.
    saved.items.Set("CrystalCurrency", 0);
    saved.wardrobeReward = "Hat";
    CashData reward = ConvertToRewardData(saved);
    EXPECT_EQ(reward.CashId + ": " + Text(reward), "chapter: Coin 100, Hat 1");
    auto again = ConvertToRewardDataState(reward);
    // The hat travels back as an ordinary item and not in its own field. Equality compares
    // wardrobeReward too, so the next line shows that nothing is lost by this.
    EXPECT_EQ(again->wardrobeReward, "");
    EXPECT_EQ(ConvertToRewardData(*again), reward);
    // Adds the saved amounts to those already there: 100 + 100 coins and 1 + 1 hats.
    AddSavedReward(reward, *again);
    EXPECT_EQ(Text(reward), "Coin 200, Hat 2");
}

TEST(ItemIds, KnowTheRegionAndTheFamilyOfAnItem) {
    using ItemIds::ItemType;
    // An empty region means that the id is no coin. The plain "Coin" has region -2, a number too
    // large for an int makes the id a common item, and an id with a branch prefix is not looked
    // into.
    struct Case {
        std::string_view id;
        std::optional<int> region;
        ItemType type;
    } cases[] = {
        {"Coin", -2, ItemType::Coins},
        {"Coin-1", -1, ItemType::Coins},
        {"Coin3", 3, ItemType::Coins},
        {"Coins", {}, ItemType::Common},
        {"Coin99999999999", {}, ItemType::Common},
        {"SuperStaffTokens", {}, ItemType::Tokens},
        {"SuperStaffBooster", {}, ItemType::Boosters},
        {"SecondChanceCouponCurrency", {}, ItemType::Currencies},
        {"NoneBuff", {}, ItemType::Buffs},
        {"CoreLive", {}, ItemType::Common},
        {"Branch[Bonus]_Coin-2", {}, ItemType::Common},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(ItemIds::TryGetCoinsRegion(each.id), each.region) << each.id;
        EXPECT_EQ(ItemIds::GetItemType(each.id), each.type) << each.id;
    }
    // TryGetCoinsRegion gives -2 for the same id; only this function leaves the plain coin out.
    EXPECT_FALSE(ItemIds::GetRegionOfRegionalCoin("Coin"));
}

TEST(ItemIds, MaySayWhereAnItemBelongs) {
    LogRecorder log;
    auto decoded = [](std::string_view id) {
        auto item = GetDeCodedOrDefaultItemInfo(id, "Core");
        return item.branch + "|" + item.hotelName + "|" + item.deBranchedItemName;
    };
    // Each expected text is branch, hotel and bare id. Nested brackets belong to the name, so
    // "A[1]" survives whole. With an empty or unclosed bracket the id stays untouched and the
    // default branch "Core" is used. An expedition prefix is cut off only when it has a value and
    // an underscore follows.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"Branch[Bonus]_Coin-2", "Bonus||Coin-2"},
        {"Branch[Core]_Hotel[Regrata]_Coin", "Core|Regrata|Coin"},
        {"Branch[A[1]]_Coin", "A[1]||Coin"},
        {"Branch[Core]", "Core||"},
        {"Branch[]_Coin", "Core||Branch[]_Coin"},
        {"Branch[Core_Coin", "Core||Branch[Core_Coin"},
        {"NoAds", "Core||NoAds"},
        {"ExpeditionType[Jungle]_ExpeditionBattlePassToken", "Core||ExpeditionBattlePassToken"},
        {"ExpeditionType[Jungle]ExpeditionBattlePassToken", "Core||ExpeditionType[Jungle]ExpeditionBattlePassToken"},
        {"ExpeditionType[]_ExpeditionBattlePassToken", "Core||ExpeditionType[]_ExpeditionBattlePassToken"},
    };
    for (const auto& [id, expected] : cases) EXPECT_EQ(decoded(id), expected);
    EXPECT_TRUE(IsValidBranchPattern("Branch[Bonus]_Coin-2"));
    EXPECT_FALSE(IsValidBranchPattern("Branch[Moon]_Coin-2"));
    EXPECT_EQ(log.errors, 1);
}

TEST(CashStrings, AreReadInOneLine) {
    LogRecorder log;
    // Commas, blanks and line breaks all separate entries, and quotes are dropped. CoinRegion
    // applies to Coin whether it stands before or after it; without it the coins become "Coin-2".
    // A later zero removes what an earlier entry gave. Halves go to the even neighbour: 2.5 gives
    // 2, 3.5 gives 4 and -1.5 gives -2. Names depend on case, so "crystal" stays an item of its
    // own.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""},
        {" ,, ", ""},
        {"Crystal:5", "CrystalCurrency 5"},
        {R"("Crystal":"5", "Coin":"100")", "CrystalCurrency 5, Coin-2 100"},
        {"Coin:250,CoinRegion:CURRENT", "Coin-1 250"},
        {"CoinRegion:3 Coin:40", "Coin3 40"},
        {"Coin:5,Coin:0", ""},
        {"SuperStaff:2,Immortality:+1 crystal:5", "SuperStaffBooster 2, ImmortalityBuff 1, crystal 5"},
        {"CoreLive:2.5 X:3.5 Y:-1.5", "CoreLive 2, X 4, Y -2"},
        {"Crystal:5,Crystal:0 Coin3:10 lonely", "Coin3 10"},
        {"Branch[Bonus]_Coin-2:100", "Branch[Bonus]_Coin-2 100"},
        {"PetsReward:Cat", "Cat 1"},
        {"Crystal:5\r\n,\n\tSuperStaff:\t2\n", "CrystalCurrency 5, SuperStaffBooster 2"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Text(CashStringParser::ParseCashData(text)), expected) << text;
    EXPECT_EQ(log.warnings, 3);
    // The template is the largest 64-bit number, which a double could not hold exactly, so it must
    // be read as an integer. Of "a:b" only the part before the second colon is kept.
    CashData sold = CashStringParser::ParseCashData("CashId:a:b,PricingTemplate:18446744073709551615,DollarPrice:2,Valuation:Big");
    EXPECT_EQ(sold.CashId, "a");
    EXPECT_EQ(sold.PricingTemplate, UINT64_MAX);
    EXPECT_EQ(sold.DollarPrice, 2);
    EXPECT_EQ(sold.Valuation(), "Big");
    EXPECT_EQ(Text(CashStringParser::ComposeCashDataFromItemString("Crystal", 7)), "CrystalCurrency 7");
}

TEST(CashStrings, AreRefusedWithWhatIsWrong) {
    LogRecorder log;
    // Coins and HotelQuestPoints refuse fractions, which other items round. 3000000000 is a valid
    // number but above INT32_MAX, and "nan" is refused although number parsers commonly accept it.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"Coin:1.5", "Failed to parse coins count! Key: Coin, Value: 1.5"},
        {"CoinRegion:moon", "Failed to parse region num! Key: CoinRegion, Value: moon"},
        {"HotelQuestPoints:2.5", "Failed to parse HotelQuestPoints count! Key: HotelQuestPoints, Value: 2.5"},
        {"Crystal:many", "Failed to parse item count! Key: Crystal, Value: many"},
        {"Crystal:3000000000", "Failed to parse item count! Key: Crystal, Value: 3000000000"},
        {"Crystal:nan", "Failed to parse item count! Key: Crystal, Value: nan"},
        {"Branch[Moon]_Coin-2:100", "Invalid custom itemName. ItemName: Branch[Moon]_Coin-2"},
    };
    // Each text must throw std::invalid_argument with exactly this message; one that is parsed
    // without a throw reaches ADD_FAILURE.
    for (const auto& [text, expected] : cases) try {
            CashStringParser::ParseCashData(text);
            ADD_FAILURE() << text;
        } catch (const std::invalid_argument& error) { EXPECT_EQ(error.what(), expected); }
}

}
