#pragma once
#include "engine/object/Owned.h"
#include "level/orders/IGuestBubble.h"
#include "state/objectives/OrderReward.h"
#include "messages/BoosterName.h"
#include "state/objectives/OrderTimeConfig.h"

namespace velmora {

class Guest;
class OrderAsset;
class OrderTimeCalculator;

/// What a guest wants, with the clock that measures how long he has waited for it. His guest owns it.
///
/// The clock runs while the order is SERVABLE, through FAST, MEDIUM and SLOW, and then expires it. The stage in which it becomes
/// COMPLETE decides what it earns.
class IOrder : public Object {
public:
    CallbackList<> Ended, OnOrderRenew;

    virtual Order_State State() const = 0;
    virtual void SetState(Order_State state) = 0;
    virtual Order_Speed Speed() const = 0;
    virtual bool DecayWarning() const = 0;   // its stage ends within three seconds

    virtual bool IsLocked() const = 0;   // somebody else comes first
    virtual void SetLocked(bool locked) = 0;
    virtual bool IsGolden() const = 0;   // its clock stands, and it earns the most
    virtual void SetGolden() = 0;

    virtual Ref<velmora::Guest> Guest() const = 0;
    virtual Ref<OrderAsset> Asset() const = 0;   // from which it was made
    virtual std::string Icon() const = 0;
    virtual velmora::ServantRole ServantRole() const = 0;
    virtual Ref<IGuestBubble> Bubble() const = 0;
    virtual void SetBubbleIcons(BubbleIcons icons) = 0;
    /// The station that serves it: its own, or the one whose customer its guest is.
    virtual Ref<velmora::Interactable> Interactable() const = 0;
    virtual void SetInteractable(Ref<velmora::Interactable> station) = 0;

    virtual const OrderTimeConfig& Config() const = 0;
    virtual const OrderTimeConfig& InitialTimeConfig() const = 0;
    /// Formulas that change the times of this order alone. They count from the next OnPatienceChanged on.
    virtual OrderTimeCalculator& TimeConfigModifier() = 0;
    virtual void OnPatienceChanged() = 0;   // reckons the stages' lengths anew; the clock keeps its share of its stage
    virtual float StageDecay() const = 0;   // the share of the stage that is used up
    virtual float TimeBeforeNextStage() const = 0;
    virtual float GetRemainingTime() const = 0;   // before it expires

    virtual void Update(float seconds) = 0;
    virtual void Renew() = 0;
    virtual void AddTime(float seconds) = 0;
    virtual void Decay(Order_Speed stage) = 0;   // to the start of that stage
    virtual void Expire() = 0;
    virtual void Cancel() = 0;
    /// Its clock stands while anybody holds it so.
    virtual void Freeze(const std::string& blockerId, bool freeze) = 0;

    virtual OrderReward GetReward() = 0;             // for the stage in which it is now
    virtual const OrderReward& Reward() const = 0;   // since it is complete
    virtual RewardOrderCategory GetRewardOrderCategory() const = 0;
    virtual BoosterName UsedBooster() const = 0;   // of those for a guest
    virtual void SetUsedBooster(BoosterName booster) = 0;

    /// Its guest no longer waits for it, however that came.
    virtual void OnEnd() = 0;

    /// Something that lives as long as the order.
    void Attach(Owned<Object> companion) { companions.push_back(std::move(companion)); }

private:
    std::vector<Owned<Object>> companions;
};

}
