/*
 * Keeps a bubble in step with one guest's order from Display until it is disabled. Display takes
 * the order and its guest, listens to the guest's two events and draws the first state. Updates
 * then complete or dismiss the bubble, decay news changes face, effects and sprites, and OnUpdate
 * drains the rim. Subclasses supply the contents through ShowWish, ApplySprites and Looks. Sets
 * from SetSpriteSets last until the order ends and are drawn only with decay news, so they should
 * come before Display.
 */
#include "level/hud/OrderBubble.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "level/hud/ScoreObjWidget.h"
#include "level/hud/ScoreScript.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "ui/widgets/CanvasPin.h"
#include <cmath>

namespace velmora {

static constexpr float grayOutTime = 3;   // seconds before the order expires

void OrderBubble::Describe(Fields& f) { f(FIELDS(defaultIcons, grayOutCurve)); }

void OrderBubble::OnCreate() {
    animator = node->Get<Animator>();
    pin = node->Get<CanvasPin>();
    ResetIcons();
}

void OrderBubble::SetSpriteSets(const BubbleIcons& given) {
    // Speeds that are not given keep the set they had.
    for (const auto& [speed, set] : given.sets) icons[speed] = set;
}

void OrderBubble::Display(IOrder& shown) {
    // A refused order leaves the bubble as it was.
    if (!CanShow(shown)) return;
    order = &shown;
    guest = shown.Guest();
    pin->SetTarget(guest->bubblePin);
    Listen<&OrderBubble::OnOrderUpdate>(guest->OnOrderUpdate);
    Listen<&OrderBubble::OnOrderDecay>(guest->OnOrderDecay);
    // Must precede OnOrderDecay below, since ShowEffects adds nothing to an order already
    // complete.
    isComplete = order->State() == Order_State::COMPLETE;
    ShowWish();
    // Called by hand, so that face, effects and sprites are right before any news comes.
    OnOrderDecay(order);
    SetActive(true);
    node->scale = {1, 1};
    for (const Ref<BubbleContent>& look : Looks()) look->SetGray({});
    OnShown();
    Sound::Play(AudioEvent::BubbleAppear);
}

void OrderBubble::OnDisable() {
    ClearEffects();
    // The guest is let go only after this, as his events are needed to stop listening.
    if (guest) {
        Ignore<&OrderBubble::OnOrderUpdate>(guest->OnOrderUpdate);
        Ignore<&OrderBubble::OnOrderDecay>(guest->OnOrderDecay);
    }
    order = {};
    guest = {};
}

Ref<velmora::Guest> OrderBubble::Customer() const { return guest; }

void OrderBubble::OnOrderUpdate(const Ref<IOrder>& updated) {
    if (updated != order) return;
    switch (order->State()) {
        // Returns past ClearEffects, which would fade out the effects that Complete has just
        // started.
        case Order_State::COMPLETE: return Complete();
        case Order_State::EXPIRED:
            Sound::Play(AudioEvent::BubbleDeath);
            animator->SetTrigger("Expire");
            guest->isSmiling = false;
            break;
        case Order_State::CANCELED: animator->SetTrigger("Disappear"); break;
        default: return;
    }
    ClearEffects();
    ResetIcons();
}

void OrderBubble::Complete() {
    if (isComplete) Log::Error("Order already has been compleeted ");
    if (order->Speed() != Order_Speed::FAST) guest->isSmiling = false;
    UpdateFace();
    isComplete = true;
    animator->SetBool("Locked", false);
    animator->SetTrigger("Complete");
    SceneSingleton<ScoreObjWidget> score;
    // The list is emptied first, so a later ClearEffects cannot touch effects that are already
    // playing.
    for (const Ref<ScoreScript>& effect : std::exchange(effects, {})) {
        if (!effect) continue;
        effect->Init(*score, *order);
        effect->StartAnimator();
    }
    ResetIcons();
}

/// Who had to wait is not pleased, until he is served at once again.
void OrderBubble::UpdateFace() {
    const Ref<velmora::Animator> face = guest->Animator();
    if (!face) return;
    const bool isSlow = order->Speed() != Order_Speed::FAST;
    if (!isSlow && face->GetBool("SuppressEmote")) face->ResetTrigger("Happy");   // it was for the order before
    face->SetBool("SuppressEmote", isSlow);
}

void OrderBubble::OnOrderDecay(const Ref<IOrder>& decayed) {
    if (decayed != order) return;
    UpdateFace();
    ShowEffects();
    // A remaining time of NaN counts as FAST, whatever the speed says.
    const Order_Speed stage = std::isnan(order->GetRemainingTime()) ? Order_Speed::FAST : order->Speed();
    const DataFile<BubbleSpriteSet>* set = icons.Find(stage);
    if (set && *set) ApplySprites(**set);
    if (stage == Order_Speed::SLOW && !order->DecayWarning()) Sound::Play(AudioEvent::BubbleDying);
}

std::vector<ObjectiveType> OrderBubble::WantedEffects() const {
    std::vector<ObjectiveType> wanted;
    // Effects are for orders still FAST; once slower, the empty list makes ShowEffects fade out
    // those that ride.
    if (order->Speed() != Order_Speed::FAST) return wanted;
    const OrderReward reward = order->GetReward();
    for (ObjectiveType type : {ObjectiveType::Fireworks, ObjectiveType::Pearls})
        if (reward[type] > 0) wanted.push_back(type);
    return wanted;
}

void OrderBubble::ShowEffects() {
    SceneSingleton<ScoreObjWidget> score;
    if (!score || isComplete) return;
    const std::vector<ObjectiveType> wanted = WantedEffects();
    // Empty refs go too, which lets the search below use each effect unchecked. If Fireworks rides
    // and Fireworks and Pearls are wanted, Fireworks stays and only Pearls is taken.
    std::erase_if(effects, [&](const Ref<ScoreScript>& effect) {
        if (effect && std::ranges::find(wanted, effect->FabType()) != wanted.end()) return false;
        if (effect) effect->ForceFadeOut();
        return true;
    });
    for (ObjectiveType type : wanted) {
        if (std::ranges::any_of(effects, [&](const Ref<ScoreScript>& effect) { return effect->FabType() == type; })) continue;
        Ref<ScoreScript> effect = score->TakeObject(type);
        if (!effect) continue;
        effect->RideOn(ScorePin(type));
        effects.push_back(effect);
    }
}

void OrderBubble::ClearEffects() {
    for (const Ref<ScoreScript>& effect : std::exchange(effects, {}))
        if (effect) effect->ForceFadeOut();
}

/// A node of the template that is named after the objective; else the bubble itself.
Ref<Node> OrderBubble::ScorePin(ObjectiveType type) const {
    Ref<Node> place = node->FindNode(ToText(type));
    return place ? place : node;
}

void OrderBubble::OnUpdate() {
    if (!order) return;
    const float left = order->GetRemainingTime();
    // A comparison with NaN is false, so such an order never turns gray.
    const bool isGray = order->State() != Order_State::EXPIRED && left <= grayOutTime;
    for (const Ref<BubbleContent>& look : Looks()) {
        // A stage decayed by 0.25 leaves the rim 0.75 full.
        look->SetFill(1 - order->StageDecay());
        // With 3 seconds left the curve is read at 0, with 1.5 at 0.5. The clamp holds curves that
        // overshoot; nullopt takes the gray away.
        look->SetGray(isGray ? std::optional(std::clamp(grayOutCurve(1 - left / grayOutTime), 0.f, 1.f)) : std::nullopt);
    }
}

bool OrderBubble::HasPendingScoreRewardVisuals() const {
    if (!order || order->State() != Order_State::COMPLETE) return false;
    return order->Reward()[ObjectiveType::Smile] >= 1 || order->Reward()[ObjectiveType::Likes] > 0;
}

void OrderBubble::Press(Vec2 at) {
    // While there is an order its own station counts, even if it has none; the one from
    // SetInteractable serves only without an order.
    const Ref<Interactable> station = order ? order->Interactable() : interactable;
    if (station && station->IsActive()) station->Press(at);
}

}
