/*
 * Shows a long list with few nodes: copies that leave the visible stretch are filled again for the
 * items that enter it. Begin takes the sample and the fill function, PlaceLines measures one copy
 * and works out where each line starts, and Update compares that with the scroll position, again
 * at each late update. They share `lineTops`, so a change of count, columns or heights has to go
 * through PlaceLines before Update.
 */
#include "engine/ui/ScrollList.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include <algorithm>

namespace velmora {

bool ScrollList::IsRow() const { return node->box.flow == Flow::Row; }
float& ScrollList::Scrolled() const { return IsRow() ? node->scroll.x : node->scroll.y; }
float ScrollList::Length() const { return IsRow() ? node->rect.w : node->rect.h; }

void ScrollList::Begin(int newCount, Node& newSample, std::function<void(Node&, int)> newFill) {
    // Another sample makes the old copies and their measured size useless. With the same one both
    // are kept.
    if (!(sample == Ref<Node>(&newSample))) {
        if (room) room->Destroy();
        items.clear();
        itemSize = {};
        room = &node->AddChild("Items");
        room->box.flow = Flow::Stack;
        sample = &newSample;
        sample->SetActive(false);
    }
    count = newCount;
    fill = std::move(newFill);
    heightOf = nullptr;
    // -1 means that the copy shows nothing, so Update fills it again even if its index stays the
    // same.
    for (Item& item : items) item.index = -1;
    PlaceLines();
    Update();
}

void ScrollList::SetHeights(std::function<float(int)> newHeightOf) {
    heightOf = std::move(newHeightOf);
    PlaceLines();
    Refresh();
}

void ScrollList::Refresh() {
    for (Item& item : items) item.index = -1;
    Update();
}

void ScrollList::PlaceLines() {
    const float gap = node->box.gap, width = node->rect.w > 0 ? node->rect.w - 2 * node->box.pad.x : node->box.maxWidth;
    // Item 0 stands for the size of all; the measure is kept until the sample changes.
    if (count > 0 && itemSize == Vec2{}) {
        if (items.empty()) items.push_back({&Templates::Copy(*sample, *room), -1});
        items[0].node->SetActive(true);
        fill(*items[0].node, 0);
        itemSize = Layout::SizeOf(*items[0].node, width);
    }
    // One gap is added to the width, as n items have only n - 1 gaps: width 320, items of 100 and
    // a gap of 10 give 330 / 110 = 3.
    columns = node->box.flow == Flow::Wrap && itemSize.x > 0 ? std::max(1, int((width + gap) / (itemSize.x + gap))) : 1;
    lineTops.assign(1, 0);
    if (header) {
        if (header->Parent() != &*room) header->SetParent(*room);
        header->box.isFloating = true;
        header->box.anchor = {0.5f, 0};
        lineTops[0] = Layout::SizeOf(*header, width).y + gap;
    }
    // Three items of 50 with a gap of 10 give 0, 60, 120, 180. The last entry is an end, not a
    // line, and the length is 170 without its gap.
    for (int index = 0; index < count; index += columns)
        lineTops.push_back(lineTops.back() + (heightOf ? heightOf(index) : IsRow() ? itemSize.x : itemSize.y) + gap);
    const float length = std::max(0.f, lineTops.back() - gap);
    room->box.size = IsRow() ? Vec2{length, itemSize.y} : Vec2{float(columns) * (itemSize.x + gap) - gap, length};
}

/// Those that went out of sight show what came into it.
void ScrollList::Update() {
    if (!room) return;
    // Before the first layout the length is 0, so the maximum stands in for it.
    const float top = Scrolled(), bottom = top + std::max(Length(), IsRow() ? node->box.maxWidth : node->box.maxHeight);
    const auto begin = lineTops.begin(), end = lineTops.end();
    const int firstLine = std::max(0, int(std::upper_bound(begin, end, top) - begin) - 1);
    const int first = firstLine * columns, last = std::min(count, int(std::lower_bound(begin, end, bottom) - begin) * columns);

    std::vector<Item*> free;
    std::vector<bool> isShown(std::size_t(std::max(0, last - first)));
    for (Item& item : items) {
        if (item.index >= first && item.index < last) isShown[std::size_t(item.index - first)] = true;
        else free.push_back(&item);
    }
    std::vector<int> wanted;
    for (int index = first; index < last; ++index)
        if (!isShown[std::size_t(index - first)]) wanted.push_back(index);
    // Copies that nobody needs are hidden and kept for later.
    for (Item* item : free) {
        item->node->SetActive(!wanted.empty());
        if (wanted.empty()) {
            item->index = -1;
            continue;
        }
        PutInPlace(*item, wanted.back());
        wanted.pop_back();
    }
    // Adding may move the items in memory, so the pointers in `free` must not be used from here
    // on.
    for (int index : wanted) PutInPlace(items.emplace_back(Item{&Templates::Copy(*sample, *room), -1}), index);
}

void ScrollList::PutInPlace(Item& item, int index) {
    item.index = index;
    Node& copy = *item.node;
    copy.box.isFloating = true;
    const float start = lineTops[std::size_t(index / columns)];
    copy.box.anchor = {IsRow() ? 0 : 0.5f, 0};
    // Counted from the middle: three columns of 100 with a gap of 10 stand at -110, 0 and 110.
    copy.box.shift = {(float(index % columns) - float(columns - 1) / 2) * (itemSize.x + node->box.gap), start};
    if (IsRow()) copy.box.shift = {start, 0};
    copy.SetActive(true);
    fill(copy, index);
}

void ScrollList::OnLateUpdate() { Update(); }

float ScrollList::ScrollOf(int index) const {
    const std::size_t line = std::size_t(index / columns);
    const float middle = (lineTops[line] + lineTops[line + 1]) / 2;
    const float inSight = Length() > 0 ? Length() : IsRow() ? node->box.maxWidth : node->box.maxHeight;   // before the first layout
    // With those same lines and 100 in sight, item 1 has its middle at 90 and gives 40; item 0
    // would give -20 and is held at 0.
    return std::clamp(middle - inSight / 2, 0.f, std::max(0.f, lineTops.back() - inSight));
}

void ScrollList::ScrollTo(int index) {
    if (index < 0 || index >= count) return;
    Scrolled() = ScrollOf(index);
    Update();
}

void ScrollList::ScrollToEnd() {
    if (count == 0) return;
    Scrolled() = std::max(0.f, lineTops.back() - Length());
    Update();
}

int ScrollList::CentredItem() const {
    const auto after = std::ranges::upper_bound(lineTops, Scrolled() + Length() / 2);
    // The last entry is no line, hence the - 2. The result is the first item of the line, and 0
    // for an empty list.
    return std::clamp(int(after - lineTops.begin()) - 1, 0, std::max(0, int(lineTops.size()) - 2)) * columns;
}

Ref<Node> ScrollList::ItemAt(int index) const {
    for (const Item& item : items)
        if (item.index == index) return item.node;
    return {};
}

}
