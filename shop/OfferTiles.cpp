#include "shop/OfferTiles.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "shop/OffersContentController.h"
#include "shop/OffersController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const bool areKnown = (ComponentTypes::Add<LobbyRightWidgetScript, OffersWidgetViewScript>(), true);

void RunningOfferTiles::AddTiles(std::vector<OfferTile>& tiles) {
    for (const OfferType type : types)
        for (const RunningOffer& running : offers.Running(type)) {
            const Offer& offer = *running.offer;
            const bool hasEnd = running.end != DateTime::Max;
            tiles.push_back({type, offer.OfferId, offer.Widget, offer.Image,
                             hasEnd ? std::optional(running.end - time.DateTimeNowUtc()) : std::nullopt,
                             [this, type, id = offer.OfferId] { OpenRunning(type, id); }});
        }
}

/// Not one that has ended since the tiles were last looked at.
void RunningOfferTiles::OpenRunning(OfferType type, const std::string& id) {
    if (const std::optional<RunningOffer> running = offers.FindRunning(id, type)) Open(running->offer);
}

void OffersWidgetViewScript::Describe(Fields& f) { f(FIELDS(btn, image, timer)); }

void OffersWidgetViewScript::OnEnable() { Listen<&OffersWidgetViewScript::OnClick>(btn->OnClick); }

void OffersWidgetViewScript::Show(OfferTile shown) {
    tile = std::move(shown);
    btn->node->name = ToText(tile.type);   // so that it can be tapped by name
    if (!tile.image.empty()) image->box.sprite = tile.image;
    timer->SetActive(tile.left.has_value());
    if (tile.left) timer->Set(*tile.left);
}

void OffersWidgetViewScript::OnClick() {
    if (IBankUIProvider::IsStoreReady()) tile.open();
    else windows.ShowWindow(WindowType::NoInternetWindow, "offer_widget");
}

void LobbyRightWidgetScript::Describe(Fields& f) { f(FIELDS(content, more)); }

Task<> LobbyRightWidgetScript::Watch() {
    for (;; co_await RealSeconds(1)) Refresh();
}

static bool IsSame(const OfferTile& one, const OfferTile& other) {
    return one.type == other.type && one.id == other.id && one.widget == other.widget;
}

static void MoveTile(Node& tile, Node& from, Node& to) {
    const Ref<RestrictedDisplayItemBase> item = tile.Get<RestrictedDisplayItemBase>();
    from.Get<ItemsDisplayLimiter>()->UnRegisterItem(*item);
    tile.SetActive(false);   // until there is room
    tile.SetParent(to);
    to.Get<ItemsDisplayLimiter>()->RegisterItem(*item);
}

/// What stands there already keeps its place.
void LobbyRightWidgetScript::Refresh() {
    std::vector<OfferTile> wanted;
    for (IOfferTiles& feature : features) Log::Guarded([&] { feature.AddTiles(wanted); });
    const std::size_t gone = std::erase_if(widgets, [&](const Ref<OffersWidgetViewScript>& widget) {
        const bool isOver = std::ranges::none_of(wanted, [&](const OfferTile& tile) { return IsSame(tile, widget->Tile()); });
        if (isOver) widget->node->Destroy();
        return isOver;
    });
    for (const Ref<OffersWidgetViewScript>& widget : widgets)
        if (gone > 0 && widget->node->Parent() != &*content) MoveTile(*widget->node, *more, *content);   // perhaps there is room now
    for (const OfferTile& tile : wanted) {
        const auto shown = std::ranges::find_if(widgets, [&](const auto& widget) { return IsSame(tile, widget->Tile()); });
        if (shown != widgets.end()) (*shown)->Show(tile);
        else if (looks.IsReady(looks.GetWidget(tile.widget))) Log::Guarded([&] { Add(tile); });
    }
    Arrange();
}

void LobbyRightWidgetScript::Arrange() {
    const Ref<ItemsDisplayLimiter> room = content->Get<ItemsDisplayLimiter>();
    if (!room || !more) return;
    room->UpdateDisplayItems();
    for (const Ref<OffersWidgetViewScript>& widget : widgets)
        if (widget->node->Parent() == &*content && !widget->node->IsActiveSelf()) MoveTile(*widget->node, *content, *more);
    more->Get<ItemsDisplayLimiter>()->UpdateDisplayItems();
}

void LobbyRightWidgetScript::Add(const OfferTile& tile) {
    Node& made = Templates::Make(looks.GetWidget(tile.widget).TemplateRef, *content);
    made.name = ToText(tile.type);
    widgets.push_back(made.Get<OffersWidgetViewScript>());
    widgets.back()->Show(tile);
    const Ref<ItemsDisplayLimiter> room = content->Get<ItemsDisplayLimiter>();
    const Ref<RestrictedDisplayItemBase> item = made.Get<RestrictedDisplayItemBase>();
    if (!room || !item) return;
    made.SetActive(false);   // until there is room
    room->RegisterItem(*item);
}

Ref<OffersWidgetViewScript> LobbyRightWidgetScript::TryGetOffersWidget(OfferType type, std::string_view id) const {
    for (const Ref<OffersWidgetViewScript>& widget : widgets)
        if (widget && widget->Tile().type == type && (id.empty() || widget->Tile().id == id)) return widget;
    return {};
}

}
