/*
 * Builds the debug page of the attic, which shows how the event, its offer and its guests stand
 * and lets buttons act on the controllers directly. Cloning and giving to a guest both end in
 * Spawn(), which goes through the storage to the board. Buttons for the selected chip ask the open
 * main window for its cell, so they depend on that window.
 */
#include "core/debug/DebugPage.h"
#include "merge/BoardViewController.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/MergeBoard.h"
#include "merge/MergeOffer.h"
#include "merge/MergeWindows.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// The form behind "Give", with the values it opens with. Describe() names the fields that can be
// filled in.
struct WantedChip {
    std::string chip = "Pancakes_1";
    int amount = 1;
    void Describe(Fields& f) { f(FIELDS(chip, amount)); }
};

/// The attic: what lies there, who waits, and what he still lacks.
class MergeDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        // Reward lines count from 0 and are shown from 1.
        rows.Text("{0}, {1} guests served, {2} points, stairs {3}", model.IsEventActive() ? "It runs" : "It rests",
                  orders.TotalCompletedOrders(), model.Score(), model.RewardLineIndex() + 1)
            .Button("Open", [this] {
                CloseScreen();
                windows.ShowWindow<DizerUzuzaMainWindow>("debug");
            });
        rows.Text("Ingredients and banknotes")
            .Button("+50",
                    [this] {
                        wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, 50}}, {"debug"});
                    })
            .Button("+100 notes",
                    [this] {
                        wallet.Payroll({{ItemIds::HeadquartersMergeBanknote, 100}}, {"debug"});
                    })
            .Button("No ingredients",
                    [this] {
                        // With none left there is nothing to debit, so the call is left out.
                        if (const int all = wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy))
                            wallet.Debit({{ItemIds::HeadquartersMergeEnergy, all}}, {"debug"});
                    })
            .Button("Presents anew", [this] { model.ResetMilestoneProgress(); })
            .Button("Forget all", [this] { model.DebugClearData(); });
        rows.Switch("A bubble after each merge", board.debugAlwaysBubbles, [this](bool on) { board.debugAlwaysBubbles = on; });
        // The current offer is read only while one is active.
        rows.Text("The trunk: {0}", offer.IsActive() ? offer.Current()->offerId : "none")
            .Button("Small", [this] { offer.DebugRun("attic_small"); })
            .Button("Big", [this] { offer.DebugRun("attic_big"); })
            .Button("None", [this] { offer.DebugClear(); });
        rows.Text("The board")
            .Button("Merge all pairs", [this] { MergeAllPairs(); })
            .Button("All ready",
                    [this] {
                        for (int cell = 0; cell < board.CellsCount(); ++cell) board.EndWait(cell), board.FreeFromBubble(cell);
                    })
            .Button("No dust", [this] { board.OpenCloudsFor(1 << 30); })
            .Button("Tidy up", [this] {
                for (int cell = 0; cell < board.CellsCount(); ++cell) board.ThrowAway(cell);
            });
        rows.Text("What is selected")
            .Button("Throw away", [this] { board.ThrowAway(Selected()); })
            .Button("Keep only it",
                    [this] {
                        // The selection is read once, before the first chip goes, so that the same
                        // cell is spared to the end.
                        for (int cell = 0, kept = Selected(); cell < board.CellsCount(); ++cell)
                            if (cell != kept) board.ThrowAway(cell);
                    })
            .Button("Clone", [this] { Clone(1); })
            .Button("Fill the board", [this] { Clone(board.FreeCellsCount()); });
        rows.Ask<WantedChip>("Give", [this](const WantedChip& wanted) {
            // An id that the chip data do not know is ignored.
            if (board.Data().FindChip(wanted.chip)) board.AddToStorage(wanted.chip, wanted.amount);
        });
        // The buttons keep the order's id and not the order, which may have left the list by the
        // time they are hit. "Serve" first gives what is missing, then serves.
        for (const OrderSaveData& order : orders.ActiveOrders())
            rows.Text("{0}: {1}", order.id, orders.IsComplete(order) ? "all is there" : "waits")
                .Button("Give it", [this, id = order.uniqueId] { GiveFor(id); })
                .Button("Serve", [this, id = order.uniqueId] { GiveFor(id), orders.Serve(id); });
    }

    // The cell chosen in the main window, or -1 while that window is closed.
    int Selected() const {
        const Ref<WindowController> attic = windows.TryGetOpenedWindow<DizerUzuzaMainWindow>();
        return attic ? attic->node->Find<BoardViewController>()->Selected() : -1;
    }
    // Copies the chip first, since each Spawn() changes the board and the pointer may not outlast
    // that. Nothing happens if the cell has no chip.
    void Clone(int times) {
        if (const ChipSaveData* chip = board.ChipAt(Selected()))
            for (const ChipSaveData model = *chip; times > 0; --times) Spawn(model.id, model.amount);
    }
    // What was added stands last in the storage, hence size - 1; index 0 could be something that
    // waited before.
    void Spawn(const std::string& chipId, int amount) {
        board.AddToStorage(chipId, amount);
        board.Unpack(int(board.Storage().size()) - 1);
    }
    // One pass, with at most one merge into each cell. Four equal chips in cells 0 to 3 become
    // two, in 0 and 2: cell 0 takes 1, cell 1 is then empty, and cell 2 takes 3. These two wait
    // for the next press.
    void MergeAllPairs() {
        for (int cell = 0; cell < board.CellsCount(); ++cell)
            for (int other = cell + 1; other < board.CellsCount() && board.ChipAt(cell); ++other)
                if (board.CanBeMerged(other, cell) && board.Put(other, cell) == MergeBoard::Drop::Merged) break;
    }
    // Adds just what is lacking: for a task of 3 with 1 usable chip it spawns 2, and with enough
    // of them none. An order that is gone is passed over.
    void GiveFor(int id) {
        if (const OrderSaveData* order = orders.Find(id))
            for (const MergeOrderTaskConfig& task : orders.ConfigOf(*order).taskConfigs)
                for (int missing = task.amount - int(board.FindUsable(task.chipId).size()); missing > 0; --missing) Spawn(task.chipId, 1);
    }

    MergeModel& model = Inject();
    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    MergeCyclicOfferController& offer = Inject();
};

const DebugPageEntry mergePage("Sweet merge", TypeOf<MergeDebugPage>());
}

}
