/*
 * Fills a row of goal nodes from the ObjectivesController and later sends them flying to their
 * counters. UpdateView switches each node by whether its goal is active and, with results, marks
 * it as reached or not. FlyToCounters moves the nodes away and leaves them transparent, so
 * UpdateView has to put them back through Show before the row is used again.
 */
#include "level/windows/ObjectivesWidgetView.h"
#include "engine/Format.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjWidget.h"
#include "level/hud/ObjectiveIcon.h"
#include "level/hud/ObjectiveToggle.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "ui/scenes/Waypoint.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<ObjectivesWidgetView>;

static constexpr float flight = 0.35f;   // seconds

void ObjectivesWidgetView::Describe(Fields& f) { f(FIELDS(score, grindLevel, noExpired, noTrash, noBanished, scoreText)); }

void ObjectivesWidgetView::UpdateView(bool withResults) {
    ShowConstraint(noExpired, objectives.NoExpired, withResults);
    ShowConstraint(noTrash, objectives.NoTrash, withResults);
    ShowConstraint(noBanished, objectives.NoBanished, withResults);

    const IScoreObjective& goal = objectives.ScoreObjective;
    // score and grindLevel take turns: exactly one of them is active, by whether there is a score
    // goal.
    Show(score, goal.IsActive());
    score->Get<ObjectiveIcon>()->SetType(goal.Type());
    score->Get<TooltipSummoner>()->Init(skins.TooltipTerm(goal.Type()), {{"GOAL", goal.CurrentGoal()}});
    scoreText->SetText(Format("{0}", goal.CurrentGoal()));
    const Ref<ObjectiveToggle> result = score->Get<ObjectiveToggle>();
    // Clears what an earlier showing left, for without results nothing below would overwrite it.
    result->Clear();
    if (withResults) {
        result->SetScore(goal.CurrentScore(), goal.CurrentGoal());
        result->SetCompleted(goal.IsComplete());
    }

    Show(grindLevel, !goal.IsActive());
}

void ObjectivesWidgetView::ShowConstraint(const Ref<Node>& goal, const ILevelConstraint& constraint, bool withResults) {
    Show(goal, constraint.IsActive());
    const Ref<ObjectiveToggle> result = goal->Get<ObjectiveToggle>();
    if (withResults) result->SetCompleted(constraint.IsComplete());
    else result->Clear();
}

/// Where it stands, also when it flew away before.
void ObjectivesWidgetView::Show(const Ref<Node>& goal, bool isWanted) {
    goal->SetActive(isWanted);
    goal->position = {};
    goal->scale = {1, 1};
    goal->alpha = 1;
}

void ObjectivesWidgetView::FlyToCounters() {
    Fly(score, "score-obj-widget");
    // Shares the counter with score. That makes no clash, as Fly passes over the node that is
    // inactive.
    Fly(grindLevel, "score-obj-widget");
    Fly(noExpired, "no-expire-widget");
    Fly(noTrash, "no-trash-widget");
    Fly(noBanished, "no-banish-widget");
}

/// The counter's icon, hidden until then, stands at its left end.
void ObjectivesWidgetView::Fly(const Ref<Node>& goal, std::string_view counter) {
    const std::vector<Ref<Node>> places = Waypoint::GetAll(counter);
    Ref<ObjWidget> widget = places.empty() ? nullptr : places.front()->Get<ObjWidget>();
    if (!goal->IsActive() || !widget) return;
    const Rect to = Layout::OnScreen(*widget->node);
    // The target is the middle of a square as high as the counter, at its left end. With to at x
    // 100, y 20, h 40 it is (120, 40), and from a centre of (300, 400) the way is (-180, -360).
    const Vec2 from = Layout::OnScreen(*goal).Centre(), way{to.x + to.h / 2 - from.x, to.y + to.h / 2 - from.y};
    Sequence()
        .Append(Tween::Jump(goal, {goal->position.x + way.x, goal->position.y + way.y}, 90, 1, flight))
        .Join(Tween::Scale(goal, 0.6f, flight))
        .Call([goal, widget] {
            goal->alpha = 0;   // the others keep their places
            // The counter may be gone by the time the flight ends.
            if (widget) widget->ShowIcon();
        })
        .Play();
}

}
