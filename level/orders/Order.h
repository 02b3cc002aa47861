/*
 * Holds what an order is made with and the state that changes while its guest waits. Initialize
 * copies the values in; from then on the clock and the config decide the stage, and the stage
 * decides the reward. Derived kinds change the times, the bubble or the reward by overriding the
 * virtual methods, while the order of steps in a state change stays private to the base. It has to
 * be initialized before it becomes SERVABLE, because the times are worked out with the guest.
 */
#pragma once
#include "level/orders/IOrder.h"
#include "level/orders/OrderTimeCalculator.h"
#include <set>

namespace velmora {

/// What an order is made with.
struct OrderValues {
    std::string icon;
    OrderTimeConfig config;
    OrderRewardConfig rewardConfig;   // coins
    OrderRewardConfig likesRewardConfig, scorePointsRewardConfig, fireworksRewardConfig, pearlRewardConfig;
    int deliveryPoints = 0;
    velmora::ServantRole servant = velmora::ServantRole::Bellboy;

    /// What it earns in this stage, with all that changes rewards for a while.
    OrderReward GetReward(Order_Speed stage) const;
    void Describe(Fields& f);
};

/// One thing that a guest wants.
class Order : public IOrder {
public:
    // Sets the first state directly, so nobody is told of it and no bubble is shown.
    explicit Order(Order_State state = Order_State::NON_SERVABLE) : state(state) {}
    void Initialize(velmora::Guest& guest, OrderAsset& asset, const OrderValues& values);

    Order_State State() const override { return state; }
    void SetState(Order_State newState) override;
    Order_Speed Speed() const override { return speed; }
    bool DecayWarning() const override { return decayWarning; }
    bool IsLocked() const override { return isLocked; }
    void SetLocked(bool locked) override;
    bool IsGolden() const override { return isGolden; }
    void SetGolden() override;

    Ref<velmora::Guest> Guest() const override { return guest; }
    Ref<OrderAsset> Asset() const override { return asset; }
    std::string Icon() const override { return values.icon; }
    velmora::ServantRole ServantRole() const override { return values.servant; }
    Ref<IGuestBubble> Bubble() const override { return bubble; }
    void SetBubbleIcons(BubbleIcons icons) override { bubbleIcons = std::move(icons); }
    Ref<velmora::Interactable> Interactable() const override;
    void SetInteractable(Ref<velmora::Interactable> station) override { interactable = station; }

    const OrderTimeConfig& Config() const override { return config; }
    // The times as they were given, before patience, buffs and level reductions; Config() has
    // those once the order was servable.
    const OrderTimeConfig& InitialTimeConfig() const override { return values.config; }
    // Config() takes up what is changed here when OnPatienceChanged next works out the times.
    OrderTimeCalculator& TimeConfigModifier() override { return timeCalculator; }
    void OnPatienceChanged() override;
    float StageDecay() const override;
    float TimeBeforeNextStage() const override;
    // Falls below zero when the time is over, which is what Update tests. At exactly zero the
    // order still waits.
    float GetRemainingTime() const override { return config.TotalTime() - clock; }

    void Update(float seconds) override;
    void Renew() override;
    void AddTime(float seconds) override;
    void Decay(Order_Speed stage) override;
    void Expire() override;
    void Cancel() override { SetState(Order_State::CANCELED); }
    void Freeze(const std::string& blockerId, bool freeze) override;

    OrderReward GetReward() override;
    // Filled when the order becomes COMPLETE; GetReward() works it out for the present moment
    // instead.
    const OrderReward& Reward() const override { return reward; }
    RewardOrderCategory GetRewardOrderCategory() const override { return RewardOrderCategory::Food; }
    BoosterName UsedBooster() const override { return usedBooster; }
    void SetUsedBooster(BoosterName booster) override;
    void OnEnd() override { Ended(); }

protected:
    // Called after the new state is set, and after the reward is stored, but before the guest
    // hears of it.
    virtual void OnStateChange() {}
    virtual OrderTimeConfig CalculateTimes() const;
    virtual Ref<IGuestBubble> TakeBubble(IBubblePools& pools) const { return pools.GetBubble(ServantRole()); }

    static int Modified(ObjectiveType type, int amount);
    Order_Speed StageOfClock() const { return config.GetSpeed(clock); }

    OrderValues values;
    OrderTimeCalculator timeCalculator;
    float clock = 0;   // the seconds that its guest has waited
    OrderReward reward;

private:
    void ShowBubble();
    void Pay();
    void SetSpeed(Order_Speed stage);
    // On the same scale as clock, counted from the start of the order and not of the stage.
    float StageEnd() const { return config.GetStart(speed) + config.GetTime(speed); }
    // Only the last stage can be endless; the earlier ones still run out when the order never
    // expires.
    bool IsEndless() const { return speed == Order_Speed::SLOW && config.neverExpires; }

    Order_State state;
    Order_Speed speed = Order_Speed::FAST;
    bool decayWarning = false, isLocked = false, isGolden = false;
    // The clock stands still as long as one id is in here.
    std::set<std::string> freezeBlockers;
    OrderTimeConfig config;
    Ref<velmora::Guest> guest;
    Ref<OrderAsset> asset;
    Ref<velmora::Interactable> interactable;
    Ref<IGuestBubble> bubble;
    BubbleIcons bubbleIcons;
    BoosterName usedBooster = BoosterName::None;
};

}
