#include "headquarters/attic/AtticInSight.h"
#include "merge/BoardViewController.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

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
    return Find([this](int cell) {
        if (!board.CanBeThrownAway(cell) || board.ConfigAt(cell).useCost > 0) return false;
        return std::ranges::none_of(orders.ActiveOrders(), [&](const OrderSaveData& order) {
            const auto& tasks = orders.ConfigOf(order).taskConfigs;
            return std::ranges::count(tasks, board.ChipAt(cell)->id, &DizerUzuzaOrderTaskConfig::chipId) > 0;
        });
    });
}

std::pair<int, int> AtticInSight::FindPair() const {
    std::pair pair{-1, -1};
    Find([&](int web) {
        if (board.StateOf(web) != ChipState::Locked) return false;
        const int free = Find([&](int cell) { return board.CanBeDragged(cell) && board.CanBeMerged(cell, web); });
        if (free >= 0) pair = {free, web};
        return free >= 0;
    });
    return pair;
}

Ref<Node> AtticInSight::ChipNode(int cell) const {
    const Ref<ChipView> chip = view && cell >= 0 ? view->ViewAt(cell) : Ref<ChipView>();
    return chip ? chip->node : Ref<Node>();
}

Ref<Node> AtticInSight::ReadyServeButton() const {
    if (!window) return {};
    for (const Ref<DizerUzuzaOrderWidget>& guest : window->node->FindAll<DizerUzuzaOrderWidget>(false)) {
        const OrderSaveData* order = orders.Find(guest->OrderId());
        const Ref<Node> button = guest->node->FindNode("serveButton");
        if (order && orders.IsComplete(*order) && button && button->IsActive()) return button;
    }
    return {};
}

}
