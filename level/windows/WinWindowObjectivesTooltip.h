#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"

namespace velmora {

class IScoreObjective;
class ObjectiveIcon;
class ObjectiveSkinController;
class ShowableTooltipWidget;
class Text;

/// One kind of score, and what it was worth.
class WinWindowObjectiveWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Init(ObjectiveType type, int score, int coins);

private:
    Ref<ObjectiveIcon> icon;
    Ref<Text> scoresCount, coinsCount;
    Ref<Node> scores;
    ObjectiveSkinController& skins = Inject();
};

/// For what the level paid its coins, line by line.
class WinWindowObjectivesTooltip : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const OrderedMap<ObjectiveType, int>& earnedCoins, const IScoreObjective& score);
    void Show();
    /// Until it is hidden; none when it closes before it could be read.
    Task<Ref<Node>> ShowForTutorial();
    void HideTutorial();

private:
    Ref<ShowableTooltipWidget> showableView;
    std::vector<Ref<WinWindowObjectiveWidget>> objectiveWidgets;
    float autoHideDelay = 6;
};

}
