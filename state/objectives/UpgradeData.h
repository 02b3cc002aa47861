#pragma once
#include "engine/time/DateTime.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A number for each mood of a guest.
struct UpgradeFmsData {
    int Fast = 0;
    int Medium = 0;
    int Slow = 0;

    void Describe(Fields& f);
};

/// What one tier of a thing in the hotel costs, and what it gives.
struct UpgradeTierData {
    std::string ItemId;
    int Tier = 0;
    int ShopOrder = 0;
    bool Hidden = false;
    CashData Price;
    int DeliveryTime = 0;   // minutes
    int RecommendLevel = 0;
    int UnlocksAtLevel = 0;    // it comes by itself there; -1: never
    int SpeedupAbsolute = 0;   // minutes that one speed-up takes off
    int SpeedupRelative = 0;   // and percent of what is left
    int SkipDeliveryByAdMinTime = 0;   // with no more minutes left it comes at once
    int Slots = 0;
    int RecommendationOrder = 0;   // -1: none
    int OperationTime = 0;
    std::string OperationServant;
    std::string CoinsIncomeType;   // "MoveIn/MoveOut" for a room
    Opt<UpgradeFmsData> CoinsIncome;
    Opt<UpgradeFmsData> Patience;
    Opt<UpgradeFmsData> ScorePoints;
    bool IsJokerSuite = false;

    bool AutoUnlockAtLevel() const { return UnlocksAtLevel != -1; }
    /// What one speed-up takes off.
    TimeSpan GetSpeedupTime(TimeSpan left) const;
    bool IsLockedAt(int level) const { return AutoUnlockAtLevel() && level < UnlocksAtLevel; }
    void Describe(Fields& f);
};

/// A thing in the hotel that can be made better.
struct UpgradeItemData {
    std::string ItemId;
    CashData Price;
    int ShopOrder = 0;
    bool Hidden = false;
    std::vector<UpgradeTierData> Tiers;

    /// The last one when there are fewer; none for a thing that the player has not got.
    const UpgradeTierData* GetTier(int tier) const;
    void Describe(Fields& f);
};

}
