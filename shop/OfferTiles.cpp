/*
 * Turns running offers into tiles and keeps their widgets in step with them. OfferTilesView
 * collects tiles from the features on each refresh, lets the derived view choose and order them,
 * and then removes, updates or adds widgets. The lobby's column has limited room and puts the
 * surplus behind one book tile; the book shows tiles with captions, scaled to fill its shelf. A
 * tap runs the function that the tile carries.
 */
#include "shop/OfferTiles.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "shop/OffersContentController.h"
#include "shop/OffersController.h"
#include "shop/book/MultiOfferWindow.h"
#include "shop/purchases/PurchasesController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <tuple>

namespace velmora {

class NoInternetWindow;

template struct Components<LobbyRightWidgetScript, OfferBookTiles, OfferTileCaption, OffersWidgetViewScript>;

void RunningOfferTiles::AddTiles(std::vector<OfferTile>& tiles) {
    for (const OfferType type : types)
        for (const RunningOffer& running : offers.Running(type)) {
            const Offer& offer = *running.offer;
            // DateTime::Max stands for an offer without an end, whose tile gets no time left and
            // so shows no timer.
            const bool hasEnd = running.end != DateTime::Max;
            // The callback keeps the type and id instead of the offer, so that OpenRunning can
            // look up what runs at the time of the tap.
            tiles.push_back({type, offer.OfferId, offer.Widget, offer.Image,
                             hasEnd ? std::optional(running.end - time.DateTimeNowUtc()) : std::nullopt,
                             [this, type, id = offer.OfferId] { OpenRunning(type, id); }, running.hasPresent});
        }
}

/// Not one that has ended since the tiles were last looked at.
void RunningOfferTiles::OpenRunning(OfferType type, const std::string& id) {
    if (const std::optional<RunningOffer> running = offers.FindRunning(id, type)) Open(running->offer);
}

void OffersWidgetViewScript::Describe(Fields& f) { f(FIELDS(btn, image, mark, timer)); }

void OffersWidgetViewScript::OnEnable() { Listen<&OffersWidgetViewScript::OnClick>(btn->OnClick); }

void OffersWidgetViewScript::Show(OfferTile shown) {
    tile = std::move(shown);
    btn->node->name = ToText(tile.type);   // so that it can be tapped by name
    if (!tile.image.empty()) image->box.sprite = tile.image;
    mark->SetActive(tile.gives);
    // The mark is made when a tile first needs it. A widget is shown again with new data, so
    // afterwards the mark is only switched on or off.
    if (tile.begins && !newsMark) newsMark = &Templates::Make("widgets/NewsMark", *btn->node);
    if (newsMark) newsMark->SetActive(tile.begins);
    timer->SetActive(tile.left.has_value());
    if (tile.left) timer->Set(*tile.left);
    // Set only in the book, where OnAdded makes it; tiles elsewhere have none.
    if (caption) caption->Show(tile);
}

void OffersWidgetViewScript::OnClick() {
    if (IBankUIProvider::IsStoreReady()) tile.open();
    else windows.ShowWindow(windowType<NoInternetWindow>, "offer_widget");
}

void OfferTilesView::Describe(Fields& f) { f(FIELDS(content)); }

Task<> OfferTilesView::Watch() {
    // The wait stands in the loop's step, so the first refresh comes at once. While the view is
    // being laid out the wait is 0 instead of a second.
    for (;; co_await RealSeconds(IsBeingLaidOut() ? 0 : 1)) Refresh();
}

static bool IsSame(const OfferTile& one, const OfferTile& other) {
    // These three fields decide whether a widget can be kept. A new image or remaining time is
    // just shown in it, while another widget name leads to a new one.
    return one.type == other.type && one.id == other.id && one.widget == other.widget;
}

void OfferTilesView::Refresh() {
    std::vector<OfferTile> running;
    // Each feature is guarded by itself, so that a failure in one does not cost the tiles of the
    // others.
    for (IOfferTiles& feature : features) Log::Guarded([&] { feature.AddTiles(running); });
    // A tile whose look is not ready is left out for now. The next refresh asks again, so it
    // appears once the look is there.
    std::erase_if(running, [this](const OfferTile& tile) { return !looks.IsReady(looks.GetWidget(tile.widget)); });
    const std::vector<OfferTile> wanted = Choose(std::move(running));
    // The node is destroyed in the same pass that drops its entry, so the list keeps no widget
    // whose tile is gone.
    std::erase_if(widgets, [&](const Ref<OffersWidgetViewScript>& widget) {
        const bool isOver = std::ranges::none_of(wanted, [&](const OfferTile& tile) { return IsSame(tile, widget->Tile()); });
        if (isOver) widget->node->Destroy();
        return isOver;
    });
    // Becomes true only after Add has returned, as the comma runs it first. The reordering below
    // is thus skipped when nothing was added.
    bool isNew = false;
    for (const OfferTile& tile : wanted) {
        const auto shown = std::ranges::find_if(widgets, [&](const auto& widget) { return IsSame(tile, widget->Tile()); });
        if (shown != widgets.end()) (*shown)->Show(tile);
        else Log::Guarded([&] { Add(tile), isNew = true; });
    }
    if (!isNew) return;
    // Bringing each widget to the front in the wanted order leaves them in just that order: after
    // A, B and C, C is the last.
    for (const OfferTile& tile : wanted)
        for (const Ref<OffersWidgetViewScript>& widget : widgets)
            if (IsSame(tile, widget->Tile())) widget->node->BringToFront();
}

void OfferTilesView::Add(const OfferTile& tile) {
    Node& made = Templates::Make(looks.GetWidget(tile.widget).TemplateRef, *content);
    made.name = ToText(tile.type);
    widgets.push_back(made.Get<OffersWidgetViewScript>());
    // The tile is shown before OnAdded runs, because the book's OnAdded reads it back through
    // Tile().
    widgets.back()->Show(tile);
    OnAdded(*widgets.back());
}

// The book

void OfferTileCaption::Describe(Fields& f) { f(FIELDS(title, price)); }

void OfferTileCaption::Show(const OfferTile& tile) {
    title->SetTerm("OfferTiles/" + tile.widget);
    const OfferPtr offer = offers.GetOfferById(tile.id, tile.type);
    // Something free never shows a price, and neither does a tile whose id finds no offer.
    // Otherwise a price in money or a non-empty one in goods is needed.
    const bool hasPrice = !tile.gives && offer && (offer->IsInApp() || !offer->Price.IsEmpty());
    price->SetActive(tile.gives || hasPrice);
    if (tile.gives) price->SetTerm("OfferTiles/Free");
    else if (hasPrice) price->SetText(purchases->PriceText(*offer));
}

static constexpr Vec2 shelf{1236, 714};
static constexpr float captionWidth = 189;

std::vector<OfferTile> OfferBookTiles::Choose(std::vector<OfferTile> running) {
    // Tiles marked as beginning are not shown in the book.
    std::erase_if(running, &OfferTile::begins);
    // False sorts before true, so what gives something comes first; the stable sort keeps the
    // order of the rest.
    std::ranges::stable_sort(running, {}, [](const OfferTile& tile) { return !tile.gives; });
    // Up to four tiles share one row. More are split over two, rounded up, so 5 tiles make 3 in a
    // row and 7 make 4.
    const std::size_t count = running.size(), inRow = count <= 4 ? count : (count + 1) / 2;
    const float size = count <= 3 ? 2 : count == 4 ? 1.5f : 1.16f;
    content->scale = {size, size};
    // The limits are in the content's own units, so the shelf is divided by the scale: at 1.16 its
    // width of 1236 allows about 1065. The other bound is the width of the counted tiles, which
    // makes the row break after inRow of them.
    content->box.maxWidth = std::min(shelf.x / size, float(inRow) * (captionWidth + content->box.gap));
    content->box.maxHeight = shelf.y / size;
    return running;
}

void OfferBookTiles::OnAdded(OffersWidgetViewScript& widget) {
    widget.caption = Templates::Make("widgets/offers/TileCaption", *widget.node).Get<OfferTileCaption>();
    // The widget was already shown before it had a caption, so the caption has to be filled here
    // once.
    widget.caption->Show(widget.Tile());
}

// The lobby's column

static constexpr int mostTiles = 4;   // with those of other features
static constexpr OfferType bookType = OfferType::Common;

int LobbyRightWidgetScript::RoomForTiles() const {
    // Widgets of offers are not counted, since the result is the room that is meant for them.
    const auto others = std::ranges::count_if(content->Get<ItemsDisplayLimiter>()->Items(), [](const auto& item) {
        return !item->node->template Get<OffersWidgetViewScript>() && item->TakesRoom();
    });
    // With one other item the room is 3. It never falls below 1, which ChooseKnown relies on when
    // it subtracts one for the book.
    return std::max(1, mostTiles - int(others));
}

void LobbyRightWidgetScript::OnAdded(OffersWidgetViewScript& widget) {
    content->Get<ItemsDisplayLimiter>()->RegisterItem(*widget.node->Get<RestrictedDisplayItemBase>());
}

/// First what gives something, then what the player fills, then what ends first.
std::vector<OfferTile> LobbyRightWidgetScript::Choose(std::vector<OfferTile> running) {
    // Rebuilt at every choice, so that TryGetOffersWidget does not point to the book for an offer
    // that has left it.
    inBook.clear();
    // The tiles that begin go to the front and stay out of the count for the room. The returned
    // range holds the others, so its start is the border between the two groups.
    const auto known = std::ranges::stable_partition(running, &OfferTile::begins);
    std::vector<OfferTile> chosen(running.begin(), known.begin());
    running.erase(running.begin(), known.begin());
    for (OfferTile& tile : ChooseKnown(std::move(running))) chosen.push_back(std::move(tile));
    return chosen;
}

std::vector<OfferTile> LobbyRightWidgetScript::ChooseKnown(std::vector<OfferTile> running) {
    const std::size_t room = RoomForTiles();
    if (running.size() <= room) return running;
    std::ranges::stable_sort(running, {}, [](const OfferTile& tile) {
        // A tile without an end is sorted as if it had 365 days left, so it comes after those that
        // end sooner.
        return std::tuple(!tile.gives, !tile.grows, tile.left.value_or(TimeSpan::FromDays(365)));
    });
    // The book needs a place of its own, so only room - 1 tiles stay outside. With room for 3 and
    // 5 tiles, 2 stay and 3 go into the book. They are copied before the list is cut.
    const std::vector<OfferTile> inside(running.begin() + std::ptrdiff_t(room) - 1, running.end());
    for (const OfferTile& tile : inside) inBook.emplace_back(tile.type, tile.id);
    running.resize(room - 1);
    running.push_back(Book(inside));
    return running;
}

OfferTile LobbyRightWidgetScript::Book(const std::vector<OfferTile>& inside) const {
    // The fixed id and widget name make each new book tile count as the same one, so its widget is
    // kept. The callback captures the window manager by reference and does not depend on this
    // object.
    return {.type = bookType,
            .id = "book",
            .widget = "book",
            .open = [&windows = windows] { windows.ShowWindow<MultiOfferWindow>("lobby"); },
            .gives = std::ranges::any_of(inside, &OfferTile::gives)};
}

Ref<OffersWidgetViewScript> LobbyRightWidgetScript::TryGetOffersWidget(OfferType type, std::string_view id) const {
    // An offer inside the book is answered with the book's widget. An empty id stands for any
    // offer of the type, and then one in the book goes before one outside.
    const bool isInBook =
        std::ranges::any_of(inBook, [&](const auto& offer) { return offer.first == type && (id.empty() || offer.second == id); });
    for (const Ref<OffersWidgetViewScript>& widget : widgets) {
        if (!widget) continue;
        const OfferTile& tile = widget->Tile();
        if (isInBook ? tile.type == bookType : tile.type == type && (id.empty() || tile.id == id)) return widget;
    }
    return {};
}

}
