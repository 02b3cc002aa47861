/*
 * Plays the merge board through a started game and checks what it does to the wallet, the guests'
 * orders, the market and the saved state. The fixture starts the game, raises the level, runs the
 * model and pays in ingredients; the tests then act through board, orders or market and read the
 * results back. Its three pointers belong to the game that is running, so a test that restarts it
 * has to call Start() before it uses them again. The last test makes random moves and compares the
 * board with a ledger kept from change events.
 */
#include "merge/MergeBoard.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Random.h"
#include "merge/MergeMarket.h"
#include "merge/MergeModel.h"
#include "merge/MergeOrders.h"
#include "messages/PlayerState.h"
#include "state/configs/ConfigFilter.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include <cmath>

namespace velmora {

namespace {

/// The attic as it opens in the second hotel, with the bellboy's fifteen ingredients.
struct Attic : testing::Test {
    // The folder is set before the game begins, and it stays the same over later starts within one
    // test, which is how they find the earlier state. The level is raised before Start(), which
    // expects the event to be active.
    Attic() {
        Folders::SetPersistent(folder / "");
        start.emplace(std::map<std::string, std::string>{{"DizerUzuzaRemoteData", R"({"enabled": true, "paused": false})"}});
        start->Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 12});
        Start();
        wallet->Payroll({{ItemIds::DizerUzuzaIngredient, 15}}, {"test"});
    }
    // Takes the pointers anew from the game that runs now.
    void Start() {
        MergeModel& model = start->Get<MergeModel>();
        model.Start();
        board = &start->Get<MergeBoard>();
        orders = &start->Get<MergeOrders>();
        wallet = &start->Get<WalletController>();
        EXPECT_TRUE(model.IsEventActive());
    }
    // Moves the clock in one jump, backwards too if the span is negative, and ticks the board
    // once, so it sees the whole span at a single tick.
    void Pass(TimeSpan span) {
        Clock::SetUtcNow(Clock::UtcNow() + span);
        board->Tick();
    }
    // Gives the lowest cell that holds this id, locked ones included, or -1. Empty cells have a
    // null chip and are passed over.
    int FindFirst(std::string_view id) {
        for (int cell = 0; cell < board->CellsCount(); ++cell)
            if (board->ChipAt(cell) && board->ChipAt(cell)->id == id) return cell;
        return -1;
    }
    int Count(std::string_view item) { return wallet->GetItemCount(item); }

    // Members are destroyed from the last to the first, so the game ends while its folder and the
    // log recorder still exist.
    LogRecorder log;
    TemporaryFolder folder;
    std::optional<OneStart> start;
    MergeBoard* board = nullptr;
    MergeOrders* orders = nullptr;
    WalletController* wallet = nullptr;
};

}

TEST_F(Attic, ServesItsFirstGuestWithATapAndADrag) {
    // Fixes what the cupboard gives, so that the test does not hang on chance.
    board->forcedDrop = "Pancakes_1";
    // Both cells are looked up before the tap; afterwards there is a second Pancakes_1, and a
    // search might find that one.
    const int cupboard = FindFirst("KitchenCupboard"), underCobweb = FindFirst("Pancakes_1");
    EXPECT_EQ(board->StateOf(underCobweb), ChipState::Locked);
    ASSERT_EQ(board->UseChip(cupboard), MergeBoard::Use::Done);
    // One tap costs one ingredient: 15 - 1 = 14.
    EXPECT_EQ(Count(ItemIds::HeadquartersMergeEnergy), 14);

    int ladle = -1;
    // Ends with the last usable cell; -1 stays if there is none, and the assertion below stops the
    // test then.
    for (int cell : board->FindUsable("Pancakes_1")) ladle = cell;
    ASSERT_GE(ladle, 0);
    // A copy, since the order leaves the list when it is served, while its id is still needed for
    // the second tap.
    const OrderSaveData first = orders->ActiveOrders()[0];
    EXPECT_FALSE(orders->Serve(first.uniqueId));
    // The order cannot be served before this merge and is complete after it.
    EXPECT_EQ(board->Put(ladle, underCobweb), MergeBoard::Drop::Merged);
    EXPECT_TRUE(orders->IsComplete(first));
    EXPECT_TRUE(orders->Serve(first.uniqueId));
    EXPECT_FALSE(orders->Serve(first.uniqueId));   // a second tap

    EXPECT_EQ(Count(ItemIds::DizerUzuzaBanknote), 10);
    EXPECT_EQ(start->Get<MergeModel>().Score(), 10);
    EXPECT_EQ(start->Get<MergeModel>().GetAllPendingRewards().size(), 1u);
    EXPECT_EQ(orders->TotalCompletedOrders(), 1);
    // An assertion, because the next line reads the first element.
    ASSERT_EQ(orders->ActiveOrders().size(), 1u);
    EXPECT_EQ(orders->ActiveOrders()[0].id, "guest_2");
}

TEST_F(Attic, RestsAndIsReadyAgainWhateverTheClockDoes) {
    board->forcedDrop = "Pancakes_1";
    const int cupboard = FindFirst("KitchenCupboard");
    // Each drop is thrown away at once, so the board does not fill up and the eleventh tap can be
    // refused for one reason only, the rest.
    for (int i = 0; i < 10; ++i) {
        ASSERT_EQ(board->UseChip(cupboard), MergeBoard::Use::Done) << i;
        board->ThrowAway(board->FindUsable("Pancakes_1")[0]);
    }
    EXPECT_EQ(board->UseChip(cupboard), MergeBoard::Use::Recharging);
    // With the clock three days back, the wait must not grow beyond its full 300 seconds.
    Pass(TimeSpan::FromDays(-3));
    EXPECT_LE(board->RemainingTime(cupboard), TimeSpan::FromSeconds(300));
    {
        // While the hold lives the cupboard stays as it is, though 301 of 300 seconds have passed
        // and Pass() has ticked. The inner block ends the hold, and the next tick makes the
        // cupboard ready.
        const MergeBoard::Hold dragged(*board, cupboard);
        Pass(TimeSpan::FromSeconds(301));
        EXPECT_EQ(board->StateOf(cupboard), ChipState::Reloading);
    }
    board->Tick();
    EXPECT_EQ(board->StateOf(cupboard), ChipState::Ready);
    // Ten taps took ten of the fifteen, and the refused one took nothing.
    EXPECT_EQ(Count(ItemIds::HeadquartersMergeEnergy), 5);
}

TEST_F(Attic, MayHaveOffersForOneOfItsEventsOnly) {
    start->Get<MergeModel>().SetCanShowLobbyWidget(true);
    // The bare event name and its merge part fit. The other three begin with the same letters and
    // must fail, so comparing the beginning alone would not do.
    for (const auto& [name, isFit] : std::map<std::string, bool>{
             {"DizerUzuza", true}, {"DizerUzuza_merge", true}, {"DizerUzuza_spring", false}, {"DizerUzuza_", false}, {"DizerUzuzas", false}}) {
        ConfigFilter filter;
        filter.FilterActiveEvent = name;
        EXPECT_EQ(start->Get<IConfigFilterJudge>().Check(filter), isFit) << name;
    }
}

TEST_F(Attic, IsTheSameAfterTheNextStart) {
    // The tap changes the board and the payroll puts a chip into the storage, so that the
    // comparison covers more than a fresh state.
    board->UseChip(FindFirst("KitchenCupboard"));
    wallet->Payroll({{"LunchBox", 1}}, {"test"});
    const std::string before = start->Get<IStateProvider>().State().dizerUzuza->ToJson();
    // From here until Start() the fixture's pointers lead to a game that is gone, so the checks
    // between go through start.
    start.reset();
    start.emplace(std::map<std::string, std::string>{});   // no settings have come: it sleeps, and forgets nothing
    EXPECT_FALSE(start->Get<MergeModel>().IsEventActive());
    EXPECT_EQ(start->Get<IStateProvider>().State().dizerUzuza->ToJson(), before);
    start.reset();
    start.emplace(std::map<std::string, std::string>{{"DizerUzuzaRemoteData", R"({"enabled": true})"}});
    Start();
    EXPECT_EQ(start->Get<IStateProvider>().State().dizerUzuza->ToJson(), before);
    EXPECT_EQ(board->Storage().size(), 1u);
    EXPECT_TRUE(board->Unpack(0));
    EXPECT_GE(FindFirst("LunchBox"), 0);
}

TEST_F(Attic, RestsWithAThingThatTheDataHaveForgotten) {
    const int cell = FindFirst("KitchenCupboard") + 1;
    // Written straight into the saved data, past the board, with an id the chip data do not have.
    // A sleeping game must keep it; a running one clears the cell.
    start->Get<IStateProvider>().State().dizerUzuza->modelData->currentEventSaveData->saveBoardData->cells[cell].chipData.OrNew().id =
        "Gone";
    start.reset();
    start.emplace(std::map<std::string, std::string>{});
    EXPECT_EQ(start->Get<MergeBoard>().ChipAt(cell)->id, "Gone") << "it may be back tomorrow";
    start.reset();
    start.emplace(std::map<std::string, std::string>{{"DizerUzuzaRemoteData", R"({"enabled": true})"}});
    Start();
    EXPECT_FALSE(board->ChipAt(cell));
}

/// A new floor was opened before the last present of the old stairs was reached.
TEST_F(Attic, CallsGuestsToNewStairsAsSoonAsTheLastPresentIsTaken) {
    MergeModel& model = start->Get<MergeModel>();
    wallet->Payroll({{"HQ_Floor2", 1}}, {"test"});
    // Gives the merged thing at once, so the first guest can be served without a drag.
    board->forcedDrop = "Pancakes_2";
    board->UseChip(FindFirst("KitchenCupboard"));
    // Enough points for all presents of this line, while the first guest still waits.
    wallet->Payroll({{ItemIds::DizerUzuzaBanknote, model.TargetProgressScore()}}, {"test"});
    EXPECT_TRUE(orders->Serve(orders->ActiveOrders()[0].uniqueId));
    EXPECT_TRUE(orders->ActiveOrders().empty()) << "first he takes his presents";
    for (int mark = 0; mark < int(model.Marks().size()); ++mark) EXPECT_TRUE(model.Receive(mark));
    // Lines count from 0, so this is the second one.
    EXPECT_EQ(model.RewardLineIndex(), 1);
    EXPECT_FALSE(orders->ActiveOrders().empty());
}

TEST_F(Attic, PaysWhatItsThingsPromise) {
    // Counts the chips tried, so that the test cannot pass by finding none.
    int count = 0;
    for (const ChipConfig& chip : board->Data().chipConfigs) {
        if (chip.useActionType != ChipUseActionType::GiveItem) continue;
        ++count;
        const int before = Count(chip.GivenItem());
        // A chip paid into the wallet lands in the storage. Each round unpacks and uses up its
        // own, so it lies at index 0 every time.
        wallet->Payroll({{chip.chipId, 1}}, {"test"});
        ASSERT_TRUE(board->Unpack(0));
        EXPECT_EQ(board->UseChip(board->FindUsable(chip.chipId).at(0)), MergeBoard::Use::Done);
        EXPECT_EQ(Count(chip.GivenItem()), before + 1) << chip.chipId;
        EXPECT_TRUE(board->FindUsable(chip.chipId).empty());
    }
    EXPECT_GT(count, 0);
}

TEST_F(Attic, SellsItsDustForTheGuestsThatAreStillMissing) {
    const MergeCloud& cloud = *board->Data().config.startingBoardData.FindCloud(3);
    const int price = board->CloudPrice(cloud), before = Count(ItemIds::Crystals);
    // No guest has been served yet, so the full price is due.
    EXPECT_EQ(price, cloud.crystalAmount);
    EXPECT_FALSE(board->TryOpenCloudByCrystals(1));   // not for sale
    EXPECT_TRUE(board->TryOpenCloudByCrystals(3));
    EXPECT_FALSE(board->TryOpenCloudByCrystals(3));   // a second tap
    EXPECT_EQ(Count(ItemIds::Crystals), before - price);
    for (int cell = 0; cell < board->CellsCount(); ++cell) EXPECT_FALSE(board->CloudOf(cell) == 3 && board->IsClouded(cell));
}

/// Who has bought all upgrades spends his hotels' coins here.
TEST_F(Attic, SellsForCoinsOfTheHotelsWhatStillStandsAtTheMarket) {
    MergeMarket& market = start->Get<MergeMarket>();
    // The market takes its lots on this tick, so it is fired by hand before they are read.
    start->Get<Ticker>().OnOneSecondTickOnlyLobby();
    const auto& lots = market.GetStoreLotConfigs();
    // The first lot that costs coins. If there is none, the index equals the size, which the
    // assertion below catches.
    const int lot = int(std::ranges::find_if(lots, [](const auto& each) { return each.coinPrice > 0; }) - lots.begin());
    ASSERT_LT(lot, int(lots.size()));
    wallet->Payroll({{ItemIds::Coins, 50000}}, {"test"});
    const int coins = Count(ItemIds::Coins), crystals = Count(ItemIds::Crystals), stock = lots[lot].stockAmount;
    for (int i = 0; i < stock; ++i) EXPECT_TRUE(market.TryPurchaseLot(lot));
    EXPECT_FALSE(market.TryPurchaseLot(lot));
    EXPECT_EQ(Count(ItemIds::Coins), coins - stock * lots[lot].coinPrice);
    EXPECT_EQ(Count(ItemIds::Crystals), crystals);
    EXPECT_EQ(std::ranges::count(board->Storage(), lots[lot].chipId, &ChipSaveData::id), stock);   // waits beside the board
}

/// Somebody drags, taps, throws away and waits as it comes. Nothing is lost or made out of nothing, and something can always be done.
TEST_F(Attic, BearsAnyMove) {
    const DizerUzuzaDataSet& data = board->Data();
    // A chip of tier t counts 2^(t-1), so two of tier 2 (2 + 2) equal one of tier 3 (4) and a
    // merge leaves the sum as it was. Chips from chains shorter than three count nothing.
    auto worth = [&](const std::string& id) {
        return data.GetFullOrderedChipChain(id).size() < 3 ? 0.0 : std::exp2(data.GetChipTierInChain(id) - 1);
    };
    std::map<std::string, double> worthOf;
    for (const ChipConfig& chip : data.chipConfigs) worthOf[chip.chipId] = worth(chip.chipId);
    // Board and storage together, so that unpacking does not change the sum.
    auto onBoard = [&] {
        double sum = 0;
        for (int cell = 0; cell < board->CellsCount(); ++cell)
            if (const ChipSaveData* chip = board->ChipAt(cell)) sum += worthOf[chip->id];
        for (const ChipSaveData& chip : board->Storage()) sum += worthOf[chip.id];
        return sum;
    };
    // Keeps the expected sum from the change events alone. A merge is not booked, because it makes
    // no difference to the worth.
    struct Book : Object {
        Book(MergeBoard& board, std::map<std::string, double>& worthOf) : worthOf(worthOf) { Listen<&Book::Note>(board.OnChange); }
        void Note(const BoardChange& change) {
            // What comes out of the storage was booked when it went in.
            if (change.kind == BoardChange::Added && change.source != ChipSpawnSource::Storage) sum += worthOf[change.chipId];
            if (change.kind == BoardChange::Removed) sum -= worthOf[change.chipId];
            // Unpacking changes the storage too, but brings nothing new; the flag, set around
            // Unpack() below, keeps it from being counted twice.
            if (change.kind == BoardChange::StorageChanged && !isUnpacking) sum += worthOf[change.chipId];
        }
        std::map<std::string, double>& worthOf;
        double sum = 0;
        bool isUnpacking = false;
    } book(*board, worthOf);
    // Events tell only of changes, so the ledger begins with what lies there already.
    book.sum = onBoard();

    // FUZZ=2 makes 20000 moves; without it there are 3000.
    const char* wanted = std::getenv("FUZZ");
    const int moves = wanted ? std::atoi(wanted) * 10000 : 3000;
    // A fixed seed, so the same choices come in each run.
    Random chance(7);
    for (int move = 0; move < moves; ++move) {
        const int cell = chance.Int(0, board->CellsCount()), other = chance.Int(0, board->CellsCount());
        // Numbers from 12 up fall to the default, which makes a tap the commonest move.
        switch (chance.Int(0, 16)) {
            case 0: board->ThrowAway(cell); break;
            case 1: Pass(TimeSpan::FromSeconds(chance.Int(-500, 900))); break;
            case 2: wallet->Payroll({{ItemIds::DizerUzuzaIngredient, 5}}, {"test"}); break;
            case 3:
                book.isUnpacking = true;
                board->Unpack(0);
                book.isUnpacking = false;
                break;
            case 4: start->Get<MergeModel>().ReceiveAllPendingRewards(); break;
            case 5:
                // Stops at the first order served, since serving changes the list that is being
                // walked.
                for (const OrderSaveData& order : orders->ActiveOrders())
                    if (orders->Serve(order.uniqueId)) break;
                break;
            case 6:
            case 7:
            case 8:
                if (board->ChipAt(cell))
                    for (int twin : board->FindUsable(board->ChipAt(cell)->id))
                        if (board->Put(twin, cell) == MergeBoard::Drop::Merged) break;
                break;
            case 9: board->Put(cell, other); break;
            case 10:
                board->FreeFromBubble(cell);
                board->EndWait(other);
                break;
            case 11:
                // Rare on purpose, so that much of the run is played with dust still lying.
                if (chance.Int(0, 400) == 0) board->TryOpenCloudByCrystals(chance.Int(1, 13));
                break;
            default: board->UseChip(cell);
        }
        ASSERT_DOUBLE_EQ(onBoard(), book.sum) << "move " << move;
        // With a free cell there is still room to move; only a full board needs a chip that can be
        // thrown away.
        if (!board->IsBoardFull()) continue;
        bool isFree = false;
        for (int each = 0; each < board->CellsCount(); ++each) isFree |= board->CanBeThrownAway(each);
        ASSERT_TRUE(isFree) << "a dead board after move " << move;
    }
    EXPECT_GT(orders->TotalCompletedOrders(), 0);
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
