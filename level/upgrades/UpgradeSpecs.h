#pragma once
#include "state/objectives/UpgradeData.h"

namespace velmora {

/// What an upgrade may make better.
ENUM(UpgradeAttribute, None, CoinsIncome, CoinsIncomeIn, CoinsIncomeOut, OperationTime, ProductionTime, PatienceBonus, Slots,
     OperationTimeRiruzo, ScorePointsIncome);

struct UpgradeSpec {
    UpgradeAttribute attribute{};
    std::vector<int> values;   // one for each tier
};

/// All that any of its tiers gives, in the order in which the player reads it.
std::vector<UpgradeSpec> GetUpgradeSpecs(const UpgradeItemData& upgrade);

/// As in "pictures/stations/JuiceBar-1".
std::string GetUpgradePicture(std::string_view upgradeId, int tier);

}
