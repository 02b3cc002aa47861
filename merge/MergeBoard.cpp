/*
 * Runs the merge board directly on its saved message: moving, merging, tapping, storing, ripening
 * and the clearing of clouds. Prepare has to come first, as it drops chips without a config and
 * lays out a board where the saved one does not fit. An operation checks its conditions, changes
 * the cells, collects what happened through Tell and ends in Save, which announces the state
 * change and then plays the collected changes to the listeners. Update drives Tick, which ends
 * bubbles, delays and reloads by comparing saved dates with the current time.
 */
#include "merge/MergeBoard.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeLeft.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "merge/SavedAttic.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr std::string_view coins = "ActualCoins";   // what is left of a bubble
static constexpr std::string_view onlyOnce[] = {"Oven", "LunchBox", "FruitBasket", "KitchenCupboard", "Fruit_6"};   // on one board

MergeBoard::MergeBoard(ApplicationConfig<DizerUzuzaDataSet>& config) : data(config.DataSet()) {}

// What is saved

DizerUzuzaEventModelSaveData& MergeBoard::Progress() const { return SavedAttic(state); }
// Created empty when absent, so before Prepare a new player has a board of no cells.
SaveBoardData& MergeBoard::Saved() const { return Progress().saveBoardData.OrNew(); }

/// The first games kept an empty cell as a chip without a name.
static bool IsEmpty(const SaveCellData& cell) { return !cell.chipData || cell.chipData->id.empty(); }

// Null for a number outside the board as well as for an empty cell. Locked, bubbled and clouded
// chips are returned too, so callers must test for those themselves.
ChipSaveData* MergeBoard::Chip(int cell) const {
    const SaveBoardData& board = Saved();
    if (cell < 0 || cell >= int(board.cells.size()) || IsEmpty(board.cells[cell])) return nullptr;
    return &*board.cells[cell].chipData;
}

void MergeBoard::Prepare() {
    const BoardData& first = data.config.startingBoardData;
    SaveBoardData& board = Saved();
    // The same saved message is prepared only once. A loaded state brings another message, which
    // differs from `prepared` and so goes through all of this again.
    if (first.CellInfo.empty() || prepared == Progress().saveBoardData) return;
    prepared = Progress().saveBoardData;
    // Must precede whatever uses ConfigAt, which takes it for granted that each chip has a config.
    DropUnknownChips(board);
    const bool fits = board.width == first.LevelWidth && board.height == first.LevelHeight && board.cells.size() == first.CellInfo.size();
    const bool hasChips = std::ranges::any_of(board.cells, [](const SaveCellData& cell) { return !IsEmpty(cell); });
    const bool shouldHaveChips = std::ranges::any_of(first.CellInfo, [](const CellData& cell) { return !cell.ChipId.empty(); });
    // Laid out anew when the size differs, or when nothing lies on a board that should start with
    // chips. A start of 5 by 4 needs width 5, height 4 and as many cells as CellInfo has.
    if (!fits || (!hasChips && shouldHaveChips)) LayOut(board);
    for (int cell = 0; cell < CellsCount(); ++cell)
        if (Chip(cell) && !IsClouded(cell)) MarkKnown(Chip(cell)->id);
    held.clear();
    changes.clear();
    // Taken before Save, so that a board which is already full when loaded does not report Full as
    // news.
    isFull = IsBoardFull();
    Tell({BoardChange::Replaced});
    Save();
    // Comes after Replaced has been told, so whoever shows the board draws it first and then sees
    // the clouds go.
    OpenCloudsFor(Progress().totalCompletedOrders);   // the data may ask for fewer by now
}

void MergeBoard::MarkKnown(const std::string& chipId) {
    if (!Progress().knownChips.Contains(chipId)) Progress().knownChips.Add(chipId);
}

void MergeBoard::DropUnknownChips(SaveBoardData& board) {
    // Serves both the cells and the storage, since a stored chip would otherwise reach the board
    // through Unpack without a config.
    auto isUnknown = [&](const ChipSaveData& chip) {
        if (data.FindChip(chip.id)) return false;
        Log::Error("DizerUzuza. ChipsDataProvider. Was not able to find config for chipId:'{0}'", chip.id);
        return true;
    };
    for (SaveCellData& cell : board.cells)
        if (!IsEmpty(cell) && isUnknown(*cell.chipData)) cell.chipData = nullptr;
    Progress().chipStorage.RemoveAll(isUnknown);
}

void MergeBoard::LayOut(SaveBoardData& board) {
    // Has to run before the cells are cleared. Only chips the player could reach are kept; locked
    // and clouded ones belong to the old layout and are left behind. openedClouds is not touched,
    // so groups opened earlier stay open on the new board.
    for (int cell = 0; cell < int(board.cells.size()); ++cell)
        if (ChipSaveData* chip = Chip(cell); chip && !chip->isLocked && !IsClouded(cell)) Progress().chipStorage.Add(*chip);
    const BoardData& first = data.config.startingBoardData;
    board.width = first.LevelWidth;
    board.height = first.LevelHeight;
    board.cells.clear();
    for (const CellData& start : first.CellInfo) {
        // An empty start cell is added as well, as a cell's number is its place in the list.
        SaveCellData& cell = board.cells.Add();
        cell.cellGroup = start.CellGroup;
        if (start.ChipId.empty()) continue;
        ChipSaveData& chip = cell.chipData.OrNew();
        chip.id = start.ChipId;
        chip.isLocked = start.ChipLocked;
        chip.amount = start.Amount;
        chip.birthDateTicks = time.DateTimeNowUtc().Ticks();
    }
    Log::Info("DizerUzuza. BoardController. BoardData initialized cellDataCount:'{0}'", board.cells.size());
}

void MergeBoard::Save() {
    // Full is told only on the step from not full to full, not on each save while the board stays
    // full.
    if (const bool wasFull = std::exchange(isFull, IsBoardFull()); isFull && !wasFull) Tell({BoardChange::Full});
    StateChangedEvent::Fire();
    // The list is emptied before the first callback, so a listener that starts another operation
    // fills a fresh list and nothing is told twice.
    for (const BoardChange& change : std::exchange(changes, {})) OnChange(change);
}

// What a chip is

const ChipSaveData* MergeBoard::ChipAt(int cell) const { return Chip(cell); }
// Needs a chip in the cell; neither an empty cell nor an unknown id is caught here.
const ChipConfig& MergeBoard::ConfigAt(int cell) const { return *data.FindChip(Chip(cell)->id); }

/// A clock that was set back makes nobody wait longer than the whole time.
TimeSpan MergeBoard::Since(std::int64_t date) const { return std::max(TimeSpan(), time.DateTimeNowUtc() - DateTime(date)); }

// The order decides: a lock hides a bubble, a bubble hides a delay, a delay hides a reload. The
// offset counts as time already waited: with a delay of 60 seconds, a chip 20 seconds old with an
// offset of 30 has 50 behind it and is still Delayed.
ChipState MergeBoard::StateOf(const ChipSaveData& chip, const ChipConfig& config) const {
    if (chip.isLocked) return ChipState::Locked;
    if (chip.bubbleDuration > 0) return ChipState::Bubbled;
    if (Since(chip.birthDateTicks) + TimeSpan(chip.delayOffsetTimeTicks) < config.DelayTime()) return ChipState::Delayed;
    return chip.reloadStartedDateTicks ? ChipState::Reloading : ChipState::Ready;
}
ChipState MergeBoard::StateOf(int cell) const { return StateOf(*Chip(cell), ConfigAt(cell)); }

// Zero for locked and ready chips, which wait for nothing. The cell must hold a chip.
TimeSpan MergeBoard::RemainingTime(int cell) const {
    const ChipSaveData& chip = *Chip(cell);
    const ChipConfig& config = ConfigAt(cell);
    switch (StateOf(cell)) {
        case ChipState::Bubbled: return LeftOf(DateTime(chip.birthDateTicks), TimeSpan::FromSeconds(chip.bubbleDuration), time);
        case ChipState::Delayed:
            return LeftOf(DateTime(chip.birthDateTicks), config.DelayTime() - TimeSpan(chip.delayOffsetTimeTicks), time);
        case ChipState::Reloading: return LeftOf(DateTime(chip.reloadStartedDateTicks), config.ReloadTime(), time);
        default: return {};
    }
}

bool MergeBoard::IsClouded(int cell) const {
    const int group = CloudOf(cell);
    // A group that the data does not list as a cloud counts as open.
    return data.config.startingBoardData.FindCloud(group) && !Saved().openedClouds.Contains(group);
}

bool MergeBoard::IsCellFree(int cell) const { return !Chip(cell) && !IsClouded(cell); }

// Lock and cloud are not asked about here. Put relies on that: it rules out a locked chip in the
// hand and a clouded target itself, but lets a free chip merge into a locked one.
bool MergeBoard::CanBeMerged(int one, int other) const {
    const ChipSaveData* above = Chip(one);
    const ChipSaveData* under = Chip(other);
    return above && under && above != under && above->id == under->id && !above->bubbleDuration && !under->bubbleDuration &&
           !ConfigAt(one).mergeResult.empty();
}

// A bubbled chip may be moved, though it can be neither merged nor used.
bool MergeBoard::CanBeDragged(int cell) const {
    const ChipSaveData* chip = Chip(cell);
    return chip && !chip->isLocked && !IsClouded(cell);
}

// Delayed and reloading chips are included; only locked, bubbled and clouded ones are not. The
// cells come in rising order.
std::vector<int> MergeBoard::FindUsable(std::string_view chipId) const {
    std::vector<int> cells;
    for (int cell = 0; cell < CellsCount(); ++cell)
        if (const ChipSaveData* chip = Chip(cell);
            chip && chip->id == chipId && !chip->isLocked && !chip->bubbleDuration && !IsClouded(cell))
            cells.push_back(cell);
    return cells;
}

int MergeBoard::FreeCellsCount() const {
    int count = 0;
    for (int cell = 0; cell < CellsCount(); ++cell) count += IsCellFree(cell);
    return count;
}

/// By the distance of their centres in hundredths of a cell; by chance among equals.
int MergeBoard::FindNearestFreeCell(int to) const {
    const int width = Width();
    std::vector<int> nearest;
    long least = 0;
    for (int cell = 0; cell < CellsCount(); ++cell) {
        if (!IsCellFree(cell)) continue;
        // Rounding to whole hundredths makes equal distances compare as equal. On a board of width
        // 5, from cell 12, cell 7 above is 100 away and cell 6 on the diagonal 141.
        const long distance = std::lrint(std::hypot(float(cell % width - to % width), float(cell / width - to / width)) * 100);
        // A shorter distance throws out the earlier finds, and the cell is then added by the test
        // below, just like any equal one.
        if (nearest.empty() || distance < least) {
            nearest.clear();
            least = distance;
        }
        if (distance == least) nearest.push_back(cell);
    }
    // -1 means that no cell is free, which is also how IsBoardFull finds out.
    return nearest.empty() ? -1 : Random::Shared().ElementOf(nearest);
}

// Chips come and go

void MergeBoard::Add(int cell, std::string_view chipId, int amount, ChipSpawnSource source, int from, int bubbleDuration) {
    // A new object each time, so a Hold on the former chip does not pass to the one that takes its
    // cell.
    Shared<ChipSaveData> chip = New<ChipSaveData>();
    chip->id = chipId;
    chip->amount = amount;
    chip->birthDateTicks = time.DateTimeNowUtc().Ticks();
    chip->bubbleDuration = bubbleDuration;
    // Overwrites what lay there without telling Removed, which is what Merge needs for its target.
    // Saving is left to the caller.
    Saved().cells[cell].chipData = chip;
    MarkKnown(chip->id);
    Tell({BoardChange::Added, cell, chip->id, from, source});
}

void MergeBoard::Remove(int cell) {
    // Told before the cell is cleared, because the id is read from the chip.
    Tell({BoardChange::Removed, cell, Chip(cell)->id});
    Saved().cells[cell].chipData = nullptr;
}

MergeBoard::Drop MergeBoard::Put(int from, int to) {
    if (!CanBeDragged(from) || to < 0 || to >= CellsCount() || from == to || IsClouded(to)) return Drop::Back;
    List<SaveCellData>& cells = Saved().cells;
    ChipSaveData* under = Chip(to);
    // Two equal chips at the end of their chain cannot merge. Without this test they would go on
    // to the swap below and simply change places.
    if (under && under->id == Chip(from)->id && data.IsLastInChain(under->id)) return Drop::EndOfChain;
    // Tried before the lock is looked at: a locked chip can be merged into, but not pushed away.
    if (CanBeMerged(from, to)) {
        Merge(from, to);
        Save();
        return Drop::Merged;
    }
    if (under && under->isLocked) return Drop::Back;
    std::swap(cells[from].chipData, cells[to].chipData);
    // The swap is done by now, so the chip at `to` is the one that was dragged.
    Tell({BoardChange::Moved, to, Chip(to)->id, from});
    // An empty target may have held a chip without a name, and the swap has carried it over; this
    // leaves the old cell truly empty.
    if (!under) cells[from].chipData = nullptr;
    Save();
    return under ? Drop::Swapped : Drop::Moved;
}

/// Nothing of the two passes to what they become. With some luck there is a second one, in a bubble.
void MergeBoard::Merge(int from, int to) {
    // Looked up before the cell is cleared, since ConfigAt needs the chip that is about to go.
    const ChipConfig& result = *data.FindChip(ConfigAt(from).mergeResult);
    Saved().cells[from].chipData = nullptr;
    Add(to, result.chipId, 1, ChipSpawnSource::Merge, from);
    // Add has just told Added. Renaming that last entry makes one Merged of it, which also covers
    // the chip gone from `from`.
    changes.back().kind = BoardChange::Merged;
    // A chance of 0 gives no bubble even with the debug flag. With a chance of 0.2, a draw of 0.15
    // gives one and 0.6 does not.
    if (result.bubbleChance <= 0 || (!debugAlwaysBubbles && Random::Shared().Float() > result.bubbleChance)) return;
    // `from` is already empty, so the bubble may land there even if the board was full before the
    // merge.
    if (int cell = FindNearestFreeCell(to); cell >= 0) Add(cell, result.chipId, 1, ChipSpawnSource::Merge, to, result.bubbleDuration);
}

bool MergeBoard::CanBeThrownAway(int cell) const {
    return CanBeDragged(cell) && !Chip(cell)->bubbleDuration && ConfigAt(cell).isDestructible;
}

bool MergeBoard::ThrowAway(int cell) {
    if (!CanBeThrownAway(cell)) return false;
    Remove(cell);
    Save();
    return true;
}

// The storage has no limit here. The chip becomes known only when it is unpacked.
void MergeBoard::AddToStorage(std::string_view chipId, int amount) {
    ChipSaveData& chip = Progress().chipStorage.Add();
    chip.id = chipId;
    chip.amount = amount;
    chip.birthDateTicks = time.DateTimeNowUtc().Ticks();
    Tell({BoardChange::StorageChanged, -1, chip.id});
    Save();
}

bool MergeBoard::Unpack(int index) {
    List<ChipSaveData>& storage = Progress().chipStorage;
    // Looks for room from the first cell on; without any, the chip stays in the storage.
    const int cell = FindNearestFreeCell(0);
    if (index < 0 || index >= int(storage.size()) || cell < 0) return false;
    // Our own hold on the chip, taken before it leaves the list.
    Shared<ChipSaveData> chip = storage[index];
    storage.RemoveAt(index);
    Saved().cells[cell].chipData = chip;
    chip->birthDateTicks = time.DateTimeNowUtc().Ticks();   // it ripens on the board only
    MarkKnown(chip->id);
    Tell({BoardChange::StorageChanged, -1, chip->id});
    Tell({BoardChange::Added, cell, chip->id, -1, ChipSpawnSource::Storage});
    Save();
    return true;
}

bool MergeBoard::PutAside(int cell) {
    if (!CanBeDragged(cell)) return false;
    // Kept across Remove, so that the same chip goes to the storage with its amount and used
    // charges.
    const Shared<ChipSaveData> chip = Saved().cells[cell].chipData;
    Remove(cell);
    Progress().chipStorage.Add(chip);
    Tell({BoardChange::StorageChanged, -1, chip->id});
    Save();
    return true;
}

bool MergeBoard::Take(const std::vector<MergeOrderTaskConfig>& chips) {
    // Cells are only gathered at first, so a failure leaves the board untouched. `taken` keeps two
    // wishes from claiming one chip: with two chips of a kind, a wish for 2 and another for 1 of
    // it fails as a whole.
    std::vector<int> taken;
    for (const MergeOrderTaskConfig& wanted : chips) {
        int missing = wanted.amount;
        for (int cell : FindUsable(wanted.chipId))
            if (missing > 0 && !std::ranges::count(taken, cell)) {
                taken.push_back(cell);
                --missing;
            }
        if (missing > 0) return false;
    }
    for (int cell : taken) Remove(cell);
    Save();
    return true;
}

// A tap on a chip

MergeBoard::Use MergeBoard::UseChip(int cell) {
    if (!CanBeDragged(cell)) return Use::Nothing;
    ChipSaveData& chip = *Chip(cell);
    const ChipConfig& config = ConfigAt(cell);
    const ChipState now = StateOf(cell);
    // Tested before the reload, so Recharging is reported only for a chip that could otherwise be
    // used.
    if (config.useActionType == ChipUseActionType::NoAction || now == ChipState::Bubbled || now == ChipState::Delayed) return Use::Nothing;
    if (areGeneratorsLocked && config.IsGenerator()) return Use::Nothing;
    if (now == ChipState::Reloading) return Use::Recharging;

    const CashData cost{{ItemIds::HeadquartersMergeEnergy, std::max(0, config.useCost)}};
    // Only checked here. The cost is debited further down, once the tap has really given
    // something, so a refused tap costs nothing.
    if (config.useCost > 0 && !wallet.CanAfford(cost)) return Use::NoIngredients;

    if (config.useActionType == ChipUseActionType::GiveItem) {
        const std::string item = config.GivenItem();
        if (item.empty() || !wallet.Payroll({{item, chip.amount}}, {"merge", "chip"})) return Use::Nothing;
    } else {
        const int free = FindNearestFreeCell(cell);
        if (free < 0) return Use::NoSpace;
        const std::optional<ChipDropConfig> drop = ChooseDrop(chip, config);
        if (!drop) return Use::Nothing;
        // The drop goes to the free cell nearest the tapped chip, which is told as its origin.
        Add(free, drop->chip, drop->amount, ChipSpawnSource::Generator, cell);
    }
    if (config.useCost > 0) wallet.Debit(cost, {"merge", "chip_use_action"});

    // usedCharges counts up to the next reload and is reset by EndReload; totalChargesUsed runs
    // for the chip's whole life and drives limits and series.
    ++chip.usedCharges;
    ++chip.totalChargesUsed;
    Tell({.kind = BoardChange::Used, .cell = cell, .chipId = chip.id, .amount = chip.amount, .times = chip.totalChargesUsed});
    // A series ends with its last entry: with three drops, the third tap brings the total to 3 and
    // the chip goes.
    const bool isSeriesOver = config.useActionType == ChipUseActionType::DropChipSerially &&
                              chip.totalChargesUsed >= int(data.GetPossibleDrop(config.useActionParameter).size());
    // A useLimit of 0 sets no limit. A chip that goes starts no reload; one that stays starts it
    // when its charges are used up, for instance on the fifth tap with maxUseCharges 5.
    if (isSeriesOver || (config.useLimit > 0 && chip.totalChargesUsed >= config.useLimit)) Remove(cell);
    else if (chip.usedCharges >= config.maxUseCharges && config.reloadTime > 0) {
        chip.reloadStartedDateTicks = time.DateTimeNowUtc().Ticks();
        Tell({BoardChange::ReloadStarted, cell, chip.id});
    }
    Save();
    return Use::Done;
}

bool MergeBoard::IsGeneratorAlreadyOnBoard(std::string_view chipId) const {
    // Only the listed ids are limited. A chip under a cloud, locked or in a bubble counts as on
    // the board; one in the storage does not.
    if (!std::ranges::count(onlyOnce, chipId)) return false;
    return std::ranges::any_of(Saved().cells, [&](const SaveCellData& cell) { return !IsEmpty(cell) && cell.chipData->id == chipId; });
}

static const ChipDropConfig& ChooseByWeight(const std::vector<ChipDropConfig>& drops) {
    int sum = 0;
    for (const ChipDropConfig& drop : drops) sum += drop.weight;
    // The draw is lowered by each weight until it falls below zero. With weights 70, 20 and 10, a
    // draw of 75 leaves 5 after the first and -15 after the second, which is chosen. Should none
    // bring it below zero, the last drop is taken.
    int chance = Random::Shared().Int(0, sum);
    for (const ChipDropConfig& drop : drops)
        if ((chance -= drop.weight) < 0) return drop;
    return drops.back();
}

/// Some cupboards stand on a board once: then something else comes. Only a series has amounts.
std::optional<ChipDropConfig> MergeBoard::ChooseDrop(const ChipSaveData& chip, const ChipConfig& config) const {
    // A forced drop passes over weights, series and the once-only rule.
    if (!forcedDrop.empty()) return ChipDropConfig{.chip = forcedDrop};
    const bool isSeries = config.useActionType == ChipUseActionType::DropChipSerially;
    std::vector<ChipDropConfig> possible = data.GetPossibleDrop(config.useActionParameter);
    // A series is read in order by totalChargesUsed: after one use, the second entry comes next.
    if (possible.empty() || (isSeries && chip.totalChargesUsed >= int(possible.size()))) return {};
    ChipDropConfig drop = isSeries ? possible[chip.totalChargesUsed] : ChooseByWeight(possible);
    if (IsGeneratorAlreadyOnBoard(drop.chip)) {
        // The substitute is drawn evenly from what remains, without regard to weight, and for a
        // series from its whole list. If nothing remains, the tap gives nothing.
        std::erase_if(possible, [this](const ChipDropConfig& each) { return IsGeneratorAlreadyOnBoard(each.chip); });
        if (possible.empty()) return {};
        drop = Random::Shared().ElementOf(possible);
    }
    if (!isSeries) drop.amount = 1;
    return drop;
}

// Time

void MergeBoard::Update() {
    // The board is looked over at most twice a second, by the real clock.
    if (Clock::RealNow() < nextTick) return;
    nextTick = Clock::RealNow() + 0.5;
    Tick();
}

void MergeBoard::Tick() {
    if (!prepared || prepared != Progress().saveBoardData) return;   // while it rests the data may have lost what lies there
    const std::int64_t now = time.DateTimeNowUtc().Ticks();
    for (int cell = 0; cell < CellsCount(); ++cell) {
        ChipSaveData* chip = Chip(cell);
        if (!chip) continue;
        // A date in the future, left by a clock that was set back, is pulled to now. A reload date
        // of 0 stays 0 and still means that none is running.
        chip->birthDateTicks = std::min(chip->birthDateTicks, now);
        chip->reloadStartedDateTicks = std::min(chip->reloadStartedDateTicks, now);
        // A held chip stays as it is even when its time has run out; the first tick after the hold
        // ends catches up.
        if (chip->isLocked || IsHeld(*chip)) continue;

        const ChipConfig& config = ConfigAt(cell);
        const ChipState state = StateOf(*chip, config);
        // Meets each delay just once. With a delay of 60 seconds the offset is raised to 60 here,
        // and on the next tick 60 < 60 is false.
        if (state == ChipState::Ready && chip->delayOffsetTimeTicks < config.DelayTime().Ticks()) {
            chip->delayOffsetTimeTicks = config.DelayTime().Ticks();   // also when the clock is set back
            Tell({BoardChange::DelayEnded, cell, chip->id});
        }
        // Ready chips have no time left either and pass this line, but neither case below applies
        // to them.
        if (RemainingTime(cell) > TimeSpan()) continue;
        if (state == ChipState::Reloading) EndReload(cell);
        if (state == ChipState::Bubbled) {
            const int left = config.bubbleRemainingCoins;
            Remove(cell);
            // The coins take the cell the bubble has just left, provided the data knows such a
            // chip.
            if (left > 0 && data.FindChip(coins)) Add(cell, coins, left, ChipSpawnSource::LifeTimeEnd, cell);
        }
    }
    // Most ticks find nothing and so save nothing; corrected dates alone do not cause a save.
    if (!changes.empty()) Save();
}

void MergeBoard::EndReload(int cell) {
    ChipSaveData& chip = *Chip(cell);
    chip.usedCharges = 0;
    chip.reloadStartedDateTicks = 0;
    Tell({BoardChange::Reloaded, cell, chip.id});
}

// Unlike Tick, this does not ask whether the chip is held, so a wait can be ended while a Hold
// lives. Locked, bubbled and ready chips have nothing to end and give false.
bool MergeBoard::EndWait(int cell) {
    ChipSaveData* chip = Chip(cell);
    if (!chip || IsClouded(cell)) return false;
    switch (StateOf(cell)) {
        case ChipState::Reloading: EndReload(cell); break;
        case ChipState::Delayed:
            // Counting the whole delay as waited makes the chip ripe whatever its birth date says.
            chip->delayOffsetTimeTicks = ConfigAt(cell).DelayTime().Ticks();
            Tell({BoardChange::DelayEnded, cell, chip->id});
            break;
        default: return false;
    }
    Save();
    return true;
}

bool MergeBoard::FreeFromBubble(int cell) {
    ChipSaveData* chip = Chip(cell);
    if (!chip || !chip->bubbleDuration) return false;
    // The birth date stays, so any delay of the chip is counted from when the bubble appeared.
    chip->bubbleDuration = 0;
    Tell({BoardChange::UnBubbled, cell, chip->id});
    Save();
    return true;
}

// Remembers the chip, not the cell, and so follows it when it is moved or swapped.
MergeBoard::Hold::Hold(MergeBoard& board, int cell) : board(&board), chip(board.Saved().cells[cell].chipData) {
    board.held.push_back(chip);
}
MergeBoard::Hold::~Hold() {
    if (!board) return;
    // Takes out one entry only, so of two holds on one chip the other still counts. After Prepare
    // has cleared the list there may be none to find.
    if (auto found = std::ranges::find(board->held, chip); found != board->held.end()) board->held.erase(found);
}
int MergeBoard::Hold::Cell() const {
    // Compared by identity: another chip with the same id is not taken for this one.
    for (int cell = 0; board && cell < board->CellsCount(); ++cell)
        if (board->Saved().cells[cell].chipData == chip) return cell;
    return -1;
}
bool MergeBoard::IsHeld(const ChipSaveData& chip) const {
    return std::ranges::any_of(held, [&](const Shared<ChipSaveData>& each) { return &*each == &chip; });
}

// Clouds

int MergeBoard::GuestsUntilOpen(const MergeCloud& cloud) const { return std::max(0, cloud.guestAmount - Progress().totalCompletedOrders); }

int MergeBoard::CloudPrice(const MergeCloud& cloud) const {
    if (cloud.guestAmount < 1) return cloud.crystalAmount;
    // The price falls with each served guest and is rounded up. For 100 crystals and 8 guests,
    // after 3 served, 100 * 5 / 8 = 62.5 costs 63. A cloud without a guest count keeps its full
    // price.
    return int(std::ceil(float(cloud.crystalAmount) * float(GuestsUntilOpen(cloud)) / float(cloud.guestAmount)));
}

bool MergeBoard::IsCloudForSale(int group) const {
    const MergeCloud* cloud = data.config.startingBoardData.FindCloud(group);
    return cloud && cloud->crystalAmount > 0 && !Saved().openedClouds.Contains(group);
}

bool MergeBoard::TryOpenCloudByCrystals(int group) {
    if (!IsCloudForSale(group)) return false;
    const CashData price{{ItemIds::Crystals, CloudPrice(*data.config.startingBoardData.FindCloud(group))}};
    // Each step runs only if the one before succeeded, so the cloud opens only after the crystals
    // are paid. IsCloudForSale has already made sure that the cloud exists.
    return wallet.CanAfford(price) && wallet.Debit(price, {"merge", "unlock_field"}) && OpenCloud(group);
}

bool MergeBoard::OpenCloud(int group) {
    // A second call for the same group changes and tells nothing, so OpenCloudsFor can go over all
    // the clouds each time.
    if (!data.config.startingBoardData.FindCloud(group) || Saved().openedClouds.Contains(group)) return false;
    Saved().openedClouds.Add(group);
    for (int cell = 0; cell < CellsCount(); ++cell) {
        if (CloudOf(cell) != group) continue;
        // Prepare leaves clouded chips out of the known ones; they join when they come to light.
        if (const ChipSaveData* chip = Chip(cell)) MarkKnown(chip->id);
        Tell({BoardChange::CloudOpened, cell});
    }
    Save();
    return true;
}

void MergeBoard::OpenCloudsFor(int completedOrders) {
    // A cloud with no guest count is not opened by serving guests.
    for (const MergeCloud& cloud : data.config.startingBoardData.Clouds)
        if (cloud.guestAmount > 0 && completedOrders >= cloud.guestAmount) OpenCloud(cloud.group);
}

}
