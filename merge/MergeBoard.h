#pragma once
#include "core/StateController.h"
#include "engine/message/Records.h"
#include "engine/record/Enum.h"
#include "merge/DizerUzuzaDataSet.h"
#include "messages/DizerUzuzaData.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

class IStateProvider;
class TimeController;
class WalletController;

/// What a chip is just now, which decides what may be done with it.
ENUM(ChipState, Locked, Bubbled, Delayed, Reloading, Ready);

/// Where something that appears on the board comes from.
ENUM(ChipSpawnSource, Default, Merge, LoadingBoard, LifeTimeEnd, Generator, Storage);

/// One thing that has happened on the board, in the order in which it did. Whoever shows the board plays it.
struct BoardChange {
    enum Kind {
        Replaced,   // all of it: draw it anew
        Added,      // at `cell`, out of `from` when it has come from somewhere
        Moved,      // to `cell`, out of `from`, where now lies what was there
        Removed,
        Merged,   // `chipId` has come into being at `cell`; the one from `from` is gone, too
        Used,
        ReloadStarted,
        Reloaded,
        DelayEnded,
        UnBubbled,
        CloudOpened,   // over `cell`
        Full,
        StorageChanged,
    };
    Kind kind;
    int cell = -1;
    std::string chipId{};
    int from = -1;
    ChipSpawnSource source{};
    int amount = 1;   // of what was used
    int times = 0;    // that it has been used by now
};

/// The things in Aunt Leontine's attic: where each lies, what it merges into, gives, waits for.
///
/// It works on the saved message and knows no scene. A cell is its number, row by row. Each operation is whole: what it changes is saved
/// together, then told.
class MergeBoard : public StateControllerBase {
public:
    enum class Drop { Back, Moved, Swapped, Merged, EndOfChain };
    enum class Use { Nothing, Done, Recharging, NoIngredients, NoSpace };

    explicit MergeBoard(ApplicationConfig<DizerUzuzaDataSet>& config = Inject());

    // What lies there
    int Width() const { return Saved().width; }
    int Height() const { return Saved().height; }
    int CellsCount() const { return int(Saved().cells.size()); }
    const ChipSaveData* ChipAt(int cell) const;   // null: none
    const ChipConfig& ConfigAt(int cell) const;   // of a chip that is there
    ChipState StateOf(int cell) const;
    TimeSpan RemainingTime(int cell) const;   // of its bubble, delay or reload
    bool IsClouded(int cell) const;
    int CloudOf(int cell) const { return Saved().cells[cell].cellGroup; }
    bool IsCellFree(int cell) const;
    bool IsBoardFull() const { return FindNearestFreeCell(0) < 0; }
    int FreeCellsCount() const;
    bool CanBeMerged(int one, int other) const;
    bool CanBeDragged(int cell) const;
    /// Chips that an order may take.
    std::vector<int> FindUsable(std::string_view chipId) const;
    const DizerUzuzaDataSet& Data() const { return data; }

    // What the player does
    Drop Put(int from, int to);
    Use UseChip(int cell);
    bool ThrowAway(int cell);
    bool CanBeThrownAway(int cell) const;
    /// Ends a delay or a reload now.
    bool EndWait(int cell);
    bool FreeFromBubble(int cell);

    // What waits beside the board
    const List<ChipSaveData>& Storage() const { return Progress().chipStorage; }
    void AddToStorage(std::string_view chipId, int amount);
    bool Unpack(int index);
    /// From the board, as it is.
    bool PutAside(int cell);

    /// For orders: takes all of these chips, or none.
    bool Take(const std::vector<MergeOrderTaskConfig>& chips);

    // Dust, which settles with each served guest
    int GuestsUntilOpen(const MergeCloud& cloud) const;
    int CloudPrice(const MergeCloud& cloud) const;   // in crystals, for the guests that are still missing
    bool IsCloudForSale(int group) const;
    bool TryOpenCloudByCrystals(int group);
    bool OpenCloud(int group);
    /// Those that so many served guests have earned.
    void OpenCloudsFor(int completedOrders);

    /// What is reloaded, ripe or burst by now.
    void Tick();
    CallbackList<BoardChange> OnChange;

    /// While it lives, the chip of a cell neither bursts nor is reloaded: it is dragged, or an ad runs for it.
    class Hold {
    public:
        Hold(MergeBoard& board, int cell);
        Hold(const Hold&) = delete;
        ~Hold();
        int Cell() const;   // where it lies now; -1: it is gone

    private:
        Ref<MergeBoard> board;
        Shared<ChipSaveData> chip;
    };

    // A lesson decides what the next cupboard gives, and whether one gives anything.
    std::string forcedDrop;
    bool areGeneratorsLocked = false;
    bool debugAlwaysBubbles = false;   // after each merge that may give one

    /// Lays it out where there is none. A board that the data no longer fit begins anew; what the player had on it waits in the storage.
    void Prepare();
    void Update() override;

private:
    DizerUzuzaEventModelSaveData& Progress() const;
    SaveBoardData& Saved() const;
    ChipSaveData* Chip(int cell) const;
    ChipState StateOf(const ChipSaveData& chip, const ChipConfig& config) const;
    bool IsHeld(const ChipSaveData& chip) const;
    TimeSpan Since(std::int64_t date) const;

    void LayOut(SaveBoardData& board);
    void DropUnknownChips(SaveBoardData& board);
    void MarkKnown(const std::string& chipId);

    int FindNearestFreeCell(int to) const;
    void Add(int cell, std::string_view chipId, int amount, ChipSpawnSource source, int from = -1, int bubbleDuration = 0);
    void Remove(int cell);
    void Merge(int from, int to);
    void EndReload(int cell);
    bool IsGeneratorAlreadyOnBoard(std::string_view chipId) const;
    std::optional<ChipDropConfig> ChooseDrop(const ChipSaveData& chip, const ChipConfig& config) const;
    void Tell(BoardChange change) { changes.push_back(std::move(change)); }
    /// Ends an operation: all of it is saved, then told.
    void Save();

    const DizerUzuzaDataSet& data;
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Shared<SaveBoardData> prepared;   // a reload brings another one
    std::vector<Shared<ChipSaveData>> held;
    std::vector<BoardChange> changes;   // of the operation that runs
    bool isFull = false;
    double nextTick = 0;
};

}
