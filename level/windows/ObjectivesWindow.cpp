/*
 * Shows the goals of a level for a moment, then sends them to their counters and hides. OnEnable
 * fills the texts and the row; ShowObjectives does the timing once the window is shown.
 */
#include "level/windows/ObjectivesWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"
#include "level/windows/ObjectivesWidgetView.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ObjectivesWindow> objectivesWindow;

void ObjectivesWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scoreColors, scoreLabel, delimeter, objectivesWidget));
}

void ObjectivesWindow::OnEnable() {
    const IScoreObjective& score = objectives.ScoreObjective;
    // D9541E is the colour for a type that scoreColors lacks.
    scoreLabel->SetTerm(skins.GoalTerm(score.Type()), {{"GOAL", score.CurrentGoal()}, {"COLOR", scoreColors.Get(score.Type(), "D9541E")}});
    delimeter->SetActive(LimitsCount() > 0);
    objectivesWidget->UpdateView(false);
}

void ObjectivesWindow::HandleWindowShown() { Run(ShowObjectives()); }

/// What the level wants besides its goal.
int ObjectivesWindow::LimitsCount() const {
    // True counts as 1: NoExpired and NoTrash beside a score goal give 2, and the goals then stay
    // 3 seconds instead of 2.5.
    return objectives.NoExpired.IsActive() + objectives.NoTrash.IsActive() + objectives.NoBanished.IsActive() +
           !objectives.ScoreObjective.IsActive();
}

/// More wishes take longer to read.
Task<> ObjectivesWindow::ShowObjectives() {
    co_await RealSeconds(LimitsCount() < 2 ? 2.5 : 3);
    objectivesWidget->FlyToCounters();
    // A little longer than the flight of 0.35 seconds, so the icons arrive before the window goes.
    co_await RealSeconds(0.4);
    Hide();
}

}
