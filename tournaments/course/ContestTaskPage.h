#pragma once
#include "tournaments/course/ContestWindow.h"
#include "tournaments/course/TaskItem.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class TaskCardView;
class TournamentTaskArchivePopup;

/// Says when new tasks come; on the last day, how long the contest still goes on.
class TasksToCome : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();

    Ref<Text> what;
    Ref<PrettyTimer> timer;
};

/// Sells one more until there are new ones.
class TournamentAllTaskOverView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Buy();
    Task<> Watch();
    TournamentQuestController& Tasks() const { return node->FindAbove<ContestWindow>()->tasks; }

    Ref<Text> rewardAmountText;
    Ref<Button> resetQuestPoolButton;
    Ref<Node> extraTaskView;
};

/// The day's tasks on a board. The player takes one, does it, and his car drives on.
///
/// What has ended since he last looked is shown first: stamped, its points flown away, then it leaves the board.
class ContestTaskPage : public ContestPageView {
public:
    void Describe(Fields& f) override;
    void OnPressed(TaskItem& item);

protected:
    void OnEnable() override;
    void OnDisable() override { isPlaying = false; }

private:
    void Refresh() override;
    void Draw();
    void Select(Ref<TaskItem> item);
    void OpenArchive();
    Task<> WatchMembers();
    std::vector<QuestUIData> TasksOnBoard() const;
    Task<> Play();
    Task<> PlayEnds();
    TournamentQuestController& Tasks() const { return Window().tasks; }

    std::string selected;   // which of the tasks
    bool isPlaying = false, hasNews = false;
    Ref<TaskItem> sample;
    PooledObjectsCollection<TaskItem> items;
    Ref<Node> emptyView;   // hangs there when no task does
    Ref<Node> startView;   // explains how it goes, until one is picked
    Ref<TaskCardView> taskCardView;
    Ref<TournamentAllTaskOverView> allTaskOverView;
    Ref<Text> dailyLimitText;
    Ref<Button> openTaskArchivePopupButton;
    Ref<TournamentTaskArchivePopup> tournamentTaskArchivePopup;
};

}
