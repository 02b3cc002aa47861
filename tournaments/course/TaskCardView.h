#pragma once
#include "tournaments/course/TaskItem.h"

namespace velmora {

class AnimatedProgressBar;
class Animator;
class NameText;
class PrettyTimer;
class ResourceFlyingController;
class TournamentQuestTransitionController;
class WindowManager;

/// How the card of a task stands. Another one can't begin while the player's own runs.
ENUM(TaskStatesType, Available, Extra, Active, TakenAnother, Done, Failed);

/// The task that was picked, large: how far it is, how long it may take, and what can be done with it.
class TaskCardView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(QuestUIData shown);
    /// The bar of the player's own task grows from what he saw last.
    Task<> PlayProgress();
    /// Its bar arrives and it is stamped; the points of a finished one fly to where they are counted.
    Task<> PlayEnd();

protected:
    void OnEnable() override;

private:
    TournamentQuestController& Tasks() const;
    TaskStatesType CalcCurrentState() const;
    std::pair<int, int> Progress() const;   // target, and what is done
    bool IsGrowing() const;                 // its bar
    void Begin();
    void GoThere();
    void Delete() { Run(AskToDelete()); }
    Task<> AskToDelete();

    QuestUIData task;
    Ref<TournamentTaskIcon> icon;
    Ref<QuestTaskDescriptionText> description;
    Ref<ItemWidgetSimple> points;
    Ref<Node> progressRoot, timerRoot;
    Ref<AnimatedProgressBar> progressBar;
    Ref<PrettyTimer> timer;
    Ref<Animator> hourglass;   // moves while the task runs
    Ref<Variant> taskStates, stamp;
    Ref<PlayerFace> memberFace;
    Ref<NameText> memberName;
    Ref<Button> startButton, actionButton, deleteButton;

    TournamentQuestTransitionController& transitions = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

}
