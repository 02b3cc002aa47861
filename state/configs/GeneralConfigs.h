#pragma once
#include "core/kinds/FlyingResourceType.h"
#include "core/kinds/ObjectiveType.h"
#include <string_view>

namespace velmora {

/// The game's own numbers, which no data set changes.
class GeneralConfigs {
public:
    static constexpr int StateVersion = 73;   // of the player's saved state

    static constexpr int InitialCryst = 50;
    static constexpr int BoosterInitialQuantity = 0;
    static constexpr int RewardForLoginCryst = 3;

    static constexpr int MaxLives = 5;
    static constexpr int LiveRestoreTime = 1800;   // seconds for one
    static constexpr int LivePrice = 10;           // crystals, times LiveRestoreAmount
    static constexpr int LiveRestoreAmount = 1;

    static constexpr int HotelsIncomeCooldown = 14402;   // seconds

    static constexpr bool TurnOffSelfNamedLangs = false;   // the language window shows its texts unchanged

    /// Finishing an upgrade at once costs nothing, while the tutorial shows it.
    static inline bool FreePayoff = false;

    /// Coins with which a region of a hotel branch begins. Throws for a region that does not exist.
    static int GetInitialCoins(int region, std::string_view branch);
    /// Coins for one unit of a level's objective; nothing for one that earns none.
    static const int* ObjectivesCoins(ObjectiveType type);
    /// How long a super station takes for what a plain one makes in this time.
    static float SSProductionTime(float time) { return 0.33f * time; }
    /// Crystals for finishing an upgrade at once.
    static int UpgradePayoffPrice(double minutesLeft);
    /// How many icons fly to the counter when so much is collected.
    static int AmountOfFlyingResources(FlyingResourceType type, int amount);
};

}
