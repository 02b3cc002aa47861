/*
 * Computes the fixed numbers of the game's economy and how many icons stand for a collected
 * amount. AmountOfFlyingResources picks a rule by resource type; the helpers for coins, items and
 * ingredients grow coarser as amounts rise, so that large sums do not flood the screen. Nothing
 * here keeps state, but the upgrade price depends on the shared FreePayoff switch.
 */
#include "state/configs/GeneralConfigs.h"
#include "engine/Format.h"
#include "engine/record/OrderedMap.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace velmora {

static constexpr int MostIcons = 40;
static constexpr int CoreRegions = 11, OtherRegions = 10, RegionCoins = 500;

int GeneralConfigs::GetInitialCoins(int region, std::string_view branch) {
    // Core has the regions 0 to 10, every other branch 0 to 9.
    if (region >= 0 && region < (branch == "Core" ? CoreRegions : OtherRegions)) return RegionCoins;
    if (region == 1000 || region == 2000 || region == 3000 || region == 4000) return 0;   // those of events
    throw std::out_of_range(Format("There is no region {0} in {1}", region, branch));
}

const int* GeneralConfigs::ObjectivesCoins(ObjectiveType type) {
    // The pointer handed out leads into this static map, so it stays valid after the call. Key is
    // listed with 0, which is not the same as being absent.
    static const OrderedMap<ObjectiveType, int> coins = {
        {ObjectiveType::Likes, 2},    {ObjectiveType::MatchKey, 4},  {ObjectiveType::Key, 0},         {ObjectiveType::Smile, 4},
        {ObjectiveType::NoTrash, 25}, {ObjectiveType::NoExpire, 25}, {ObjectiveType::NoBanished, 25},
    };
    return coins.Find(type);
}

// Two crystals, and two more for each full half hour: 61 minutes hold two of them, which makes 6.
int GeneralConfigs::UpgradePayoffPrice(double minutesLeft) { return FreePayoff ? 0 : 2 * int(std::floor(minutesLeft / 30)) + 2; }

/// One for each step that has begun.
static int Steps(int amount, int step) { return amount / step + (amount % step != 0); }

static int CoinIcons(int amount) {
    if (amount <= 100) return Steps(amount, 10);
    if (amount <= 500) return Steps(amount, 50);
    // The remainder is taken by 50, not by 100: 550 gives 5 icons, 560 gives 6.
    if (amount <= 1000) return amount / 100 + (amount % 50 != 0);
    return std::min(Steps(amount, 500), MostIcons);
}

static int ItemIcons(int amount) {
    if (amount < 11) return amount;
    // Half the amount and one more: 15 gives 8 and 19 gives 10. From 21 on one icon stands for up
    // to 50, so 21 gives just 1.
    if (amount < 20) return amount / 2 + 1;
    return amount == 20 ? 10 : std::min(Steps(amount, 50), MostIcons);
}

static int IngredientIcons(int amount) {
    if (amount < 11) return amount;
    // Stretches 11 to 40 over 11 to 20 icons; larger amounts stay at 20.
    double part = std::clamp((amount - 11) / 29.0, 0.0, 1.0);
    return 10 + int(std::nearbyint(9 * part + 1));
}

int GeneralConfigs::AmountOfFlyingResources(FlyingResourceType type, int amount) {
    switch (type) {
        case FlyingResourceType::Gold: return CoinIcons(amount);
        case FlyingResourceType::Immortal: return 1;
        case FlyingResourceType::FashionFeverWechsel: return amount < 11 ? amount : std::min(amount / 2 + (amount % 20 != 0), MostIcons);
        case FlyingResourceType::Ingredients: return IngredientIcons(amount);
        case FlyingResourceType::Headquarters: return std::clamp(amount, 1, 20);
        case FlyingResourceType::Fireworks:
        case FlyingResourceType::Pearls: return 0;
        default: return ItemIcons(amount);
    }
}

}
