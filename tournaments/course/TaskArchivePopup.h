#pragma once
#include "tournaments/course/TaskItem.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

/// A task that is over.
class TaskArchiveItem : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const QuestData& quest, QuestStatus status);

private:
    Ref<TournamentTaskIcon> icon;
    Ref<QuestTaskDescriptionText> description;
    Ref<ItemWidgetSimple> points;
    Ref<Variant> result;   // "Completed" or "Failed"
};

/// Those of one day.
class TaskArchiveDay : public Component {
public:
    using Ended = std::vector<std::pair<const QuestData*, QuestStatus>>;
    void Describe(Fields& f) override;
    void Show(const Ended& tasks);

private:
    Ref<TaskArchiveItem> sample;
    Ref<Node> nothing;   // says so
    PooledObjectsCollection<TaskArchiveItem> items;
};

/// What became of the tasks of today, and of those before.
class TournamentTaskArchivePopup : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void UpdateUI();
    void Close() { SetActive(false); }
    TournamentQuestController& Tasks() const;

    Ref<TaskArchiveDay> today, before;
    Ref<Text> dailyLimitText;
    Ref<Button> closeButton;
};

}
