/*
 * Lets a developer move the logbook in play along: earn stamps, flip the ticket, finish tasks, end
 * the expedition's time and open the windows. The rows are built from the model's state, and their
 * buttons call the same model methods as the game, with "debug" as the source where one is asked
 * for. Ways into a window close the debug screen first.
 */
#include "core/debug/DebugPage.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/logbook/ExpeditionBattlePassShops.h"
#include "expedition/logbook/Logbook.h"
#include "meta/rewards/PassDebugRows.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// The logbook of the expedition in play: its stamps, its ticket, its tasks and each of its presents.
class ExpeditionBattlePassDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        ExpeditionBattlePassModel& logbook = logbooks.InPlay();
        // These buttons only flip the saved flag, so stamps and taken presents outlast an Off and
        // On.
        rows.Text("Is Active: {0}", logbook.IsActive())
            .Button("Switch off", [&logbook] { logbook.SetIsActive(false); })
            .Button("Switch on", [&logbook] { logbook.SetIsActive(true); });
        // The rows below need a road and tasks, which an inactive logbook may not have.
        if (!logbook.IsActive()) return;
        rows.Text("Tokens count: {0}", logbook.TotalTokenScore())
            .Button("+10", [this] { Earn(10); })
            .Button("+100", [this] { Earn(100); })
            .Button("To the next present",
                    [this, &logbook] { Earn(logbook.Mark(logbook.ReachedMarks()).target - logbook.TotalTokenScore()); });
        rows.Text("Ticket: {0}", logbook.HasTicket() ? "bought" : "none").Button("Change", [&logbook] {
            logbook.SetIsTicketPurchased(!logbook.HasTicket(), {"debug", "dev"});
        });
        rows.Button("Tasks", [this] { Show(ExpeditionBattlePassTab::Tasks); })
            .Button("Presents", [this] { Show(ExpeditionBattlePassTab::Rewards); })
            .Button("Ticket's window", [this] { Show<ExpeditionBattlePassTicketShopWindow>(); })
            .Button("For stamps", [this] { Show<ExpeditionBattlePassTokenShopWindow>(); });
        rows.Button("Its time is over", [&logbook] { logbook.expedition.Scheduler().DebugTimeOverEvent(); });
        // The buttons keep a copy of the task, because the list from All() is gone once the loop
        // ends.
        for (const IslandTasks::Task& quest : logbook.quests.All())
            rows.Text("Task {0}: {1} steps done, {2} collected", quest.task->Id, quest.done, quest.taken)
                .Button("Next step", [&logbook, quest] { logbook.quests.DebugFinishStep(quest); })
                .Button("Anew", [&logbook, quest] { logbook.quests.DebugForget(quest); });
        ListPass(rows, logbook, logbook.MarksCount());
    }
    void Earn(int tokens) { logbooks.InPlay().AddTotalTokenScore(tokens, {"debug", "dev"}); }
    void Show(ExpeditionBattlePassTab tab) {
        CloseScreen();
        ShowLogbook("debug", tab);
    }
    template <class Window> void Show() {
        CloseScreen();
        windows.ShowWindow<Window>("debug");
    }

    ExpeditionBattlePassController& logbooks = Inject();
    WindowManager& windows = Inject();
};

// Nothing else names the page's class, so this entry is the only way to it.
const DebugPageEntry logbookPage("The logbook", TypeOf<ExpeditionBattlePassDebugPage>());

}

}
