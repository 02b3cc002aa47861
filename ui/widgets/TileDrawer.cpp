/*
 * Gathers doors from a column into a drawer that unfolds out of a single tile. Put and TakeOut
 * move an item's node between the column and a cell made for it, and Refresh decides which cells,
 * pictures and marks are seen. Opening and closing only set a flag and tween openness from 0 to 1
 * or back. Place turns that number into position, size and opacity once a frame, so the tweens
 * need not touch the node.
 */
#include "ui/widgets/TileDrawer.h"
#include "core/Installer.h"
#include "core/events/TutorialEvents.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ConfiguredSiblingOrder.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<DrawerCell, DrawerTile, TileDrawer>;

static constexpr int mostRows = 3, fewestInRow = 3, mostInRow = 5;
static constexpr float opening = 0.25f, closing = 0.15f, closedSize = 0.1f;
static constexpr double secondTap = 0.4;   // of two quick ones

void DrawerTile::Describe(Fields& f) { f(FIELDS(button, pictures, mark, markText, newsMark)); }
void DrawerCell::Describe(Fields& f) { f(FIELDS(place, title)); }
void TileDrawer::Describe(Fields& f) { f(FIELDS(tile, rows, cell)); }

void TileDrawer::OnCreate() {
    // It is only the pattern for copies. Put switches each copy on by itself.
    cell->SetActive(false);
    Listen<&TileDrawer::OnTap>(tile->button->OnClick);
}

void TileDrawer::OnEnable() {
    Listen<&TileDrawer::OnTouch>(pointer.OnDown);
    Listen<&TileDrawer::OnLesson>();
    Refresh();
}

void TileDrawer::OnDisable() {
    // Closed at once, without a tween, so that it does not come back half open.
    isOpen = false;
    openness = 0;
}

// What lies in it

void TileDrawer::Put(RestrictedDisplayItemBase& item) {
    // An item that already lies in here is left alone, so Put may be called again for it without a
    // second cell.
    if (item.node->FindAbove<TileDrawer>() == Ref(this)) return;
    DrawerCell& made = Templates::Copy(*cell, *rows);
    made.item = &item;
    made.title->SetTerm("Doors/" + item.Door());
    item.node->SetParent(*made.place);
    cells.push_back(&made);
    made.SetActive(true);
}

void TileDrawer::TakeOut(RestrictedDisplayItemBase& item, Node& column) {
    const auto its = std::ranges::find(cells, Ref(&item), &DrawerCell::item);
    if (its == cells.end()) return;
    // The item has to leave before its cell is destroyed, or it would go down with it.
    item.node->SetParent(column);
    if (Ref<ConfiguredSiblingOrder> order = item.node->Get<ConfiguredSiblingOrder>()) order->ReadOrder();
    (*its)->node->Destroy();
    cells.erase(its);
}

void TileDrawer::Refresh() {
    // A cell whose item is gone is destroyed and dropped in the same pass.
    std::erase_if(cells, [](const Ref<DrawerCell>& each) {
        if (!each->item) each->node->Destroy();
        return !each->item;
    });
    // Before the copy below is taken, so that the pictures on the tile follow the same order as
    // the cells.
    PutInOrder();
    std::vector<Ref<DrawerCell>> full = cells;
    std::erase_if(full, [](const Ref<DrawerCell>& each) { return !each->item->TakesRoom(); });
    // Cells that take no room are hidden but kept, and can return at a later Refresh.
    for (const Ref<DrawerCell>& each : cells) each->SetActive(std::ranges::count(full, each));
    // If there are more doors than pictures, only the first ones are seen on the tile.
    for (std::size_t i = 0; i < tile->pictures.size(); ++i) {
        tile->pictures[i]->SetActive(i < full.size());
        if (i < full.size()) tile->pictures[i]->SetSprite("pictures/doors/" + full[i]->item->Door());
    }
    const auto giving = std::ranges::count_if(full, [](const Ref<DrawerCell>& each) { return each->item->HasPresent(); });
    const bool hasNews = std::ranges::any_of(full, [](const Ref<DrawerCell>& each) { return each->item->HasNews(); });
    tile->mark->SetActive(giving > 0);
    tile->markText->SetText(std::to_string(giving));
    tile->newsMark->SetActive(hasNews);
    tile->SetActive(!full.empty());
    if (full.empty()) Close();
    // Rounded up to fill three rows: 10 doors give (10 + 2) / 3 = 4 in a row. 4 doors would give 2
    // and are raised to 3. 16 would give 6 and are held at 5, which makes a fourth row.
    const int inRow = std::clamp((int(full.size()) + mostRows - 1) / mostRows, fewestInRow, mostInRow);
    rows->box.maxWidth = float(inRow) * (cell->node->box.size.x + rows->box.gap);
}

/// Each door is always found in the same place. None moves while the player looks.
void TileDrawer::PutInOrder() {
    if (isOpen || !column) return;
    const auto items = column->Items();
    // An item that the column does not list gets the end as its place. Several such keep their
    // order among themselves, as the sort is stable.
    const auto place = [&items](const Ref<DrawerCell>& each) { return std::ranges::find(items, each->item) - items.begin(); };
    if (std::ranges::is_sorted(cells, {}, place)) return;
    std::ranges::stable_sort(cells, {}, place);
    // Brought forward one after another, the nodes end up in the order of the list.
    for (const Ref<DrawerCell>& each : cells) each->node->BringToFront();
}

float TileDrawer::RoomForTile(Flow flow) const {
    // A width so large that it sets the tile no limit.
    const Vec2 size = Layout::SizeOf(*tile->node, 1e6f);
    return flow == Flow::Row ? size.x : size.y;
}

// Open and closed

void TileDrawer::OnTap() {
    // Open and Close both note the time, so the second of two quick taps does not undo the first.
    if (Clock::RealNow() - changedAt < secondTap) return;
    isOpen ? Close() : Open();
}

void TileDrawer::Open() {
    if (std::exchange(isOpen, true)) return;
    changedAt = Clock::RealNow();
    Refresh();
    // OutBack runs a little past 1 before it settles, so openness may be above 1 for a moment.
    Tween::To(this, openness, 1, opening).Ease(Ease::OutBack).Play();
}

void TileDrawer::Close() {
    if (!std::exchange(isOpen, false)) return;
    changedAt = Clock::RealNow();
    Tween::To(this, openness, 0, closing).Play();
}

/// Beside it. What lies there hears the finger, too.
void TileDrawer::OnTouch(Vec2 at) {
    // The tile is left out because its own tap closes the drawer. Otherwise the touch would close
    // it and a slow tap open it again.
    if (isOpen && !node->rect.Contains(at) && !Layout::OnScreen(*tile->node).Contains(at)) Close();
}

/// Who explains something needs the room, and what he points at comes out.
void TileDrawer::OnLesson(const Tutor_LockState_Changed& lesson) {
    if (lesson.IsLocked) Close();
}

bool TileDrawer::OpenByTap(Node& stage) {
    // The tap may reach the button and still open nothing, for instance within 0.4 seconds of the
    // last change. Hence the second look at isOpen.
    if (!isOpen && !(TapButton(stage, *tile->button) && isOpen)) return false;
    // The opening is cut short and placed right away, so the caller finds the cells where they
    // will stay.
    Tweens::Kill(*this);
    openness = 1;
    Place();
    return true;
}

void TileDrawer::OnUpdate() {
    if (isOpen && !windows.IsFree()) Close();
}

/// The back key closes it before it leads out.
class TileDrawerHandler : public BackButtonHandler {
public:
    TileDrawerHandler() : BackButtonHandler(BackKeyTurn::Opened) {}

private:
    std::function<void()> GetCommand() override {
        // The first open drawer gets the command. With none open the result is an empty function.
        for (const Ref<TileDrawer>& drawer : scenes.Stage().FindAll<TileDrawer>(false))
            if (drawer->IsOpen()) return [drawer] { drawer->Close(); };
        return {};
    }
    Scenes& scenes = Inject();
};
static const Installer handler("TileDrawer", [](Container& c) { c.Single<TileDrawerHandler>().As<BackButtonHandler>(); });

void TileDrawer::OnLateUpdate() { Place(); }

void TileDrawer::Place() {
    // From its own middle to that of the tile. At openness 0 the drawer sits on the tile at a
    // tenth of its size, at 1 it is in its own place.
    const Vec2 way = Layout::OnScreen(*tile->node).Centre() - node->rect.Centre();
    const float size = std::lerp(closedSize, 1.f, openness);
    node->position = way * (1 - openness);
    node->scale = {size, size};
    // Fully visible from the halfway point on. The clamp also takes in what OutBack adds beyond 1.
    node->alpha = std::clamp(openness * 2, 0.f, 1.f);
}

}
