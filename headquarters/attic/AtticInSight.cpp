/*
 * Answers what the lessons ask about the board: what can be used, thrown away, merged or served
 * right now. The window and its view are looked up once, when the object is made, while each
 * question reads the board and the orders afresh. The searches go through Find, which passes over
 * empty and clouded cells.
 */
#include "headquarters/attic/AtticInSight.h"
#include "merge/BoardViewController.h"
#include "merge/ChipView.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

AtticInSight::AtticInSight() : window(windows.TryGetOpenedWindow<DizerUzuzaMainWindow>()) {
    if (window) view = window->node->Find<BoardViewController>();
}

bool AtticInSight::IsOpen() const {
    return window && windows.IsWindowOpenedAndShown<DizerUzuzaMainWindow>() && windows.CurrentWindow() == window;
}

int AtticInSight::FindCupboard() const {
    WalletController& wallet = Inject();
    return Find([&](int cell) {
        const ChipConfig& chip = board.ConfigAt(cell);
        return chip.IsGenerator() && chip.useCost > 0 && board.StateOf(cell) == ChipState::Ready &&
               wallet.CanAfford({{ItemIds::HeadquartersMergeEnergy, chip.useCost}});
    });
}

int AtticInSight::FindUnwanted() const {
    int plainest = -1, least = 0;
    // Returning false each time makes Find visit the whole board, while the best cell is kept
    // outside. Of tiers 3, 1 and 1 the second cell wins, as an equal tier doesn't replace an
    // earlier one.
    Find([&](int cell) {
        const std::string& chip = board.ChipAt(cell)->id;
        if (!board.CanBeThrownAway(cell) || board.ConfigAt(cell).useActionType != ChipUseActionType::NoAction || orders.IsWanted(chip))
            return false;
        if (const int tier = board.Data().GetChipTierInChain(chip); plainest < 0 || tier < least) plainest = cell, least = tier;
        return false;
    });
    return plainest;
}

std::pair<int, int> AtticInSight::FindPair() const {
    const int width = board.Width();
    std::pair pair{-1, -1};
    const auto nearestTo = [&](int web) {
        int nearest = -1;
        float least = 0;
        Find([&](int cell) {
            if (!board.CanBeDragged(cell) || !board.CanBeMerged(cell, web)) return false;
            // A cell is split into column and row: on a board 7 wide, cells 10 and 23 are (3, 1)
            // and (2, 3), about 2.24 apart.
            const float distance = std::hypot(float(cell % width - web % width), float(cell / width - web / width));
            if (nearest < 0 || distance < least) nearest = cell, least = distance;
            return false;
        });
        return nearest;
    };
    // The first round looks only at webs over the first chip, the second at any.
    for (const bool isAny : {false, true})
        Find([&](int web) {
            // A pair from the first round stops the second from replacing it.
            if (pair.first >= 0 || board.StateOf(web) != ChipState::Locked || !(isAny || board.ChipAt(web)->id == firstChip)) return false;
            if (const int free = nearestTo(web); free >= 0) pair = {free, web};
            return pair.first >= 0;
        });
    return pair;
}

Ref<Node> AtticInSight::ChipNode(int cell) const {
    // Without a view, a cell or a chip in it the result is an empty reference.
    const Ref<ChipView> chip = view && cell >= 0 ? view->ViewAt(cell) : Ref<ChipView>();
    return chip ? chip->node : Ref<Node>();
}

Ref<Node> AtticInSight::ReadyServeButton() const {
    if (!window) return {};
    for (const Ref<MergeOrderWidget>& guest : window->node->FindAll<MergeOrderWidget>(false)) {
        const OrderSaveData* order = orders.Find(guest->OrderId());
        const Ref<Node> button = guest->node->FindNode("serveButton");
        // The order must be complete and its button active, so a button still hidden is not
        // pointed at.
        if (order && orders.IsComplete(*order) && button && button->IsActive()) return button;
    }
    return {};
}

}
