#include "ui/widgets/ItemsDisplayLimiter.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include <algorithm>

namespace velmora {

template struct Components<ItemsDisplayLimiter, ItemsDisplayLimiterStub, AlwaysDisplayItem>;

static constexpr float anyRoom = 1e6f;

void AlwaysDisplayItem::Describe(Fields& f) { f(FIELDS(displayPriority)); }
Vec2 AlwaysDisplayItem::SizeView() const { return Layout::SizeOf(*node, anyRoom); }

void ItemsDisplayLimiter::Describe(Fields& f) { f(FIELDS(limitArea)); }

void ItemsDisplayLimiter::OnCreate() {
    for (const Node* child : node->Children())
        if (auto item = child->Get<RestrictedDisplayItemBase>()) RegisterItem(*item);
}

std::vector<Ref<RestrictedDisplayItemBase>> ItemsDisplayLimiter::Items() {
    std::erase_if(displayItems, [](const auto& item) { return !item; });
    return displayItems;
}

void ItemsDisplayLimiter::RegisterItem(RestrictedDisplayItemBase& item) {
    Items();
    if (std::ranges::find(displayItems, Ref(&item)) != displayItems.end()) return;
    const int priority = item.DisplayPriority();
    auto lower = std::ranges::find_if(displayItems, [&](const auto& each) { return each->DisplayPriority() < priority; });
    displayItems.insert(lower, &item);
    Listen<&ItemsDisplayLimiter::UpdateDisplayItems>(item.OnDisplayStateChanged);
}

void ItemsDisplayLimiter::UnRegisterItem(RestrictedDisplayItemBase& item) {
    if (std::erase(displayItems, Ref(&item)) > 0) Ignore<&ItemsDisplayLimiter::UpdateDisplayItems>(item.OnDisplayStateChanged);
}

/// What a wider or higher window has besides the usual 1920 by 1080.
static Vec2 RoomBesides(const Node& node) {
    const Node* stage = &node;
    while (stage->Parent()) stage = stage->Parent();
    return {std::max(0.f, stage->rect.w - 1920), std::max(0.f, stage->rect.h - 1080)};
}

void ItemsDisplayLimiter::UpdateDisplayItems() {
    const Box& box = node->box;
    if (box.flow != Flow::Column && box.flow != Flow::Row) return;
    float Vec2::*along = box.flow == Flow::Row ? &Vec2::x : &Vec2::y;
    const float room = limitArea.*along + RoomBesides(*node).*along;
    float used = 2 * box.pad.*along;
    countDisplayItems = 0;
    for (const Ref<RestrictedDisplayItemBase>& item : Items()) {
        const float needed = used + (countDisplayItems > 0 ? box.gap : 0) + item->SizeView().*along;
        const bool isShown = item->CanDisplay() && needed <= room;
        if (item->CanDisplay() && !isShown && item->IsActive()) Log::Warning("There is no room for {0}", item->node->Path());
        item->SetDisplayState(isShown);
        if (!isShown) continue;
        used = needed;
        ++countDisplayItems;
    }
}

/// Some of them get their contents later, and grow.
Task<> ItemsDisplayLimiter::Watch() {
    for (;; co_await RealSeconds(1)) UpdateDisplayItems();
}

void ItemsDisplayLimiterStub::UpdateDisplayItems() {
    for (const Ref<RestrictedDisplayItemBase>& item : Items()) item->SetDisplayState(item->CanDisplay());
}

}
