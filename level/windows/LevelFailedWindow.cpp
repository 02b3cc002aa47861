/*
 * Fills a window with one reason for the loss and takes it away again. OnEnable chooses the
 * picture and the term from the state of the objectives, and HandleWindowShown then starts Wait,
 * which hides the window after DisappearTime seconds, or at once if Setup was told so.
 */
#include "level/windows/LevelFailedWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesAssetProvider.h"
#include "level/goals/ObjectivesController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<LevelFailedWindow> levelFailed;

void LevelFailedWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(reason, objective, text, DisappearTime));
}

void LevelFailedWindow::Setup(bool isToVanish) {
    ImmediateDisappear = isToVanish;
    StartAnim = isToVanish ? StartAnimType::NoAnim : StartAnimType::FromTop;
    EndAnim = isToVanish ? EndAnimType::NoAnim : EndAnimType::FadeOut;
}

/// A broken rule comes before a goal that was missed.
void LevelFailedWindow::OnEnable() {
    reason->SetActive(true);
    // The order is the rank: with NoBanished and NoTrash both broken, the loop returns at the
    // first and Banished is told.
    const std::pair<const ILevelConstraint*, const char*> rules[] = {{&objectives.NoBanished, "Windows/LevelFailed/Banished"},
                                                                     {&objectives.NoExpired, "Windows/LevelFailed/Expired"},
                                                                     {&objectives.NoTrash, "Windows/LevelFailed/Trash"}};
    for (const auto& [rule, term] : rules) {
        if (!rule->IsActive() || rule->IsComplete()) continue;
        objective->box.sprite = assets.GetSprite(rule->Type());
        text->SetTerm(term);
        return;
    }
    const IScoreObjective& goal = objectives.ScoreObjective;
    // Reached when no active rule is broken. A score goal that is inactive or met is no reason for
    // the loss, so the reason node is switched off again.
    reason->SetActive(goal.IsActive() && !goal.IsComplete());
    objective->box.sprite = assets.GetSprite(goal.Type());
    text->SetTerm("Windows/LevelFailed/LikesOrBuild");
}

void LevelFailedWindow::HandleWindowShown() { Run(Wait()); }

Task<> LevelFailedWindow::Wait() {
    if (!ImmediateDisappear) co_await RealSeconds(DisappearTime);
    Hide();
}

}
