#pragma once
#include "level/orders/GuestRoutineOrder.h"
#include "level/stations/SuiteType.h"

namespace velmora {

class IReceptionDesk;
class Suite;

/// Asks for a room at the reception, or leaves one there.
class MoveInAsset : public GuestRoutineOrder {
public:
    std::string MatchKeyColorName;                        // in whose colour its guest thanks for the right room
    OrderedMap<std::string, std::string> suitesRewards;   // by the kind of a room the upgrade that says what it earns
    SuiteType correctSuiteType;                           // which earns a bonus
    std::vector<SuiteType> ignoredSuiteTypes;             // are not offered
    std::string notAvailableHint;                         // for when there are only others
    bool moveOut = false;
    std::string InWaypoint = "MoveInReception", OutWaypoint = "MoveOutReception";

    void Describe(Fields& f) override;
    void FillValues() override;

    /// Takes the place of any kind that a guest wants.
    bool IsJokerSuite(const SuiteType& type) const;
    OrderRewardConfig GetSuiteReward(const SuiteType& type, bool withBonus) const;
    /// How a stay in that room begins or ends.
    struct Stay {
        SuiteType type;
        bool moveOut = false;
        bool isSmiling = true;
        bool hasJoker = false;   // any room is the right one for him
    };
    OrderReward GetReward(OrderValues with, const Stay& stay, Order_Speed stage) const;
    /// How much longer its guest will wait for all that he orders.
    OrderTimeConfig GetSuitePatience(const SuiteType& type) const;

protected:
    const GuestRoutineOrderData* GetData() const override { return FindData(Balance().MoveInAssetsData); }
    Owned<RoutineOrder> MakeOrder() const override;

private:
    OrderRewardConfig GetStayReward(const OrderRewardConfig& own, const Stay& stay) const;
    /// None for a kind that can't be moved into.
    const UpgradeTierData* GetSuiteTier(const SuiteType& type) const;
};

class MoveInOrder : public RoutineOrder {
public:
    bool IsMoveOut() const { return moveOut; }
    velmora::MoveInAsset& MoveInAsset() const;
    /// The kind of room whose colour the guest's thanks have.
    const std::string& ThanksColorName() const;

    std::string Icon() const override;
    void InitBehavior(BehaviorTree& behavior) override;
    bool CanMoveIn(const Suite& suite) const;
    /// The guest owns the room from now on. False when it is none for him.
    bool TryMoveIn(Suite& suite);

    Ref<velmora::Interactable> Interactable() const override;
    void SetInteractable(Ref<velmora::Interactable> station) override;
    OrderReward GetReward() override;
    RewardOrderCategory GetRewardOrderCategory() const override;
    void OnEnd() override;

private:
    bool moveOut = false;
    SuiteType suiteType;
    Ref<IReceptionDesk> Reception() const;
    Ref<Node> desk;
};

}
