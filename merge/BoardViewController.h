#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/PointerTarget.h"
#include "merge/MergeBoard.h"

namespace velmora {

class ChipView;
class MergeDust;
class ResourceFlyingController;

/// Shows the merge board and hears the finger on it. It plays each change of the board and has no rules of its own.
///
/// What is dragged stays under the finger, its equals lean towards it, and after two quiet seconds two that could be merged nudge each
/// other.
class BoardViewController : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    void Setup();
    static constexpr float cellSize = 117;
    static Vec2 CentreOf(const MergeBoard& board, int cell);   // from the board's middle

    int Selected() const { return selected >= 0 && board.ChipAt(selected) ? selected : -1; }   // a cell, or -1
    void Select(int cell);
    CallbackList<> OnSelectionChanged;    // or what is selected has changed
    CallbackList<std::string> OnNotice;   // a term: why a tap or a drop did nothing
    CallbackList<> OnIngredientsEnd;

    bool IsDragging() const { return dragged >= 0; }
    Ref<ChipView> ViewAt(int cell) const;
    Vec2 PlaceOf(int cell) const;   // on the screen
    /// What is removed next flies there, each to its own place.
    std::vector<Vec2> servedTo;
    /// What comes out of the storage flies from there.
    Vec2 storagePlace;
    /// Chips that somebody at the counter wants and could have.
    void SetWanted(std::vector<std::string> ready);

    bool TakesDrag() const override { return true; }
    void Press(Vec2 at) override;
    void Click() override;
    void Drag(Vec2 at, Vec2 by) override;
    void Drop(Vec2 at) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    Vec2 CellCentre(int cell) const { return CentreOf(board, cell); }
    void Pulse(int cell, bool isReady);
    Vec2 ToBoard(Vec2 screen) const;
    int CellAt(Vec2 screen, bool withChip) const;
    Ref<ChipView> MakeChip(int cell);
    void Play(const BoardChange& change);
    void TakeAway(const BoardChange& change);
    void Burst(int cell, float size = 1);
    void Refresh(int cell);
    void EndDrag();
    void Lean();
    void Swing();
    void Nudge();

    Ref<ChipView> chip;
    Ref<MergeDust> dust;
    Ref<Node> evenCell, oddCell, frame, sparks;
    Ref<Node> cells, chips, air;   // layers, the last above all

    std::vector<Ref<ChipView>> views;   // by cell
    std::vector<std::string> wanted;
    std::optional<MergeBoard::Hold> hold;
    MergeBoard& board = Inject();
    ResourceFlyingController& flying = Inject();
    int selected = -1, pressed = -1, dragged = -1, under = -1, ready = -1;
    int pressedCloud = 0;
    double quietSince = 0, refreshedAt = 0;
    float swing = 0;   // of what is dragged, in degrees
};

}
