/*
 * Checks how the tiers of one upgrade become the rows that the player reads, each with a value for
 * the first tier and one for the second.
 */
#include "level/upgrades/ExchangeWindow.h"
#include "level/upgrades/UpgradeSpecs.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

static const WindowSample<ExchangeWindow> exchange("", std::string("JuiceBar"), 100, 40, 0);

TEST(UpgradeSpecs, AreWhatAnyTierGives) {
    UpgradeItemData room;
    room.Tiers.resize(2);
    room.Tiers[0].CoinsIncomeType = "MoveIn/MoveOut";
    room.Tiers[0].CoinsIncome = UpgradeFmsData{8, 6, 4};
    room.Tiers[0].Patience = UpgradeFmsData{10, 20, 30};
    room.Tiers[1].CoinsIncome = UpgradeFmsData{10, 8, 6};
    room.Tiers[1].Patience = UpgradeFmsData{12, 24, 36};
    // The first tier has no time, so its row starts at 0 and reads 0-3.
    room.Tiers[1].OperationTime = 3;
    std::string shown;
    for (const UpgradeSpec& spec : GetUpgradeSpecs(room)) shown += Format("{0}:{1}-{2} ", spec.attribute, spec.values[0], spec.values[1]);
    EXPECT_EQ(shown, "CoinsIncomeIn:8-10 CoinsIncomeOut:8-10 PatienceBonus:0-12 ProductionTime:0-3 ");
}

}
