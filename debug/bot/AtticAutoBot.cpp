/*
 * Plays the merge board one action per call. Move tries to serve, to empty the storage, to merge,
 * and then to open something or make room; when nothing is left it looks in at the market once and
 * then ends the evening. IsWanted and LeadsToWanted keep the chips that orders need out of merges
 * and the trash. Tap and Drag rely on the view that Move has looked up.
 */
#include "debug/bot/AtticAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "engine/Format.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "level/upgrades/UpgradeShop.h"
#include "merge/BoardViewController.h"
#include "merge/MergeMarket.h"
#include "merge/MergeOrders.h"
#include "merge/MergeWindows.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static constexpr int worthTheWay = 15;    // ingredients
static constexpr int longEvening = 250;   // moves

bool AtticAutoBot::IsWorthAVisit() {
    return model->IsEventActive() &&
           (orders->CompleteOrdersCount() > 0 || wallet->GetItemCount(ItemIds::HeadquartersMergeEnergy) >= worthTheWay);
}

bool AtticAutoBot::Move() {
    view = scenes->Stage().Find<BoardViewController>(false);
    const bool mustWait = board->areGeneratorsLocked || orders->CompleteOrdersCount() > 0;   // a lesson, or a guest who is still on his way
    // The order is the priority, as the first success ends the chain. Waiting counts as a move, so
    // MakeRoom and Open are not reached while a finished order stands or the generators are
    // locked. The 250th call skips all of it.
    const bool hasMoved = view && ++moves < longEvening &&
                          (Serve() || (!board->Storage().empty() && !board->IsBoardFull() && TapByName(scenes->Stage(), "storageButton")) ||
                           Merge() || mustWait || (board->IsBoardFull() ? MakeRoom() : Open()));
    if (hasMoved || GoToMarket()) return true;
    moves = 0;
    return hasSeenMarket = false;
}

int AtticAutoBot::WantedAtMarket() {
    // A recommended upgrade comes first, so the coins are kept for it.
    if (!shop->RecommendedUpgrade().empty()) return -1;
    const auto& lots = market->GetStoreLotConfigs();
    for (int lot = 0; lot < int(lots.size()); ++lot)
        if (lots[lot].coinPrice > 0 && market->GetRemainingLotStockAmount(lot) > 0 && wallet->CanAfford(lots[lot].Price())) return lot;
    return -1;
}

bool AtticAutoBot::GoToMarket() {
    // The flag takes the tap's result: one successful visit an evening, while a failed tap leaves
    // it unset.
    return !hasSeenMarket && WantedAtMarket() >= 0 && (hasSeenMarket = TapByName(scenes->Stage(), "storeButton"));
}

bool AtticAutoBot::BuyAtMarket(WindowController& window) {
    const int wanted = window.Is<DizerUzuzaStoreWindow>() ? WantedAtMarket() : -1;
    if (wanted < 0) return false;
    const auto lots = window.node->FindAll<MergeStoreWindowLot>(false);
    // The index comes from the configs but picks among the window's lots, so both must have the
    // same order; the bound covers a window with fewer lots.
    if (wanted >= int(lots.size()) || !TapButton(scenes->Stage(), *lots[wanted]->node->FindAll<Button>(false).back())) return false;
    journal.Send("AtticMarket", market->GetStoreLotConfigs()[wanted].chipId);
    return true;
}

bool AtticAutoBot::Serve() {
    if (orders->CompleteOrdersCount() == 0 || !TapByName(scenes->Stage(), "serveButton")) return false;
    journal.Send("AtticGuestServed", Format("{0}", orders->TotalCompletedOrders()));
    return true;
}

/// `more`: so many are to be kept besides.
bool AtticAutoBot::IsWanted(const std::string& chipId, int more) {
    // Orders for 1 and 2 of a chip make 3 wanted: with two usable ones it is wanted, with three
    // only if `more` is above 0.
    int wanted = 0;
    for (const OrderSaveData& order : orders->ActiveOrders())
        for (const MergeOrderTaskConfig& task : orders->ConfigOf(order).taskConfigs)
            if (task.chipId == chipId) wanted += task.amount;
    return wanted > 0 && int(board->FindUsable(chipId).size()) < wanted + more;
}

bool AtticAutoBot::LeadsToWanted(const std::string& chipId) {
    // Looks from the chip itself to the chain's end; a chip that is not in the chain leaves an
    // empty range, hence false.
    const std::vector<std::string> chain = board->Data().GetFullOrderedChipChain(chipId);
    return std::any_of(std::ranges::find(chain, chipId), chain.end(), [this](const std::string& later) { return IsWanted(later); });
}

/// First onto what lies under a cobweb. What a guest waits for stays.
bool AtticAutoBot::Merge() {
    for (const bool isLocked : {true, false})
        for (int to = 0; to < board->CellsCount(); ++to)
            for (int from = 0; from < board->CellsCount(); ++from) {
                if (!board->CanBeMerged(from, to) || !board->CanBeDragged(from) || board->IsClouded(to)) continue;
                // A merge onto a locked cell uses up one free chip, any other uses up two, hence
                // the 1 or 2 to spare: with one ordered, a plain merge needs three usable.
                if (isLocked != (board->StateOf(to) == ChipState::Locked) || IsWanted(board->ChipAt(from)->id, isLocked ? 1 : 2)) continue;
                Drag(from, to);
                return true;
            }
    return false;
}

bool AtticAutoBot::Open() {
    int chosen = -1, best = 0;
    for (int cell = 0; cell < board->CellsCount(); ++cell) {
        if (!board->CanBeDragged(cell) || board->StateOf(cell) != ChipState::Ready) continue;
        const ChipConfig& chip = board->ConfigAt(cell);
        if (chip.useActionType == ChipUseActionType::NoAction || IsWanted(chip.chipId, 1)) continue;
        if (chip.useCost > wallet->GetItemCount(ItemIds::HeadquartersMergeEnergy)) continue;
        const auto drops = board->Data().GetPossibleDrop(chip.useActionParameter);
        const bool helps = std::ranges::any_of(drops, [this](const ChipDropConfig& drop) { return LeadsToWanted(drop.chip); });
        // What costs nothing counts 3, what may drop something useful 2, the rest 1. Only a higher
        // worth replaces the choice, so the first cell wins a tie.
        if (const int worth = chip.useCost < 1 ? 3 : helps ? 2 : 1; worth > best) chosen = cell, best = worth;
    }
    if (chosen < 0) return false;
    Tap(chosen);
    return true;
}

/// What nobody waits for, the cheapest first.
bool AtticAutoBot::MakeRoom() {
    int chosen = -1;
    for (int cell = 0; cell < board->CellsCount(); ++cell) {
        // Lower links of a wanted chain are spared too; if nothing else can go, the move fails.
        if (!board->CanBeThrownAway(cell) || LeadsToWanted(board->ChipAt(cell)->id)) continue;
        if (chosen < 0 ||
            board->Data().GetChipTierInChain(board->ChipAt(cell)->id) < board->Data().GetChipTierInChain(board->ChipAt(chosen)->id))
            chosen = cell;
    }
    if (chosen < 0) return false;
    view->Select(chosen);
    return TapByName(scenes->Stage(), "buttonTrash");
}

/// The first tap only selects.
void AtticAutoBot::Tap(int cell) {
    Pointer finger(scenes->Stage());
    // A cell already selected starts at 1 and gets one tap, another gets two.
    for (int i = view->Selected() == cell ? 1 : 0; i < 2; ++i) {
        finger.Down(view->PlaceOf(cell));
        finger.Up(view->PlaceOf(cell));
    }
}

void AtticAutoBot::Drag(int from, int to) {
    Pointer finger(scenes->Stage());
    const Vec2 start = view->PlaceOf(from), end = view->PlaceOf(to);
    finger.Down(start);
    for (int i = 1; i <= 4; ++i) finger.Move(start + (end - start) * (float(i) / 4));
    finger.Up(end);
}

}
