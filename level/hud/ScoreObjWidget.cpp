/*
 * Shows the level's score and sends rewards flying from finished orders. Each finished order
 * yields pooled ScoreScript objects, one per visible reward, which ride on the bubble and are then
 * started. Progress is kept twice: Expect moves the bars towards a coming amount, while Land adds
 * it to the number and checks the goal. Reset puts both back to zero for every level.
 */
#include "level/hud/ScoreObjWidget.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "level/goals/HotelFeatureUnlockDataProvider.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjectiveIcon.h"
#include "level/hud/ScoreScript.h"
#include "level/people/Guest.h"

namespace velmora {

static constexpr int ScorePoolSize = 4;   // made before the first order needs them
static constexpr float prebarLag = 0.2f, barLag = 0.1f;

template struct Components<ScoreObjWidget>;

void ScoreObjWidget::Describe(Fields& f) {
    f(FIELDS(bar, prebar, goldenBar, curScoreLabel, targetScore, barIcon, targetCheck, samplePool, objectsLayer, barSet));
}

void ScoreObjWidget::OnCreate() {
    // Must come before Reset, which fills the pool of the goal's type.
    MakePools();
    Listen<Level_Prepare, &ScoreObjWidget::Reset>();
    Listen<Level_Started, &ScoreObjWidget::ShowIcon>();
    Listen<&ScoreObjWidget::OnOrderFinished>();
    Reset();
}

void ScoreObjWidget::MakePools() {
    for (const Ref<ScoreScript>& sample : samplePool) {
        auto& pool = node->AddChild(Format("{0}ObjectPool", sample->FabType())).Add<ObjectPool>();
        pool.node->SetActive(false);
        pool.sample = sample->node;
        objectsPools[sample->FabType()] = &pool;
    }
}

ObjectiveType ScoreObjWidget::GoalType() const {
    const ObjectiveType type = objectives.ScoreObjective.Type();
    // Grind is scored in gold, so it borrows the bar, icon and pool of Gold.
    return type == ObjectiveType::Grind ? ObjectiveType::Gold : type;
}

int ScoreObjWidget::Goal() const { return objectives.ScoreObjective.CurrentGoal(); }

void ScoreObjWidget::Reset() {
    const ObjectiveType type = GoalType();
    SetCurrentScore(0);
    barFillAmount = 0;
    for (const Ref<Image>& each : {bar, prebar}) {
        // A fill still running from the last level would overwrite the zero.
        Tweens::Kill(*each->node);
        each->SetFill(0);
    }
    bar->node->box.skin = barSet.Get(type, "green");
    barIcon->SetType(type);
    barIcon->SetActive(false);
    targetScore->SetText(Format("{0}", Goal()));
    ShowGoalMet(false);
    // ShowGoalMet(false) has just turned it on; it stays hidden until ShowIcon.
    targetScore->SetActive(false);
    if (const Ref<ObjectPool>* pool = objectsPools.Find(type))
        (*pool)->InstantiateSample(std::max(0, ScorePoolSize - (*pool)->AllObjectsCount()));
}

void ScoreObjWidget::ShowIcon() {
    barIcon->SetActive(true);
    targetScore->SetActive(objectives.ScoreObjective.IsActive() && !goldenBar->node->IsActiveSelf());
}

void ScoreObjWidget::SetCurrentScore(int score) {
    curscore = score;
    curScoreLabel->SetText(Format("{0}", score));
}

void ScoreObjWidget::OnOrderFinished(const Order_Finished& e) {
    if (e.Order && e.Order->Guest()) AnimateScores(e.Order->Guest()->bubblePin, *e.Order, e.Order->Bubble());
}

/// Smiles, fireworks and pearls ride on the bubble, which starts them itself.
bool ScoreObjWidget::IsShown(ObjectiveType type) const {
    switch (type) {
        case ObjectiveType::Smile:
        case ObjectiveType::Fireworks:
        case ObjectiveType::Pearls: return false;
        // Key and MatchKey exclude each other: when the goal is Key only Key can show, otherwise
        // only MatchKey.
        case ObjectiveType::MatchKey: return GoalType() != ObjectiveType::Key && unlocks.IsObjectiveUnlocked(type);
        case ObjectiveType::Key: return GoalType() == ObjectiveType::Key && unlocks.IsObjectiveUnlocked(type);
        default: return unlocks.IsObjectiveUnlocked(type);
    }
}

void ScoreObjWidget::AnimateScores(Ref<Node> origin, IOrder& order, Ref<IGuestBubble> bubble) {
    for (const auto& [type, amount] : order.Reward().Rewards) {
        // Amounts below 1 give nothing to fly.
        if (amount < 1 || !IsShown(type)) continue;
        Ref<ScoreScript> object = TakeObject(type);
        if (!object) continue;
        const Ref<Node> pin = bubble ? bubble->ScorePin(type) : Ref<Node>();
        // Without a bubble the object starts from the guest's pin.
        object->RideOn(pin ? pin : origin);
        object->Init(*this, order);
        object->StartAnimator();
    }
}

// Gives null for a type without a sample, so callers must check.
Ref<ScoreScript> ScoreObjWidget::TakeObject(ObjectiveType type) {
    const Ref<ObjectPool>* pool = objectsPools.Find(type);
    return pool ? (*pool)->Get(*objectsLayer).Get<ScoreScript>() : nullptr;
}

Vec2 ScoreObjWidget::EndOfBar() const {
    const Rect seen = Layout::OnScreen(*bar->node);
    // Follows the fill as drawn now, not the expected one: a bar at x 100, 200 wide and 0.25 full,
    // ends at 150.
    return {seen.x + seen.w * bar->node->box.fill, seen.y + seen.h};
}

void ScoreObjWidget::Expect(int amount, float seconds) {
    // Guards the division below against a goal of zero.
    if (Goal() < 1) return;
    barFillAmount += float(amount) / float(Goal());
    // Only the drawn share stops at 1; the sum may run past it.
    const float share = std::min(barFillAmount, 1.f);
    // With goal 100, amount 20 and 0.5 seconds, the share grows by 0.2; prebar starts after 0.3
    // seconds and bar after 0.4. For times under 0.2 the wait is 0.
    const float wait = std::max(0.f, seconds - prebarLag);
    Sequence().Interval(wait).Append(Tween::Fill(prebar->node, share, seconds)).Play();
    Sequence().Interval(wait + barLag).Append(Tween::Fill(bar->node, share, seconds)).Play();
}

void ScoreObjWidget::Land(int amount) {
    SetCurrentScore(curscore + amount);
    const IScoreObjective& goal = objectives.ScoreObjective;
    // The goal is judged by the objective's own score, not by the number shown here. An active
    // golden bar means it was already celebrated, so the sound plays once until Reset.
    if (!goal.IsActive() || goal.CurrentScore() < goal.CurrentGoal() || goldenBar->node->IsActiveSelf()) return;
    Sound::Play(AudioEvent::ObjectiveComplete);
    ShowGoalMet(true);
}

bool ScoreObjWidget::IsGoalMetShown() const { return targetCheck->node->IsActiveSelf(); }

void ScoreObjWidget::ShowGoalMet(bool isMet) {
    goldenBar->SetActive(isMet);
    targetScore->SetActive(!isMet);
    targetCheck->SetActive(isMet);
}

}
