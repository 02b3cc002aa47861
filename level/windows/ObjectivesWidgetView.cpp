#include "level/windows/ObjectivesWidgetView.h"
#include "engine/Format.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<ObjectivesWidgetView>(), true);

std::string ObjectiveIconOf(ObjectiveType type) {
    switch (type) {
        case ObjectiveType::Gold:
        case ObjectiveType::EarlyCompletionGold: return "🪙";
        case ObjectiveType::Likes: return "👍";
        case ObjectiveType::Smile: return "😊";
        case ObjectiveType::Key: return "🔑";
        case ObjectiveType::MatchKey: return "🗝️";
        case ObjectiveType::NoExpire: return "⌛";
        case ObjectiveType::NoTrash: return "🗑️";
        case ObjectiveType::NoBanished: return "😊";
        case ObjectiveType::Fireworks: return "🎆";
        case ObjectiveType::Pearls: return "🦪";
        case ObjectiveType::Grind: return "💪";
        default: return "⭐";
    }
}

void ObjectivesWidgetView::Describe(Fields& f) { f(FIELDS(score, grindLevel, noExpired, noTrash, noBanished, scoreText)); }

void ObjectivesWidgetView::UpdateView(bool withResults) {
    const IScoreObjective& goal = objectives.ScoreObjective;
    Show(noExpired, objectives.NoExpired.IsActive(), objectives.NoExpired.IsComplete(), withResults);
    Show(noTrash, objectives.NoTrash.IsActive(), objectives.NoTrash.IsComplete(), withResults);
    Show(noBanished, objectives.NoBanished.IsActive(), objectives.NoBanished.IsComplete(), withResults);
    Show(score, goal.IsActive(), goal.IsComplete(), withResults);
    Show(grindLevel, !goal.IsActive(), true, withResults);
    score->box.sprite = ObjectiveIconOf(goal.Type());
    scoreText->SetText(withResults ? Format("{0} / {1}", goal.CurrentScore(), goal.CurrentGoal()) : Format("{0}", goal.CurrentGoal()));
}

void ObjectivesWidgetView::Show(const Ref<Node>& goal, bool isWanted, bool isMet, bool withResults) {
    goal->SetActive(isWanted);
    if (Ref<Node> check = goal->FindNode("check")) {
        check->SetActive(withResults);
        check->box.sprite = isMet ? "✅" : "❌";
    }
}

}
