/*
 * Changes orders right after they are made, as the assets' lists of modifiers ask. Some act at
 * once, on the order's time or its golden state. Others attach an object to the order, which
 * listens to the guest's order updates and acts when that order reaches a certain state.
 */
#include "level/orders/OrderModifiers.h"
#include "level/boosters/RocketBooster.h"
#include "level/hud/ForgottenBubble.h"
#include "level/orders/OrderTimeCalculator.h"
#include "level/people/Guest.h"
#include "state/wallet/BuffController.h"
#include <algorithm>
#include <functional>

namespace velmora {

// The common base of the two forgetful kinds isn't listed, so data can name only those two.
static const bool orderModifiersAreKnown =
    (Kinds<OrderModifierAsset>::Add<ForgottenDoubleOrderModifierAsset, ForgottenSingleOrderModifierAsset, GoldenBuffOrderModifierAsset,
                                    ModifyOrderTime, UseRocketOnOrderComplete>(),
     true);

void ForgottenOrderModifierAsset::Modify(IOrder& order) const { order.Attach(Make<ForgottenOrderModifier>(order, data)); }

void GoldenBuffOrderModifierAsset::Modify(IOrder& order) const {
    const BuffController& buffs = Inject();
    // Asked once, when the order is made: a buff that starts later doesn't turn it golden.
    if (buffs.IsBuffActive(BuffName::GrandPrixGoldenOrdersInfinite)) order.SetGolden();
}

void ModifyOrderTime::Describe(Fields& f) { f(FIELDS(fast, medium, slow)); }

void ModifyOrderTime::Modify(IOrder& order) const {
    order.TimeConfigModifier().AddModification(fast, medium, slow);
    // The order hears of the change only after the formulas are in, so that it reckons with the
    // new times.
    order.OnPatienceChanged();
}

namespace {

/// Hears the end of one order.
class OrderCompletionObserver : public Object {
public:
    OrderCompletionObserver(IOrder& order, std::function<void(IOrder&)> onComplete) : order(&order), onComplete(std::move(onComplete)) {
        Listen<&OrderCompletionObserver::OnOrderUpdate>(order.Guest()->OnOrderUpdate);
    }

private:
    void OnOrderUpdate(const Ref<IOrder>& updated) {
        if (updated != order || order->State() != Order_State::COMPLETE) return;
        // The callback is taken out before it runs, so further updates in COMPLETE don't call it
        // again.
        if (std::function<void(IOrder&)> complete = std::exchange(onComplete, nullptr)) complete(*order);
    }
    Ref<IOrder> order;
    std::function<void(IOrder&)> onComplete;
};

}

void UseRocketOnOrderComplete::Describe(Fields& f) { f(FIELDS(multiOrderSpeed)); }

void UseRocketOnOrderComplete::Modify(IOrder& order) const {
    // The stages are copied into the callback, which runs long after Modify has returned. An empty
    // list never launches a rocket.
    order.Attach(Make<OrderCompletionObserver>(order, [speeds = multiOrderSpeed](IOrder& complete) {
        if (std::ranges::count(speeds, complete.Speed())) RocketBooster::Use();
    }));
}

ForgottenOrderModifier::ForgottenOrderModifier(IOrder& order, ForgottenOrderTimeData data) : order(&order), data(data) {
    Listen<&ForgottenOrderModifier::OnOrderUpdate>(order.Guest()->OnOrderUpdate);
}

void ForgottenOrderModifier::OnOrderUpdate(const Ref<IOrder>& updated) {
    // The guest's updates can concern another order, so both the order and its state are checked.
    if (updated != order || order->State() != Order_State::SERVABLE) return;
    // The bubble is known only by its interface; the cast reaches its node, where the forgetting
    // part sits, if there is one.
    const auto* bubble = order->Bubble() ? dynamic_cast<const Component*>(&*order->Bubble()) : nullptr;
    if (Ref<ForgottenBubbleBase> forgetful = bubble ? bubble->node->Get<ForgottenBubbleBase>() : Ref<ForgottenBubbleBase>())
        if (!forgetful->IsForgetting()) forgetful->Begin(*order, data);
}

}
