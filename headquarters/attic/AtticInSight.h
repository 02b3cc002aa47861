#pragma once
#include "merge/MergeBoard.h"
#include "merge/MergeOrders.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class BoardViewController;

/// The open attic, as lessons ask about it. Cells are -1 where there is none.
class AtticInSight {
public:
    AtticInSight();
    bool IsOpen() const;   // and nothing is above it

    /// The first chip that is under no cloud and of which this holds.
    template <class Holds> int Find(Holds holds) const {
        for (int cell = 0; cell < board.CellsCount(); ++cell)
            if (board.ChipAt(cell) && !board.IsClouded(cell) && holds(cell)) return cell;
        return -1;
    }
    int FindCupboard() const;   // that can be used and paid now
    int FindUnwanted() const;   // the plainest that could be thrown away, and that nobody asks for
    /// One that is free, and its nearest equal under a cobweb: of the first thing that is taught, if there is one.
    std::pair<int, int> FindPair() const;
    static constexpr const char* firstChip = "Pancakes_1";

    Ref<Node> ChipNode(int cell) const;
    Ref<Node> ReadyServeButton() const;

    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    MergeModel& model = Inject();
    WindowManager& windows = Inject();
    Ref<WindowController> window;
    Ref<BoardViewController> view;
};

}
