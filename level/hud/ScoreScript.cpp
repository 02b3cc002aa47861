/*
 * Fills in one popped-up reward from an order, plays its animation and, when it is of the type the
 * level wants, flies it to the end of the score bar. Init has to come first: StartMoving and
 * ScoreDoubling are called as animation events and read the bar, amount and factor that it stored.
 * The bar hears of a flight twice, through Expect at take-off and Land on arrival.
 */
#include "level/hud/ScoreScript.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "level/hud/ScoreObjWidget.h"
#include "level/orders/MoveInOrder.h"
#include "level/session/HotelConfig.h"
#include "state/wallet/BoostersController.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {

static constexpr float flightDelay = 0.1f, flightTime = 0.3f, lastFlightTime = 0.2f, scoreCountTime = 0.45f;

static const bool scoreScriptIsKnown =
    (ComponentTypes::Add<ScoreScript>(), AnimationEvents::Add<&ScoreScript::StartMoving, &ScoreScript::ScoreDoubling>(), true);

static bool IsCounted(ObjectiveType type) {
    return type == ObjectiveType::Gold || type == ObjectiveType::ScorePoints || type == ObjectiveType::DeliveryPoints;
}

void ScoreScript::Describe(Fields& f) { f(FIELDS(type, amountLabel, thanks)); }

void ScoreScript::RideOn(Ref<Node> place) {
    node->Get<CanvasPin>()->SetTarget(place);
    SetActive(true);
    node->position = {};   // only now: the animator has just taken back how far the last flight went
}

void ScoreScript::Init(ScoreObjWidget& bar, const IOrder& order) {
    barScript = &bar;
    isObject = bar.GoalType() == type;
    amount = order.Reward()[type];
    factor = 1;
    // The two boosters multiply: a reward of 3 coins with both in use gets a factor of 4 and lands
    // as 12. The label shows the plain 3 until ScoreDoubling counts it up.
    if (type == ObjectiveType::Gold) {
        if (boosters->IsBoosterActive(BoosterName::DoubleIncome)) factor *= 2;
        if (order.UsedBooster() == BoosterName::GuestDoubleIncome) factor *= 2;
    }
    ShowAmount(amount);
    amountLabel->SetActive(IsCounted(type));
    ShowThanks(order);
    node->Get<CanvasPin>()->ClearTarget();
    SetActive(true);
    node->Get<Animator>()->SetBool("IsObject", isObject);
}

/// For the room that the guest wanted, in its colour.
void ScoreScript::ShowThanks(const IOrder& order) {
    const auto* moveIn = dynamic_cast<const MoveInOrder*>(&order);
    thanks->SetActive(type == ObjectiveType::MatchKey && moveIn);
    SceneSingleton<HotelConfig> hotel;
    // Null for an order that is not a move-in, for a scene without a HotelConfig and for a colour
    // name without an entry; all three fall back to "headline".
    const std::string* skin = moveIn && hotel ? hotel->thanksColors.Find(moveIn->ThanksColorName()) : nullptr;
    thanks->node->box.skin = skin ? *skin : "headline";
}

void ScoreScript::ShowAmount(int shown) { amountLabel->SetText(Format("+{0}", shown)); }

void ScoreScript::StartAnimator() {
    node->Get<Animator>()->SetTrigger("Start");
    Sound::Play(AudioEvent::AcceptButtonTap);
}

void ScoreScript::ForceFadeOut() { node->Get<Animator>()->SetTrigger("ForceFadeOut"); }

// Counts the label from amount to amount times factor, and the cast drops fractions on the way.
// The field amount stays as it is, because StartMoving multiplies it by the factor itself.
void ScoreScript::ScoreDoubling() {
    if (factor == 1) return;
    Tween::Value(float(amount), float(amount * factor), scoreCountTime, [this](float shown) { ShowAmount(int(shown)); }).For(this).Play();
}

void ScoreScript::StartMoving() {
    if (!isObject || !barScript) return;
    const int counted = amount * factor;
    // At a score of 8, a goal of 10 and 2 counted, 8 + 2 reaches the goal, so this flight takes
    // 0.2 seconds instead of 0.3.
    const bool isLast = barScript->CurrentScore() + counted >= barScript->Goal();
    const float seconds = isLast ? lastFlightTime : flightTime;
    const Transform space = Layout::ToScreen(*node->Parent());
    // The end of the bar is a point on the screen, so it is taken back into the parent's space
    // before the node's centre is subtracted from it.
    const Vec2 way = space.Back(barScript->EndOfBar()) - node->rect.Centre();
    // The time includes the delay, 0.1 + 0.3 = 0.4 seconds for a usual flight, so that it runs out
    // when Land is called.
    barScript->Expect(counted, flightDelay + seconds);
    // The callback captures the bar itself and tests it on landing, as the bar may be gone by
    // then.
    Sequence()
        .Interval(flightDelay)
        .Append(Tween::Move(node, way, seconds).Ease(Ease::InOutQuad))
        .OnComplete([bar = barScript, counted] {
            if (bar) bar->Land(counted);
        })
        .Play();
}

}
