/*
 * Decides which items of a row or column have room, and hides the others or puts them into the
 * drawer, if there is one. UpdateDisplayItems takes the items that want room, fits them in order
 * and sets the state of each. It runs when an item reports a change and once a second from Watch.
 * The list outside remembers the last choice, so that with a drawer those already chosen come
 * first the next time. With a drawer nothing is decided until Settle is through.
 */
#include "ui/widgets/ItemsDisplayLimiter.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "ui/widgets/TileDrawer.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include <algorithm>

namespace velmora {

template struct Components<ItemsDisplayLimiter, AlwaysDisplayItem>;

static constexpr float anyRoom = 1e6f;
static constexpr int stillFrames = 5, mostFrames = 60;   // until a column has settled

bool RestrictedDisplayItemBase::HasPresent() const {
    return std::ranges::any_of(node->FindAll<IGivingTile>(false), [](const auto& tile) { return tile->HasPresent(); });
}

bool RestrictedDisplayItemBase::HasNews() const {
    return std::ranges::any_of(node->FindAll<IGivingTile>(false), [](const auto& tile) { return tile->HasNews(); });
}

void AlwaysDisplayItem::Describe(Fields& f) { f(FIELDS(displayPriority, door)); }
Vec2 AlwaysDisplayItem::SizeView() const { return Layout::SizeOf(*node, anyRoom); }

void ItemsDisplayLimiter::Describe(Fields& f) { f(FIELDS(limitArea, drawer)); }

void ItemsDisplayLimiter::OnCreate() {
    for (const Node* child : node->Children())
        if (auto item = child->Get<RestrictedDisplayItemBase>()) RegisterItem(*item);
    if (drawer) drawer->column = this;
}

// Returns a copy, so a loop over it goes on undisturbed when displayItems changes meanwhile.
std::vector<Ref<RestrictedDisplayItemBase>> ItemsDisplayLimiter::Items() {
    std::erase_if(displayItems, [](const auto& item) { return !item; });
    return displayItems;
}

void ItemsDisplayLimiter::RegisterItem(RestrictedDisplayItemBase& item) {
    // Drops the items that are gone, as the search below calls each one that is left.
    Items();
    if (std::ranges::find(displayItems, Item(&item)) != displayItems.end()) return;
    const int priority = item.DisplayPriority();
    // The new item goes before the first one of lower priority, so equals stay in the order in
    // which they came.
    auto lower = std::ranges::find_if(displayItems, [&](const auto& each) { return each->DisplayPriority() < priority; });
    displayItems.insert(lower, &item);
    Listen<&ItemsDisplayLimiter::UpdateDisplayItems>(item.OnDisplayStateChanged);
}

/// Those who stand outside keep their places.
std::vector<ItemsDisplayLimiter::Item> ItemsDisplayLimiter::InOrder() {
    std::vector<Item> wanted = Items();
    std::erase_if(wanted, [](const Item& item) { return !item->TakesRoom(); });
    if (drawer)
        std::ranges::stable_sort(wanted, {}, [this](const Item& item) { return std::ranges::find(outside, item) - outside.begin(); });
    return wanted;
}

std::vector<ItemsDisplayLimiter::Item> ItemsDisplayLimiter::ThatFit(const std::vector<Item>& wanted, float room) const {
    const Box& box = node->box;
    float Vec2::*along = box.flow == Flow::Row ? &Vec2::x : &Vec2::y;
    float used = 2 * box.pad.*along;
    std::vector<Item> fitting;
    for (const Item& item : wanted) {
        const float needed = used + (fitting.empty() ? 0 : box.gap) + item->SizeView().*along;
        // One that is too large is passed over, and a smaller one after it may still fit. With
        // room 100, gap 10, no padding and sizes 60, 50 and 30, the first and the third are taken:
        // 60 + 10 + 30 is just 100.
        if (needed > room) continue;
        used = needed;
        fitting.push_back(item);
    }
    return fitting;
}

void ItemsDisplayLimiter::UpdateDisplayItems() {
    const Box& box = node->box;
    if (box.flow != Flow::Column && box.flow != Flow::Row) return;
    if (drawer && !hasSettled) return;
    if (drawer && drawer->IsOpen()) return PutAwayNewcomers();
    const float room = box.flow == Flow::Row ? limitArea.x : limitArea.y;
    const std::vector<Item> wanted = InOrder();
    outside = ThatFit(wanted, room);
    if (drawer) {
        // The drawer's tile and its gap take room only when something has to go in, so the fit is
        // made again with less.
        if (outside.size() < wanted.size()) outside = ThatFit(wanted, room - drawer->RoomForTile(box.flow) - box.gap);
        return PutAway(wanted);
    }
    for (const Item& item : Items()) {
        // An item that can display but takes no room is not in wanted; it is shown without
        // competing.
        const bool isShown = std::ranges::count(outside, item) || (item->CanDisplay() && !std::ranges::count(wanted, item));
        if (!isShown && item->CanDisplay() && item->IsActive()) Log::Warning("There is no room for {0}", item->node->Path());
        item->SetDisplayState(isShown);
    }
}

void ItemsDisplayLimiter::PutAway(const std::vector<Item>& wanted) {
    for (const Item& item : Items()) {
        item->SetDisplayState(item->CanDisplay());
        // Each count is 0 or 1, so this picks an item that wanted room and got none. All others go
        // back to the column.
        if (std::ranges::count(wanted, item) > std::ranges::count(outside, item)) drawer->Put(*item);
        else drawer->TakeOut(*item, *node);
    }
    drawer->Refresh();
}

/// While the player looks into the drawer, nobody comes out of it.
void ItemsDisplayLimiter::PutAwayNewcomers() {
    for (const Item& item : InOrder())
        if (!std::ranges::count(outside, item)) drawer->Put(*item);
    drawer->Refresh();
}

void ItemsDisplayLimiter::BringOut(const Node& thing) {
    for (const Item& item : Items())
        for (const Node* at = &thing; at; at = at->Parent())
            if (at == &*item->node && !std::ranges::count(outside, item)) {
                // At the front it is the first to be fitted. The drawer has to close before the
                // update, which would otherwise only put newcomers away.
                outside.insert(outside.begin(), item);
                drawer->Close();
                return UpdateDisplayItems();
            }
}

Task<> ItemsDisplayLimiter::Watch() {
    if (drawer) co_await Settle();
    for (;; co_await RealSeconds(1)) {
        for (const Item& item : Items())   // nobody tells that a time is over
            if (const Ref<WidgetPreloaderBase> place = item->node->Get<WidgetPreloaderBase>();
                place && place->WidgetObject() && !place->CanDisplay())
                place->CheckWidgetLoad();
        UpdateDisplayItems();
    }
}

/// Many get their contents some frames later, and nobody shall see them jump.
Task<> ItemsDisplayLimiter::Settle() {
    hasSettled = false;
    node->alpha = 0;
    std::vector<std::pair<Item, Vec2>> before;
    for (int still = 0, frames = 0; still < stillFrames && frames < mostFrames; ++frames, co_await NextFrame()) {
        std::vector<std::pair<Item, Vec2>> now;
        for (const Item& item : Items()) now.emplace_back(item, item->SizeView());
        // Ends after five frames in a row that equal the one before, or after 60 in any case. A
        // changed size or a new item starts the count again.
        still = now == before ? still + 1 : 0;
        before = std::move(now);
    }
    hasSettled = true;
    // InOrder sorts by the place in this list, so the first choice favours items with a present.
    // The stable sort keeps the order by priority among the rest.
    outside = Items();
    std::ranges::stable_sort(outside, std::greater(), &RestrictedDisplayItemBase::HasPresent);
    UpdateDisplayItems();
    Tween::Fade(node, 1, 0.2f).Play();
}

}
