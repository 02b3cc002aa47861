/*
 * Turns the tiers of an upgrade into rows of numbers for display, one row for each attribute and
 * one number for each tier, and names the picture of a tier. The rows come in the order of the add
 * calls, and a row with nothing but zeros is left out.
 */
#include "level/upgrades/UpgradeSpecs.h"
#include "engine/Format.h"
#include <algorithm>

namespace velmora {

static int Sum(const UpgradeFmsData& data) { return data.Fast + data.Medium + data.Slow; }

// The first tier's servant names the time row for the whole upgrade.
static UpgradeAttribute TimeAttribute(const UpgradeTierData& tier) {
    if (tier.OperationServant == "Rez") return UpgradeAttribute::OperationTime;
    return tier.OperationServant == "Riruzo" ? UpgradeAttribute::OperationTimeRiruzo : UpgradeAttribute::ProductionTime;
}

std::vector<UpgradeSpec> GetUpgradeSpecs(const UpgradeItemData& upgrade) {
    std::vector<UpgradeSpec> specs;
    auto add = [&](UpgradeAttribute attribute, auto valueOf) {
        UpgradeSpec spec{attribute};
        for (const UpgradeTierData& tier : upgrade.Tiers) spec.values.push_back(valueOf(tier));
        if (std::ranges::any_of(spec.values, [](int value) { return value != 0; })) specs.push_back(std::move(spec));
    };
    // Has to come before front(), which needs a tier.
    if (upgrade.Tiers.empty()) return specs;

    auto income = [](const UpgradeTierData& tier) { return tier.CoinsIncome ? tier.CoinsIncome->Fast : 0; };
    const UpgradeTierData& first = upgrade.Tiers.front();
    if (first.CoinsIncomeType == "MoveIn/MoveOut") {
        add(UpgradeAttribute::CoinsIncomeIn, income);
        add(UpgradeAttribute::CoinsIncomeOut, income);
    } else add(UpgradeAttribute::CoinsIncome, income);
    // Patience is shown as what it gains over the first tier: sums of 24 and 30 give 0 and 6. If
    // it stays the same, the row goes.
    const int usualPatience = first.Patience ? Sum(*first.Patience) : 0;
    add(UpgradeAttribute::PatienceBonus,
        [&](const UpgradeTierData& tier) { return tier.Patience ? Sum(*tier.Patience) - usualPatience : 0; });
    add(UpgradeAttribute::Slots, [](const UpgradeTierData& tier) { return tier.Slots; });
    add(TimeAttribute(first), [](const UpgradeTierData& tier) { return tier.OperationTime; });
    add(UpgradeAttribute::ScorePointsIncome, [](const UpgradeTierData& tier) { return tier.ScorePoints ? tier.ScorePoints->Fast : 0; });
    return specs;
}

// Below tier 0 the first picture is used: "Room" at -1 gives "pictures/rooms/bed-0".
std::string GetUpgradePicture(std::string_view upgradeId, int tier) {
    return Format("pictures/{0}-{1}", upgradeId == "Room" ? "rooms/bed" : "stations/" + std::string(upgradeId), std::max(tier, 0));
}

}
