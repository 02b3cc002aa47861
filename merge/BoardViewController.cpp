/*
 * Draws the merge board as one view per filled cell and turns touches into calls on the board.
 * Press, Drag and Drop or Click only ask the board to act; what then changes comes back through
 * OnChange to Play, which alters the views and animates them. The table of views is indexed by
 * cell, so it has to follow each change before Refresh, Select or the small movements read it. A
 * view's node carries its place on the board, while its body takes the beating, leaning and
 * swinging, so these do not disturb the place. Setup must have built the table before any cell is
 * touched.
 */
#include "merge/BoardViewController.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "merge/ChipView.h"
#include "merge/MergeDust.h"
#include "ui/widgets/ResourceFlyingController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<BoardViewController>;

static constexpr float reach = 0.83f;    // a chip is caught from a third of a cell around its own
static constexpr double quiet = 2;       // seconds
static constexpr float mostSwing = 14;   // degrees

void BoardViewController::Describe(Fields& f) { f(FIELDS(chip, evenCell, oddCell, cells, chips, dust, air, frame, sparks)); }

void BoardViewController::OnEnable() {
    Listen<&BoardViewController::Play>(board.OnChange);
    quietSince = Clock::RealNow();
}

void BoardViewController::OnDisable() {
    Ignore<&BoardViewController::Play>(board.OnChange);
    // A drag must not outlive the screen: this frees the hold and puts the chip back in its layer.
    EndDrag();
}

Vec2 BoardViewController::CentreOf(const MergeBoard& board, int cell) {
    const int width = board.Width();
    // Cells run row by row, and the middle of the board is zero. On a board 7 wide and 9 high,
    // cell 9 is column 2 of row 1, which gives (2 - 3) * 117 = -117 and (1 - 4) * 117 = -351.
    return {(float(cell % width) - float(width - 1) / 2) * cellSize, (float(cell / width) - float(board.Height() - 1) / 2) * cellSize};
}

Vec2 BoardViewController::PlaceOf(int cell) const { return Layout::ToScreen(*chips)(chips->rect.Centre() + CellCentre(cell)); }

Vec2 BoardViewController::ToBoard(Vec2 screen) const {
    const Rect shown = Layout::OnScreen(*chips);
    // The result is measured from the middle of the board in its own units, like CellCentre, so
    // the two can be compared. The lower bound of 1 keeps a layer without width from dividing by
    // zero.
    return (screen - shown.Centre()) * (chips->rect.w / std::max(1.f, shown.w));
}

/// The cell below the finger, or the nearest chip that is close enough.
int BoardViewController::CellAt(Vec2 screen, bool withChip) const {
    const Vec2 at = ToBoard(screen);
    int nearest = -1;
    // Without a chip the limit is 83 units, just over half the diagonal of a cell, so that a
    // finger in a corner still finds it. For a chip it is 97, which reaches into the neighbouring
    // cells.
    float least = (withChip ? reach : 0.71f) * cellSize;
    for (int cell = 0; cell < board.CellsCount(); ++cell) {
        // Empty and clouded cells are passed over, so a finger on an empty cell can still catch
        // the chip beside it.
        if (withChip && (!board.ChipAt(cell) || board.IsClouded(cell))) continue;
        if (const float distance = Distance(at, CellCentre(cell)); distance < least) {
            least = distance;
            nearest = cell;
        }
    }
    return nearest;
}

void BoardViewController::Setup() {
    // This comes first because it needs the old table of views to find the dragged chip.
    EndDrag();
    // The children are copied into a list of their own, so the loop does not depend on the layer
    // while its nodes are destroyed.
    for (const Ref<Node>& layer : {cells, chips, air})
        for (Node* child : std::vector(layer->Children())) child->Destroy();
    views.assign(std::size_t(board.CellsCount()), {});
    const int width = board.Width();
    for (int cell = 0; cell < board.CellsCount(); ++cell) {
        // Column and row are added so that the colours alternate in both directions; the cell
        // number alone would give stripes on a board of even width.
        Node& tile = Templates::Copy((cell % width + cell / width) % 2 ? *oddCell : *evenCell, *cells);
        tile.position = CellCentre(cell);
        tile.SetActive(true);
        if (board.ChipAt(cell)) MakeChip(cell);
    }
    dust->Spread();
    Select(-1);
}

Ref<ChipView> BoardViewController::MakeChip(int cell) {
    Node& copy = Templates::Copy(*chip->node, *chips);
    copy.position = CellCentre(cell);
    copy.SetActive(true);
    // Only the reference is replaced here. Whoever calls this for a cell that already has a view
    // must destroy that one first, as a merge does.
    views[cell] = copy.Get<ChipView>();
    Refresh(cell);
    return views[cell];
}

void BoardViewController::Refresh(int cell) {
    if (!views[cell] || !board.ChipAt(cell)) return;
    views[cell]->Show(board, cell);
    // The mark is for chips that could be handed over now, so a locked, bubbled, clouded or
    // dragged one goes without it even when its kind is wanted.
    views[cell]->SetReadyForTask(std::ranges::count(wanted, views[cell]->chipId) && board.StateOf(cell) != ChipState::Locked &&
                                 board.StateOf(cell) != ChipState::Bubbled && !board.IsClouded(cell) && cell != dragged);
}

Ref<ChipView> BoardViewController::ViewAt(int cell) const { return cell < 0 || cell >= int(views.size()) ? Ref<ChipView>() : views[cell]; }

void BoardViewController::SetWanted(std::vector<std::string> ready) {
    wanted = std::move(ready);
    for (int cell = 0; cell < int(views.size()); ++cell) Refresh(cell);
}

// What the finger does

void BoardViewController::Press(Vec2 at) {
    const int below = CellAt(at, false);
    // A cloud right below the finger goes before a chip nearby, which would otherwise catch the
    // press with its longer reach. Zero stands for no cloud.
    pressedCloud = below >= 0 && board.IsClouded(below) ? board.CloudOf(below) : 0;
    pressed = pressedCloud ? -1 : CellAt(at, true);
    quietSince = Clock::RealNow();
    // Only a press beside the board clears the selection; one on an empty cell or a cloud keeps
    // it.
    if (pressed < 0 && CellAt(at, false) < 0) Select(-1);
}

void BoardViewController::Click() {
    // The press is used up here, so one press cannot count as two taps.
    const int cell = std::exchange(pressed, -1);
    if (pressedCloud && !dust->TellPrice(pressedCloud)) OnNotice("Merge/MainWindow/Tips/KeepPlaying");
    if (cell < 0) return;
    Ref<ChipView> view = views[cell];
    // The board may have changed between press and tap, so the view is looked up afresh and may be
    // gone.
    if (!view || IsDragging()) return;
    Tween::Punch(view->body, 0.12f, 0.3f, 2).Play();
    // The first tap only selects; a tap on the chip already selected uses it.
    if (cell != selected) return Select(cell);
    switch (board.UseChip(cell)) {
        case MergeBoard::Use::Recharging: return OnNotice("Merge/MainWindow/Tips/Recharging");
        case MergeBoard::Use::NoSpace: return OnNotice("Merge/MainWindow/Tips/NoSpace");
        case MergeBoard::Use::NoIngredients: return OnIngredientsEnd();
        default: return;
    }
}

void BoardViewController::Drag(Vec2 at, Vec2 by) {
    if (!IsDragging()) {
        if (pressed < 0 || !board.CanBeDragged(pressed) || !views[pressed]) return;
        dragged = pressed;
        // The hold lasts until EndDrag lets it go.
        hold.emplace(board, dragged);
        // A move still running would pull the chip away from the finger.
        Tweens::Kill(*views[dragged]->node);
        views[dragged]->node->SetParent(*air);
        Tween::Scale(views[dragged]->body, 1.18f, 0.1f).Play();
        Select(dragged);
        frame->SetActive(false);
    }
    // The board can take the chip away in the middle of a drag, and then nothing is left to move.
    if (!views[dragged]) return EndDrag();
    views[dragged]->node->position = ToBoard(at);
    // Ten units to the right add 4 degrees, up to 14 either way; Swing lets it die down between
    // movements.
    swing = std::clamp(swing + by.x * 0.4f, -mostSwing, mostSwing);
    const int now = CellAt(at, false);
    // The beat is changed only when the finger enters another cell, or it would start anew with
    // each small movement.
    if (now == under) return;
    under = now;
    // The old pair has to be stilled while ready still names it; afterwards nothing would stop its
    // endless beat.
    Pulse(ready, false);
    ready = now >= 0 && board.CanBeMerged(dragged, now) && !board.IsClouded(now) ? now : -1;
    Pulse(ready, true);
}

/// It and what is held above it beat together, until they are merged or part.
void BoardViewController::Pulse(int cell, bool isReady) {
    for (int each : {cell, dragged}) {
        if (cell < 0 || each < 0 || each >= int(views.size()) || !views[each]) continue;
        const float size = each == dragged ? 1.18f : 1;
        // The repeating tween never ends by itself, so it is killed and the size set back before
        // another begins. The dragged chip rests at 1.18 and beats up to about 1.33, the one below
        // between 1 and 1.13.
        Tweens::Kill(*views[each]->body);
        views[each]->body->scale = {size, size};
        views[each]->glow->SetActive(isReady && each == dragged);
        if (isReady) Tween::Scale(views[each]->body, size * 1.13f, 0.25f).Ease(Ease::InOutSine).Repeat().BackAndForth().Play();
    }
}

void BoardViewController::Drop(Vec2 at) {
    if (!IsDragging()) return;
    // Both cells and the view are kept here because EndDrag forgets them.
    const int from = dragged, to = CellAt(at, false);
    const Ref<ChipView> view = views[from];
    // The drag ends before the board is asked, so the views that a merge destroys or a move swaps
    // are no longer held by the finger.
    EndDrag();
    const MergeBoard::Drop result = board.Put(from, to);
    if (result == MergeBoard::Drop::EndOfChain) OnNotice("Merge/MainWindow/Tips/MaxLevel");
    if (to >= 0 && board.IsClouded(to)) OnNotice("Merge/MainWindow/Tips/KeepPlaying");
    // EndDrag leaves the chip where it was let go, so one that was refused must be sent home here.
    // An accepted one is moved or replaced by Play.
    if (result == MergeBoard::Drop::Back || result == MergeBoard::Drop::EndOfChain)
        if (view) Tween::Move(view->node, CellCentre(from), 0.2f).Ease(Ease::OutBack).Play();
    Select(result == MergeBoard::Drop::Back || result == MergeBoard::Drop::EndOfChain ? from : to);
}

void BoardViewController::EndDrag() {
    // This has to run while dragged is still set, since Pulse stills that chip through it.
    Pulse(std::exchange(ready, -1), false);
    const int cell = std::exchange(dragged, -1);
    hold.reset();
    under = pressed = -1;
    // The two quiet seconds count from the end of the drag too.
    quietSince = Clock::RealNow();
    if (cell < 0 || cell >= int(views.size()) || !views[cell]) return;
    views[cell]->node->SetParent(*chips);
    views[cell]->body->turn = swing = 0;
    Tween::Scale(views[cell]->body, 1, 0.1f).Play();
}

void BoardViewController::Select(int cell) {
    // A cell that is empty, clouded or below zero becomes -1. Listeners are told even when the
    // selection stays the same, so they can refresh what they show.
    selected = cell >= 0 && board.ChipAt(cell) && !board.IsClouded(cell) ? cell : -1;
    frame->SetActive(selected >= 0);
    if (selected >= 0) frame->position = CellCentre(selected);
    OnSelectionChanged();
}

// What has happened

/// Each cupboard has a door of its own, and a finer one has that of its kind. A box plays one more bar with each tap.
static void SoundOfGift(const DizerUzuzaDataSet& data, const ChipConfig& giver, int times) {
    if (giver.useActionType == ChipUseActionType::DropChipSerially) {
        // With five possible drops, taps 1 to 4 play steps 0 to 3 and the fifth has the sound of
        // an empty box.
        if (times >= int(data.GetPossibleDrop(giver.useActionParameter).size())) return Sound::Play(AudioEvent::AtticTreasureEmpty);
        return Sound::PlayStep(AudioEvent::AtticTreasure, times - 1);
    }
    int door = 0;
    for (const ChipConfig& each : data.chipConfigs) {
        // The search stops at the giver or at the head of its group, whichever comes first, so the
        // whole group shares one sound. Only givers that cost something and have no group are
        // counted: the third of them gets step 2, and a free giver always step 0.
        if (each.chipId == giver.chipId || each.chipId == giver.sourceGroup) break;
        door += each.useCost > 0 && each.sourceGroup.empty();
    }
    Sound::PlayStep(AudioEvent::SwmGeneratorItemFly, giver.useCost > 0 ? door : 0);
}

void BoardViewController::Play(const BoardChange& change) {
    const int cell = change.cell;
    switch (change.kind) {
        case BoardChange::Replaced: return Setup();
        case BoardChange::Added: {
            const Ref<ChipView> view = MakeChip(cell);
            const bool isStored = change.source == ChipSpawnSource::Storage;
            // It comes from the storage, from the chip that gave it, or, without either, appears
            // on its own cell.
            const Vec2 from = isStored ? ToBoard(storagePlace) : change.from >= 0 ? CellCentre(change.from) : CellCentre(cell);
            view->node->position = from;
            view->node->SetParent(*air);
            view->body->scale = {0.4f, 0.4f};
            // It flies in the upper layer and returns to its own when it lands. The node is
            // captured itself, as the cell may hold another view by then.
            Tween::Jump(view->node, CellCentre(cell), 60, 1, 0.3f)
                .OnComplete([node = view->node, home = chips] { node->SetParent(*home); })
                .Play();
            Tween::Scale(view->body, 1, 0.3f).Ease(Ease::OutBack).Play();
            break;
        }
        case BoardChange::Merged: {
            for (int each : {cell, change.from})
                if (views[each]) views[each]->node->Destroy();
            // The other entry needs no clearing, because MakeChip overwrites it.
            views[change.from] = {};
            const Ref<ChipView> view = MakeChip(cell);
            view->body->scale = {0.55f, 0.55f};
            Tween::Scale(view->body, 1, 0.35f).Ease(Ease::OutBack).Play();
            Burst(cell);
            // Tier 2 plays step 0 and tier 5 step 3.
            Sound::PlayStep(AudioEvent::SwmObjectMerge, board.Data().GetChipTierInChain(change.chipId) - 2);   // a row of merges is a tune
            break;
        }
        case BoardChange::Moved: {
            // One of the two may be empty; the swap then simply moves the gap.
            std::swap(views[cell], views[change.from]);
            for (int each : {cell, change.from})
                if (views[each] && board.ChipAt(each)) Tween::Move(views[each]->node, CellCentre(each), 0.18f).Play();
            Sound::Play(AudioEvent::SwmObjectMove);
            break;
        }
        case BoardChange::Removed: return TakeAway(change);
        case BoardChange::Used: {
            const ChipConfig& used = *board.Data().FindChip(change.chipId);
            if (used.useActionType != ChipUseActionType::GiveItem) {
                SoundOfGift(board.Data(), used, change.times);
                break;
            }
            if (views[cell]) flying.Collect({{used.GivenItem(), change.amount}}, views[cell]->node);
            Sound::Play(AudioEvent::SwmBoardCoinsFly);
            break;
        }
        case BoardChange::CloudOpened:
            dust->Lift(board.CloudOf(cell));
            Burst(cell, 1.4f);
            break;
        case BoardChange::Reloaded:
        case BoardChange::DelayEnded:
            if (views[cell]) Tween::Punch(views[cell]->body, 0.15f, 0.5f, 2).Play();
            break;
        case BoardChange::UnBubbled:
            Burst(cell);
            Sound::Play(AudioEvent::SwmBubblePop);
            break;
        default: break;
    }
    // A change without a cell has nothing to refresh, and the index would be out of range.
    if (cell >= 0) Refresh(cell);
    if (selected >= 0 && !board.ChipAt(selected)) return Select(-1);
    if (cell == selected || change.from == selected) OnSelectionChanged();
}

void BoardViewController::TakeAway(const BoardChange& change) {
    // The entry is emptied at once, so that no refresh or lean touches a chip on its way out.
    const Ref<ChipView> view = std::exchange(views[change.cell], {});
    if (change.cell == selected && !board.ChipAt(selected)) Select(-1);   // coins lie there after a bubble
    if (!view) return;
    const Ref<Node> gone = view->node;
    gone->SetParent(*air);
    if (servedTo.empty()) Tween::Scale(gone, 0, 0.2f).Ease(Ease::InQuad).OnComplete([gone] { gone->Destroy(); }).Play();
    else {
        // Each removal uses up the first place, so places must be added before the removals and in
        // the same order.
        const Vec2 plate = ToBoard(servedTo.front());
        servedTo.erase(servedTo.begin());
        Tween::Scale(gone, 0.69f, 0.3f).Play();
        Tween::Jump(gone, plate, 70, 1, 0.3f).OnComplete([gone] { gone->Destroy(); }).Play();
    }
}

void BoardViewController::Burst(int cell, float size) {
    Node& light = Templates::Copy(*sparks, *air);
    light.position = CellCentre(cell);
    light.scale = {size, size};
    light.SetActive(true);
}

// Small movements

void BoardViewController::OnUpdate() {
    Lean();
    Swing();
    // Four times a second is enough for timers and marks that change without any event from the
    // board.
    if (Clock::RealNow() - refreshedAt > 0.25) {
        refreshedAt = Clock::RealNow();
        for (int cell = 0; cell < int(views.size()); ++cell)
            if (views[cell] && views[cell]->node->IsActive()) Refresh(cell);
        dust->Refresh();
    }
    if (!IsDragging() && Clock::RealNow() - quietSince > quiet) Nudge();
}

/// Its equals are drawn to what is dragged, the more the nearer it is.
void BoardViewController::Lean() {
    // At 60 frames a second a chip covers a fifth of the remaining way in each. The limit of 1
    // keeps a long frame from overshooting.
    const float step = std::min(1.f, 12 * Clock::UnscaledDelta());
    for (int cell = 0; cell < int(views.size()); ++cell) {
        if (!views[cell] || cell == dragged) continue;
        Vec2 wish;
        if (IsDragging() && views[dragged] && !board.IsClouded(cell) && board.CanBeMerged(dragged, cell)) {
            const Vec2 way = views[dragged]->node->position - CellCentre(cell);
            const float distance = std::max(1.f, std::hypot(way.x, way.y));
            // One cell away, at 117 units, the pull is 8 + 14 * 0.61, about 16.5 units; far away
            // it sinks towards 8. The distance is at least 1, so the division holds when both lie
            // on one spot.
            wish = way * ((8 + 14 * std::exp(-distance / (2 * cellSize))) / distance);
        }
        Vec2& now = views[cell]->body->position;
        if (!IsDragging() && !std::hypot(now.x, now.y)) continue;
        if (IsDragging() || Clock::RealNow() - quietSince < quiet) now = now + (wish - now) * step;
    }
}

/// It hangs on the finger.
void BoardViewController::Swing() {
    // The decay follows time and not frames: after a tenth of a second about 41 percent is left.
    swing *= std::exp(-9 * Clock::UnscaledDelta());
    if (IsDragging() && views[dragged]) views[dragged]->body->turn = swing;
}

void BoardViewController::Nudge() {
    // Set even when no pair is found, so the search through all pairs runs once in two seconds and
    // not in each frame.
    quietSince = Clock::RealNow();
    std::vector<std::pair<int, int>> pairs;
    for (int one = 0; one < int(views.size()); ++one)
        for (int other = one + 1; other < int(views.size()); ++other)
            if (views[one] && views[other] && board.CanBeMerged(one, other) && !board.IsClouded(one) && !board.IsClouded(other) &&
                (board.CanBeDragged(one) || board.CanBeDragged(other)))
                pairs.push_back({one, other});
    if (pairs.empty()) return;
    const auto [one, other] = Random::Shared().ElementOf(pairs);
    for (const auto& [cell, twin] : {std::pair{one, other}, std::pair{other, one}}) {
        const Vec2 way = CellCentre(twin) - CellCentre(cell);
        // The lean is 12 units long whatever the distance: towards a twin two cells to the right
        // it is (12, 0).
        const Vec2 lean = way * (12 / std::max(1.f, std::hypot(way.x, way.y)));
        Sequence()
            .Append(Tween::Move(views[cell]->body, lean, 0.33f).Ease(Ease::OutSine))
            .Interval(0.1f)
            .Append(Tween::Move(views[cell]->body, {}, 0.33f).Ease(Ease::OutSine))
            .Play();
    }
}

}
