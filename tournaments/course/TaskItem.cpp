/*
 * Fills a card of the task board and holds two helpers that the other task views use too, for the
 * points and for the daily limit. Initialize stores the task and passes it to the card's parts; a
 * press hands the card itself to the ContestTaskPage above.
 */
#include "tournaments/course/TaskItem.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "tournaments/course/ContestTaskPage.h"
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "ui/items/ItemWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/people/PlayerFace.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<TaskItem>;

void ShowPoints(ItemWidgetSimple& widget, const QuestData& quest) {
    ItemVisualDataProvidersAggregator& visuals = Inject();
    // The first reward item that has visuals is shown and ends the search. If none has, the widget
    // stays as it was.
    for (const auto& [item, amount] : quest.reward.Items()) {
        std::optional<ItemVisualData> points = visuals.TryGetData(item, amount, "");
        if (!points) continue;
        points->CounterText = std::to_string(amount);
        return widget.SetItemVisualData(*points);
    }
}

std::string DailyLimitOf(const TournamentQuestController& tasks) {
    return Format("{0}/{1}", tasks.GetUsedQuestCount(QuestPoolType::Free), tasks.GetCurrentPoolQuestCount(QuestPoolType::Free));
}

void TaskItem::Describe(Fields& f) {
    // The base comes first, so the card keeps the button's own fields beside its own.
    Button::Describe(f);
    f(FIELDS(difficulty, paper, selected, icon, description, points, face));
}

void TaskItem::OnPressed() { node->FindAbove<ContestTaskPage>()->OnPressed(*this); }
void TaskItem::OnCreate() { Listen<&TaskItem::OnPressed>(OnClick); }

void TaskItem::Initialize(QuestUIData shown) {
    task = std::move(shown);
    icon->Show(*task.quest);
    description->UpdateView(*task.quest);
    ShowPoints(*points, *task.quest);
    difficulty->Show(ToText(task.quest->difficulty));
    // The member is asked first, so a task that a member is running shows "Member" and not
    // "Active".
    paper->Show(task.member ? "Member" : task.status == QuestStatus::NotStarted ? "Free" : "Active");
    face->SetActive(task.member.has_value());
    if (task.member) face->ShowPlayer(task.member->avatar, task.member->name, false);
    ChangeSelected(false);
}

}
