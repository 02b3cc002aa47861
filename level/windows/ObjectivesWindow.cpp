#include "level/windows/ObjectivesWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ObjectivesWindow> objectivesWindow(WindowType::ObjectivesWindow);

void ObjectivesWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scoreLabel, objectivesWidget));
}

void ObjectivesWindow::OnEnable() {
    const IScoreObjective& score = objectives.ScoreObjective;
    scoreLabel->SetTerm("Objectives/New" + std::string(ToText(score.Type())), {{"GOAL", score.CurrentGoal()}});
    objectivesWidget->UpdateView(false);
}

void ObjectivesWindow::HandleWindowShown() { Run(ShowObjectives()); }

/// Two wishes take longer to read.
Task<> ObjectivesWindow::ShowObjectives() {
    int limits = 0;
    for (const ILevelConstraint* each :
         std::initializer_list<const ILevelConstraint*>{&objectives.NoExpired, &objectives.NoTrash, &objectives.NoBanished})
        limits += each->IsActive();
    co_await RealSeconds(limits < 2 ? 2.5 : 3);
    objectivesWidget->FlyToCounters();
    co_await RealSeconds(0.4);
    Hide();
}

}
