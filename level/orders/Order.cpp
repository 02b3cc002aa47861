/*
 * Runs the life of an order: its clock, its stages, its end and its pay. While the order is
 * SERVABLE, Update moves the clock, derives the stage from it and lets the order expire when no
 * time remains. Renew, AddTime and Expire set the clock themselves and call Update(0) to draw the
 * consequences. State changes go through SetState, which tells the order's own class, the guest
 * and the listeners in turn, and pays last.
 */
#include "level/orders/Order.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "engine/Log.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/orders/ObjectivesRewardModifier.h"
#include "level/orders/OrderAsset.h"
#include "level/orders/Patience.h"
#include "level/people/Guest.h"
#include "level/session/DebugLevelSettings.h"
#include "level/stations/Interactable.h"
#include "level/stations/ServingStations.h"
#include "meta/levels/IObjectivesRewardController.h"
#include <cmath>
#include <limits>

namespace velmora {

static constexpr float decayWarningTime = 3;

// Each amount passes through the modifier of its own objective. Delivery points are the same in
// every stage.
OrderReward OrderValues::GetReward(Order_Speed stage) const {
    ObjectivesRewardModifier& modifier = Inject();
    OrderReward earned;
    auto earn = [&](ObjectiveType type, int amount) { earned.Set(type, modifier.Modify(type, amount)); };
    earn(ObjectiveType::Gold, rewardConfig.GetReward(stage));
    earn(ObjectiveType::Likes, likesRewardConfig.GetReward(stage));
    earn(ObjectiveType::ScorePoints, scorePointsRewardConfig.GetReward(stage));
    earn(ObjectiveType::Fireworks, fireworksRewardConfig.GetReward(stage));
    earn(ObjectiveType::Pearls, pearlRewardConfig.GetReward(stage));
    earn(ObjectiveType::DeliveryPoints, deliveryPoints);
    return earned;
}

void OrderValues::Describe(Fields& f) {
    f(FIELDS(icon, config, rewardConfig, likesRewardConfig, scorePointsRewardConfig, fireworksRewardConfig, pearlRewardConfig));
    f(FIELDS(deliveryPoints, servant));
}

void Order::Initialize(velmora::Guest& whose, OrderAsset& from, const OrderValues& with) {
    guest = &whose;
    asset = &from;
    values = with;
    config = with.config;
}

void Order::SetState(Order_State newState) {
    if (newState == state) return;
    const Ref<Order> self = this;   // who hears of it may end the level, and the order
    const Order_State previous = std::exchange(state, newState);
    if (state == Order_State::SERVABLE) {
        // The times must be worked out before the bubble is displayed, as it gets this order to
        // show.
        OnPatienceChanged();
        ShowBubble();
    }
    const bool isDone = state == Order_State::COMPLETE;
    if (isDone) {
        // Must be stored before the events: those who count earnings read Reward() while
        // Order_StateChange is fired, and Pay uses the same value.
        reward = GetReward();
        EventManager::Fire(Order_Finished{this});
    }
    if (self) OnStateChange();
    if (self && guest) guest->OnOrderUpdate(this);
    if (self) EventManager::Fire(Order_StateChange{this, previous, state});
    if (self && isDone) Pay();
}

void Order::ShowBubble() {
    if (bubble && bubble->Order() == Ref<IOrder>(this)) return;   // it waits again, and still has one
    SceneSingleton<IBubblePools> pools;
    if (pools) bubble = TakeBubble(*pools);
    if (!bubble) return;
    bubble->SetSpriteSets(bubbleIcons);
    bubble->Display(*this);
}

/// After all have counted it: what it earns may end the level.
void Order::Pay() {
    IObjectivesRewardController& rewards = Inject();
    rewards.ApplyReward(reward, usedBooster, GetRewardOrderCategory(), true);
}

void Order::SetLocked(bool locked) {
    if (std::exchange(isLocked, locked) == locked) return;
    const Ref<Order> self = this;
    if (guest) guest->OnOrderUpdate(this);
    if (self) EventManager::Fire(Order_LockChange{this});
}

// With the clock at zero and Update adding no more time to a golden order, it stays in the fast
// stage as time passes.
void Order::SetGolden() {
    isGolden = true;
    clock = 0;
    SetSpeed(Order_Speed::FAST);
    if (guest) guest->OnOrderUpdate(this);   // he may wait already
}

void Order::SetUsedBooster(BoosterName booster) {
    usedBooster = booster;
    if (booster == BoosterName::GuestGoldenOrder) SetGolden();
}

// A station that was set goes first. Otherwise it is the first enabled one whose customer is this
// guest, or none.
Ref<velmora::Interactable> Order::Interactable() const {
    if (interactable) return interactable;
    for (velmora::Interactable* station : velmora::Interactable::EnabledInteractables()) {
        const Ref<IGuestOrderInteractable> serving = station->node->Get<IGuestOrderInteractable>();
        if (serving && serving->Customer() == guest) return station;
    }
    return {};
}

OrderTimeConfig Order::CalculateTimes() const {
    OrderTimeConfig reduce = asset ? asset->LevelTimeReduce(&LevelInfo::OrdersTimeReduce) : OrderTimeConfig();
    return timeCalculator.Calculate(values.config, reduce) + Patience::Get(*guest->node) +
           GetBuffedPatience(GetRewardOrderCategory() == RewardOrderCategory::MoveIn);
}

void Order::OnPatienceChanged() {
    if (state != Order_State::SERVABLE) return;
    // Taken from the old times before they are replaced, so that the guest stays equally far into
    // his stage. With a start of 10, a length of 20 and the clock at 20 the share is 0.5; a new
    // start of 15 and length of 30 put the clock at 30.
    const float share = StageDecay();
    config = CalculateTimes();
    const float length = config.GetTime(speed);
    clock = config.GetStart(speed) + (std::isfinite(length) ? share * length : 0);
    guest->currentOrderConfig = config;
}

// The share of the current stage that has passed. It is 0 for a stage without length or end, which
// also avoids dividing by zero or infinity.
float Order::StageDecay() const {
    const float length = config.GetTime(speed);
    if (length <= 0 || !std::isfinite(length) || IsEndless()) return 0;
    return (clock - config.GetStart(speed)) / length;
}

float Order::TimeBeforeNextStage() const { return IsEndless() ? std::numeric_limits<float>::max() : StageEnd() - clock; }

void Order::Update(float seconds) {
    if (state != Order_State::SERVABLE) return;
    // Only the adding of time is held up; the checks below still run for a golden or frozen order.
    if (!isGolden && freezeBlockers.empty() && !DebugLevelSettings::AreOrdersFrozen()) clock += seconds;
    if (GetRemainingTime() < 0 && !config.neverExpires) {
        const Ref<Order> self = this;
        EventManager::Fire(Order_WantsToExpire{this});   // who hears it may turn the clock back
        if (self && state == Order_State::SERVABLE && GetRemainingTime() < 0) SetState(Order_State::EXPIRED);
        return;
    }
    SetSpeed(StageOfClock());
    // Warns once in a stage, until SetSpeed clears the mark. For a stage that ends at 20 seconds
    // the warning comes when the clock reaches 17.
    if (decayWarning || IsEndless() || clock + decayWarningTime < StageEnd()) return;
    decayWarning = true;
    guest->OnOrderDecay(this);
}

void Order::SetSpeed(Order_Speed stage) {
    if (std::exchange(speed, stage) == stage) return;
    decayWarning = false;
    guest->OnOrderDecay(this);
}

void Order::Renew() {
    if (state == Order_State::EXPIRED) return;
    clock = 0;
    Update(0);
    OnOrderRenew();
}

// Gives the guest time by turning the clock back, at most to zero: 2 seconds waited and 5 added
// leave 0, not -3.
void Order::AddTime(float seconds) {
    clock = std::max(clock - seconds, 0.f);
    Update(0);
}

void Order::Decay(Order_Speed stage) {
    Renew();
    Update(config.GetStart(stage));
}

void Order::Expire() {
    if (state == Order_State::EXPIRED) return;
    // One second past the end makes the remaining time -1, and Update then takes the usual way, so
    // a listener of Order_WantsToExpire can still save the order.
    clock = config.TotalTime() + 1;
    Update(0);
}

// Blockers are kept by id: the same id twice counts once, and with two ids the clock runs again
// only after both are removed.
void Order::Freeze(const std::string& blockerId, bool freeze) {
    const bool isChanged = freeze ? freezeBlockers.insert(blockerId).second : freezeBlockers.erase(blockerId) > 0;
    if (isChanged) Log::Info("[HotelOrder] {0} freeze blocker: {1}", freeze ? "Added" : "Removed", blockerId);
}

int Order::Modified(ObjectiveType type, int amount) {
    ObjectivesRewardModifier& modifier = Inject();
    return modifier.Modify(type, amount);
}

OrderReward Order::GetReward() { return values.GetReward(StageOfClock()); }

}
