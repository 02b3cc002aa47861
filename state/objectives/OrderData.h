#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// Settings of the order asset of the same name.
struct GuestRoutineOrderData {
    std::string Name;
    std::string Servant;                        // "Bellboy", "Hostess", "Chef" or "Drone"
    std::string UpgradeID;                      // its tier sets patience, points and coins
    std::vector<std::string> MultiUpgradeIDs;   // several that earn together
    std::string UnlockId;                       // opens the order in decks; UpgradeID when blank
    int UnlockTier = 0;

    void Describe(Fields& f);
    void Check();
};

struct MoveInData : GuestRoutineOrderData {
    std::string correctSuiteType;
    bool moveOut = false;
    int BonusReward = 0;   // for the right suite
    std::vector<std::string> IgnoredSuiteTypes;

    void Describe(Fields& f);
};

/// Formulas of the time that an order of several things takes.
struct TimeInfo {
    std::string Fast;
    std::string Medium;
    std::string Slow;

    void Describe(Fields& f);
};

struct MultiOrderItemAssetData {
    std::string Name;
    std::string Servant;
    std::vector<std::string> options;
    TimeInfo timeFormula;
    std::string bonusMode;   // "None", "Float" or "Zone"
    float timeBonus = 0;

    void Describe(Fields& f);
};

struct OrderDeckData {
    std::string Name;
    std::vector<std::string> options;
    bool dontShuffle = false;

    void Describe(Fields& f);
};

}
