#pragma once
#include "engine/ui/Button.h"
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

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

/// How many of today's are over: "2/5".
std::string DailyLimitOf(const TournamentQuestController& tasks);

/// A card on the board: what to do, and how many points it brings.
class TaskItem : public Button {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void Initialize(QuestUIData shown);
    void ChangeSelected(bool isSelected) { selected->SetActive(isSelected); }
    const QuestUIData& Task() const { return task; }

protected:
    void OnCreate() override;

private:
    void OnPressed();

    QuestUIData task;
    Ref<Variant> difficulty;
    Ref<Variant> paper;   // "Free", "Active", "Member"
    Ref<Node> selected;
    Ref<TournamentTaskIcon> icon;
    Ref<QuestTaskDescriptionText> description;
    Ref<ItemWidgetSimple> points;
    Ref<PlayerFace> face;   // of the member who does it
};

}
