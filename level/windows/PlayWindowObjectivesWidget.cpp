/*
 * Fills the panel that tells what a coming level wants. The goal's icon, amount and tooltip come
 * from the objectives controller, the three prohibition marks from the level passed in.
 */
#include "level/windows/PlayWindowObjectivesWidget.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjectiveIcon.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<PlayWindowObjectivesWidget>;

void PlayWindowObjectivesWidget::Describe(Fields& f) { f(FIELDS(scoreObj, scoreText, noExpired, noTrash, noBanished, grindLevel)); }

void PlayWindowObjectivesWidget::SetupObjectives(const LevelInfo& level) {
    // The goal is not read from the level argument, so the controller must already hold the goal
    // of that same level, or the two halves of the panel disagree.
    const IScoreObjective& goal = objectives.ScoreObjective;
    scoreObj->SetActive(goal.IsActive());
    scoreObj->SetType(goal.Type());
    scoreText->SetText(Format("{0}", goal.CurrentGoal()));
    scoreObj->node->Get<TooltipSummoner>()->Init(skins.TooltipTerm(goal.Type()), {{"GOAL", goal.CurrentGoal()}});
    noBanished->SetActive(level.NoBanished);
    noExpired->SetActive(level.NoExpire);
    noTrash->SetActive(level.NoTrash);
    grindLevel->SetActive(goal.Type() == ObjectiveType::Grind);
}

}
