#pragma once
#include "core/kinds/ObjectiveType.h"
#include "state/objectives/OrderTimeConfig.h"
#include "state/progress/LevelId.h"

namespace velmora {

ENUM(LevelType, Linear, SuperHard);

struct SmartBalanceBaseDifficulty {
    std::string id;
    int value = 0;

    void Describe(Fields& f);
};

/// One level as it is configured: its goals, its limits, and the numbers that shape its guests and their orders.
struct LevelInfo {
    std::string Phase;     // the variant that this belongs to; blank: "default"
    std::string LevelId;   // "0-2-005"
    std::string SceneName;
    std::string DirectorName;   // also the key of its LevelBehaviorVariables
    std::string DirectorTreeName;
    std::string MenuTutor;       // shown in the lobby before the level, each time
    std::string MenuTutorOnce;   // in its place right after the level before

    // Goals; 0 is none. A level without any is for earning as much as one can.
    int Gold = 0;
    int Likes = 0;
    int Smiles = 0;
    int Keys = 0;
    int MatchKeys = 0;
    int ScorePoints = 0;
    int Fireworks = 0;
    int Pearl = 0;
    int DeliveryPoints = 0;
    int Grind = 0;

    // Limits
    int TimeLimit = 0;   // seconds
    int Guests = 0;      // 0: as many as come
    bool NoExpire = false;
    bool NoTrash = false;
    bool NoBanished = false;

    velmora::LevelType LevelType = LevelType::Linear;
    bool IsHard = false;       // its objectives earn double, and it has a reward of its own
    bool IsSurvival = false;   // won when the time is over
    bool IsGrandPrix = false;

    // Guests and orders
    int ReceptionInQueueLength = 0;
    int directedGuestCount = 0;
    int luggageOrders = 0;   // guests with luggage
    int orders = 0;          // without the double ones
    int doubleOrders = 0;
    std::vector<int> fixedOrderCounts;   // of the first guests
    int minCountOrders = 0;              // of the others
    int maxCountOrders = 0;              // 0: no bounds
    OrderTimeConfig OrdersTimeReduce;
    OrderTimeConfig DoubleOrdersTimeReduce;
    int forgetfulOrdersCount = 0;
    int visibleSingleForgetfulOrderTime = 0;
    int hiddenSingleForgetfulOrderTime = 0;
    int visibleDoubleForgetfulOrderTime = 0;
    int hiddenDoubleForgetfulOrderTime = 0;
    std::string DeliveryPackages;
    int CouriersQueueLenght = 0;

    int SmartBalanceBaseDifficulty = 0;
    bool SmartBalanceActivateBase = false;
    std::vector<velmora::SmartBalanceBaseDifficulty> SmartBalanceBaseDifficulties;

    velmora::LevelId GetLevelId() const { return velmora::LevelId::TryLoadFromString(LevelId); }
    bool IsLinear() const { return LevelType == LevelType::Linear; }
    bool IsSuperHard() const { return LevelType == LevelType::SuperHard; }
    /// All goals, in the order in which a level looks for its own.
    OrderedMap<ObjectiveType, int> Scores() const;

    /// What events expect of it.
    int ApproximateMaxSmiles() const { return directedGuestCount; }
    int ApproximateMaxKey() const { return directedGuestCount; }
    int ApproximateMaxLikes() const { return orders + 2 * directedGuestCount + doubleOrders; }

    std::string ToString() const;
    void Describe(Fields& f);
};

/// What a level's director is told, by name. "DirectorName" says whose they are.
struct LevelBehaviorVariables {
    OrderedMap<std::string, std::string> BehaviorVariables;

    void Describe(Fields& f);
};

/// Rewards of a won level, by their ids; empty: none.
struct LevelWinData {
    std::string NormalLevelRewardId;
    std::string HardLevelRewardId;

    void Describe(Fields& f);
};

}
