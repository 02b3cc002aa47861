/*
 * Lists what a won level earned, one prepared line for each kind of score that brought coins. Init
 * fills the lines in the order of the map and leaves the view hidden; after that Show toggles it
 * with a delay after which it hides. A tutorial holds it open instead: ShowForTutorial turns off
 * hiding on input, and HideTutorial has to follow to turn it on again.
 */
#include "level/windows/WinWindowObjectivesTooltip.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/Objectives.h"
#include "level/hud/ObjectiveIcon.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<WinWindowObjectiveWidget, WinWindowObjectivesTooltip>;

void WinWindowObjectiveWidget::Describe(Fields& f) { f(FIELDS(icon, scoresCount, coinsCount, scores)); }

void WinWindowObjectiveWidget::Init(ObjectiveType type, int score, int coins) {
    icon->SetType(type);
    // A kind without a score shows its coins alone.
    scores->SetActive(score > 0);
    scoresCount->SetText(Format("{0}", score));
    coinsCount->SetText(Format("{0}", coins));
    const bool isLetter = type == ObjectiveType::Smile && skins.CurrentSkin() == ObjectivesConfigType::TopGrade;
    node->Get<TooltipSummoner>()->Init(isLetter ? "TopGrade/Win/Tooltips/FeedbackInfo"
                                                : "Windows/Win/Tooltips/" + std::string(ToText(type)));
}

void WinWindowObjectivesTooltip::Describe(Fields& f) { f(FIELDS(showableView, objectiveWidgets, autoHideDelay)); }

void WinWindowObjectivesTooltip::Init(const OrderedMap<ObjectiveType, int>& earnedCoins, const IScoreObjective& score) {
    for (const auto& line : objectiveWidgets) line->SetActive(false);
    std::size_t place = 0;
    for (const auto& [type, coins] : earnedCoins) {
        // Kinds that paid nothing take no line, so coins of 5, 0 and 3 fill places 0 and 1. Kinds
        // beyond the last line are left out.
        if (coins < 1 || place >= objectiveWidgets.size()) continue;
        objectiveWidgets[place]->Init(type, type == ObjectiveType::EarlyCompletionGold ? 0 : score.Score()[type], coins);
        objectiveWidgets[place++]->SetActive(true);
    }
    showableView->FastHide();
}

Task<Ref<Node>> WinWindowObjectivesTooltip::ShowForTutorial() {
    showableView->SetHideOnInput(false);
    showableView->Show(0);
    co_await RealSeconds(0.4);
    // The view may have been closed or destroyed during the wait, so it is tested again.
    co_return showableView && showableView->IsActive() ? showableView->node : Ref<Node>();
}

void WinWindowObjectivesTooltip::HideTutorial() {
    showableView->SetHideOnInput(true);
    showableView->Hide();
}

void WinWindowObjectivesTooltip::Show() { showableView->Toggle(autoHideDelay); }

}
