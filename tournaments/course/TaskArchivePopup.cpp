/*
 * Shows which of the player's contest tasks are over. UpdateUI takes them from the quest
 * controller of the ContestWindow above, sorts them into a list for today and one for before, and
 * hands each list to a TaskArchiveDay, which fills one row per task. This happens on enabling and
 * again whenever the controller reports a change.
 */
#include "tournaments/course/TaskArchivePopup.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "tournaments/course/ContestWindow.h"
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "ui/items/ItemWidget.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<TaskArchiveItem, TaskArchiveDay, TournamentTaskArchivePopup>;

void TaskArchiveItem::Describe(Fields& f) { f(FIELDS(icon, description, points, result)); }

void TaskArchiveItem::Init(const QuestData& quest, QuestStatus status) {
    icon->Show(quest);
    description->UpdateView(quest);
    ShowPoints(*points, quest);
    result->Show(ToText(status));
}

void TaskArchiveDay::Describe(Fields& f) { f(FIELDS(sample, nothing)); }

void TaskArchiveDay::Show(const Ended& tasks) {
    // The pool gives one active row per task, so shown and tasks can share the index.
    const auto shown = items.SetActiveObjectsCount(*sample, int(tasks.size()));
    for (std::size_t i = 0; i < tasks.size(); ++i) shown[i]->Init(*tasks[i].first, tasks[i].second);
    nothing->SetActive(tasks.empty());
}

void TournamentTaskArchivePopup::Describe(Fields& f) { f(FIELDS(today, before, dailyLimitText, closeButton)); }

void TournamentTaskArchivePopup::OnEnable() {
    Listen<&TournamentTaskArchivePopup::Close>(closeButton->OnClick);
    Listen<&TournamentTaskArchivePopup::UpdateUI>(Tasks().OnChanged);
    // OnChanged tells only of later changes, so the first filling is done here.
    UpdateUI();
}

TournamentQuestController& TournamentTaskArchivePopup::Tasks() const { return node->FindAbove<ContestWindow>()->tasks; }

void TournamentTaskArchivePopup::UpdateUI() {
    TaskArchiveDay::Ended now, then;
    // Taken tasks include the one still running, which is left out.
    for (const QuestRuntime* quest : Tasks().GetTakenQuests())
        if (quest->Status() != QuestStatus::Active) now.emplace_back(&quest->SourceData(), quest->Status());
    // The archive keeps ids only. One that the config no longer knows has nothing to show and is
    // dropped.
    for (const FinishedQuestData& quest : Tasks().GetArchiveQuests())
        if (const QuestData* known = Tasks().config.Find(quest.id)) then.emplace_back(known, quest.status);
    today->Show(now);
    before->Show(then);
    dailyLimitText->SetText(DailyLimitOf(Tasks()));
}

}
