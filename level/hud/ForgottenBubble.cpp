/*
 * Lets the pictures on a bubble come and go as the guest forgets his wish. Begin binds the
 * component to one order and listens to it; OnUpdate moves a phase through the visible and then
 * the hidden time; Show sets the pictures and the guest's gesture; End undoes all of it. The
 * subclasses supply the pictures through Wishes.
 */
#include "level/hud/ForgottenBubble.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/OrderModifiers.h"
#include "level/people/Guest.h"

namespace velmora {

template struct Components<ForgottenDoubleOrderBubble, ForgottenSingleOrderBubble>;

void ForgottenBubbleBase::Describe(Fields& f) { f(FIELDS(frame, contents, hiddenSprite)); }

void ForgottenBubbleBase::Begin(IOrder& forgotten, const ForgottenOrderTimeData& data) {
    order = &forgotten;
    visibleTime = data.firstTimeChunk;
    hiddenTime = data.secondTimeChunk;
    phase = 0;
    lastOrderSpeed = Order_Speed::FAST;
    Listen<&ForgottenBubbleBase::OnRenew>(order->OnOrderRenew);
    Listen<&ForgottenBubbleBase::OnOrderUpdate>(order->Guest()->OnOrderUpdate);
    frame->SetActive(true);
}

void ForgottenBubbleBase::End() {
    // End may be reached twice, by the order's update and by OnDisable; the second call does
    // nothing.
    if (!order) return;
    // The order must still be set here, since Show reads the wishes and the guest from it.
    Show(false);
    Ignore<&ForgottenBubbleBase::OnRenew>(order->OnOrderRenew);
    if (order->Guest()) Ignore<&ForgottenBubbleBase::OnOrderUpdate>(order->Guest()->OnOrderUpdate);
    frame->SetActive(false);
    order = {};
}

void ForgottenBubbleBase::OnRenew() {
    phase = 0;
    lastOrderSpeed = Order_Speed::FAST;
}

void ForgottenBubbleBase::OnOrderUpdate(const Ref<IOrder>& updated) {
    if (updated == order && order->State() != Order_State::SERVABLE) End();
}

void ForgottenBubbleBase::OnUpdate() {
    if (!order) return;
    // A change of speed starts the cycle again with the wish visible.
    if (std::exchange(lastOrderSpeed, order->Speed()) != order->Speed()) phase = 0;
    else phase += Clock::Delta();
    // With 4 seconds visible and 2 hidden, the pictures are hidden from 4 to 6, and at 6 the cycle
    // starts over.
    if (phase >= visibleTime + hiddenTime) phase = 0;
    Show(phase >= visibleTime && order->Speed() != Order_Speed::SLOW);
}

void ForgottenBubbleBase::Show(bool hidden) {
    const std::vector<Wish> wishes = Wishes();
    // The shorter list sets the end, so surplus pictures or wishes are left alone.
    for (std::size_t i = 0; i < std::min(contents.size(), wishes.size()); ++i)
        contents[i]->SetSprite(hidden && wishes[i].canBeForgotten ? hiddenSprite : wishes[i].icon);
    // The pictures are set on each call, but the guest's animator is touched only when the state
    // changes.
    if (std::exchange(isHidden, hidden) == hidden || !order->Guest()) return;
    const Ref<Animator> guest = order->Guest()->Animator();
    if (!guest) return;
    // Animators without a "Think" parameter use "Talk" instead.
    guest->SetBool(guest->HasParameter("Think", AnimatorParameter::Bool) ? "Think" : "Talk", hidden);
}

std::vector<ForgottenBubbleBase::Wish> ForgottenSingleOrderBubble::Wishes() const { return {{order->Icon()}}; }

std::vector<ForgottenBubbleBase::Wish> ForgottenDoubleOrderBubble::Wishes() const {
    const auto* several = dynamic_cast<const MultiOrder*>(&*order);
    if (!several) return {};
    std::vector<Wish> wishes;
    // The size before the push is the index of this icon, so Icons and AllItemsInfo must keep the
    // same order.
    for (const std::string& icon : several->Icons()) wishes.push_back({icon, !several->AllItemsInfo()[wishes.size()].Recieved});
    return wishes;
}

}
