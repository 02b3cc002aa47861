/*
 * Pins down the icon counts, the price of finishing at once and the starting coins of regions. The
 * expected numbers are written out by hand, so a changed rule in GeneralConfigs shows up here.
 */
#include "state/configs/GeneralConfigs.h"
#include <gtest/gtest.h>
#include <stdexcept>

namespace velmora {

TEST(GeneralConfigs, LetOnlySoManyIconsFly) {
    using enum FlyingResourceType;
    struct Case {
        FlyingResourceType type;
        int amount, icons;
    };
    // Most amounts sit on either side of a change of rule, such as 100 and 101 coins, where the
    // count drops from 10 to 3, or at a cap, such as 40 for 100000 coins.
    const Case cases[] = {
        {Gold, 95, 10},
        {Gold, 100, 10},
        {Gold, 101, 3},
        {Gold, 500, 10},
        {Gold, 550, 5},
        {Gold, 560, 6},
        {Gold, 1001, 3},
        {Gold, 100000, 40},
        {Crystals, 10, 10},
        {Crystals, 15, 8},
        {Crystals, 19, 10},
        {Crystals, 20, 10},
        {Crystals, 21, 1},
        {Rocket, 2000, 40},
        {Headquarters, 0, 1},
        {Headquarters, 7, 7},
        {Headquarters, 50, 20},
        {Immortal, 9, 1},
        {Ingredients, 11, 11},
        {Ingredients, 40, 20},
        {FashionFeverWechsel, 20, 10},
        {FashionFeverWechsel, 21, 11},
        {Pearls, 5, 0},
    };
    for (const Case& c : cases) EXPECT_EQ(GeneralConfigs::AmountOfFlyingResources(c.type, c.amount), c.icons) << ToText(c.type) << c.amount;
}

TEST(GeneralConfigs, PriceWhatIsFinishedAtOnce) {
    for (auto [minutes, price] : {std::pair(0.0, 2), {29.9, 2}, {30.0, 4}, {61.0, 6}})
        EXPECT_EQ(GeneralConfigs::UpgradePayoffPrice(minutes), price);
    // The switch is static and shared by the whole process, so it is put back for tests that run
    // later.
    GeneralConfigs::FreePayoff = true;
    EXPECT_EQ(GeneralConfigs::UpgradePayoffPrice(61), 0);
    GeneralConfigs::FreePayoff = false;
}

TEST(GeneralConfigs, GiveNewRegionsTheirCoins) {
    // Region 10 tells the branches apart: Core has it, Bonus ends at 9.
    EXPECT_GT(GeneralConfigs::GetInitialCoins(10, "Core"), 0);
    EXPECT_EQ(GeneralConfigs::GetInitialCoins(2000, "Bonus"), 0);
    EXPECT_THROW(GeneralConfigs::GetInitialCoins(10, "Bonus"), std::out_of_range);
}

}
