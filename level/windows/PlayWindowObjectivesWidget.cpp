#include "level/windows/PlayWindowObjectivesWidget.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjectiveIcon.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<PlayWindowObjectivesWidget>;

void PlayWindowObjectivesWidget::Describe(Fields& f) { f(FIELDS(scoreObj, scoreText, noExpired, noTrash, noBanished, grindLevel)); }

/// What has more than one side is told in short.
static std::string TooltipTerm(ObjectiveType type) {
    const bool isBrief = type == ObjectiveType::Likes || type == ObjectiveType::Smile || type == ObjectiveType::MatchKey;
    return Format("Objectives/{0}{1}", isBrief ? "BriefDescr/" : "", type);
}

void PlayWindowObjectivesWidget::SetupObjectives(const LevelInfo& level) {
    const IScoreObjective& goal = objectives.ScoreObjective;
    scoreObj->SetActive(goal.IsActive());
    scoreObj->SetType(goal.Type());
    scoreText->SetText(Format("{0}", goal.CurrentGoal()));
    scoreObj->node->Get<TooltipSummoner>()->Init(TooltipTerm(goal.Type()), {{"GOAL", goal.CurrentGoal()}});
    noBanished->SetActive(level.NoBanished);
    noExpired->SetActive(level.NoExpire);
    noTrash->SetActive(level.NoTrash);
    grindLevel->SetActive(goal.Type() == ObjectiveType::Grind);
}

}
