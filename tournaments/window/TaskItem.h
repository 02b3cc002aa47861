#pragma once
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

class Button;
class ItemWidgetSimple;
class PlayerFace;
class QuestTaskDescriptionText;
class TournamentTaskIcon;
class Variant;

/// A task on its way to the player's eyes.
struct QuestUIData {
    const QuestData* quest = nullptr;
    QuestStatus status{};
    std::optional<TaskOfMember> member;   // who does it; none: it is the player's own
};

/// What a task brings for the contest.
void ShowPoints(ItemWidgetSimple& widget, const QuestData& quest);

/// A card on the board: what to do, and how many points it brings.
class TaskItem : public Component {
public:
    void Describe(Fields& f) override;
    void Initialize(QuestUIData shown);
    void ChangeSelected(bool isSelected) { selected->SetActive(isSelected); }
    const QuestUIData& Task() const { return task; }

protected:
    void OnEnable() override;

private:
    void OnPressed();

    QuestUIData task;
    Ref<Button> clickButton;
    Ref<Variant> look;   // "Free", "Active", "Member"
    Ref<Node> selected;
    Ref<TournamentTaskIcon> icon;
    Ref<QuestTaskDescriptionText> description;
    Ref<ItemWidgetSimple> points;
    Ref<PlayerFace> face;   // of the member who does it
};

}
