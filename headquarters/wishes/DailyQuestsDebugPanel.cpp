/*
 * Gives a debug page a button that restarts the wishes and one for each wish kept out of the
 * general pool, then leaves the running quests to ListQuests.
 */
#include "core/debug/DebugPage.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "meta/quests/QuestRows.h"

namespace velmora {

namespace {

class DailyQuestsDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        if (!wishes.IsEnabled()) rows.Text("The house has no wishes now");
        else rows.Button("Others", [this] { wishes.DebugRestartDailyQuests(); });
        // The callback keeps its own copy of the id, so a later press does not depend on the
        // loop's reference.
        for (const DailyQuest& quest : wishes.config.questData)
            if (quest.excludeFromGeneralPool && wishes.IsEnabled())
                rows.Button(quest.id, [this, id = quest.id] { wishes.ReplaceActiveQuest(id); });
        ListQuests(rows, wishes.QuestFacade);
    }
    DailyQuestController& wishes = Inject();
};

const DebugPageEntry dailyQuestsPage("Wishes of the house", TypeOf<DailyQuestsDebugPanel>());

}

}
