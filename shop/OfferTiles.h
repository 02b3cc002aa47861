#pragma once
#include "core/kinds/OfferType.h"
#include "engine/object/Component.h"
#include "engine/time/DateTime.h"
#include "shop/Offer.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include <functional>
#include <optional>

namespace velmora {

class Button;
class OfferTileCaption;
class OffersContentController;
class OffersController;
class PrettyTimer;
class PurchasesController;
class Text;
class TimeController;
class WindowManager;

/// A small picture that leads to something which runs now. It stands at the lobby's right edge, or in the book of offers.
struct OfferTile {
    OfferType type{};
    std::string id;                 // unique within its type
    std::string widget;             // its look, as an Offer names it
    std::string image;              // on it; empty: the look's own
    std::optional<TimeSpan> left;   // none: it shows no time
    std::function<void()> open;     // asks its controller anew: what runs may have changed
    bool gives = false;             // something free or finished waits there: a red mark, and a place at the edge
    bool grows = false;             // the player fills it with his levels, and wants to see that
    bool begins = false;            // with the press on it: it has a golden star, and never lies in the book
};

/// What a feature wants to stand there now. Bound `.As<IOfferTiles>()` and asked once a second.
class IOfferTiles {
public:
    virtual ~IOfferTiles() = default;
    virtual void AddTiles(std::vector<OfferTile>& tiles) = 0;
};

/// A tile for each offer of these types, as long as it runs.
class RunningOfferTiles : public IOfferTiles {
public:
    void AddTiles(std::vector<OfferTile>& tiles) override;

protected:
    explicit RunningOfferTiles(std::vector<OfferType> types) : types(std::move(types)) {}
    virtual void Open(const OfferPtr& offer) = 0;
    WindowManager& windows = Inject();

private:
    void OpenRunning(OfferType type, const std::string& id);

    const std::vector<OfferType> types;
    OffersController& offers = Inject();
    TimeController& time = Inject();
};

/// A tile as the player sees it.
class OffersWidgetViewScript : public Component, public IGivingTile {
public:
    void Describe(Fields& f) override;
    void Show(OfferTile shown);
    const OfferTile& Tile() const { return tile; }
    bool HasPresent() override { return false; }   // a free offer has a mark of its own
    bool HasNews() override { return tile.begins; }
    Ref<OfferTileCaption> caption;   // in the book

protected:
    void OnEnable() override;

private:
    void OnClick();

    OfferTile tile;
    Ref<Button> btn;
    Ref<Node> image, mark, newsMark;
    Ref<PrettyTimer> timer;
    WindowManager& windows = Inject();
};

/// What it is and what it costs, below a tile of the book.
class OfferTileCaption : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const OfferTile& tile);

private:
    Ref<Text> title, price;
    OffersController& offers = Inject();
    Lazy<PurchasesController> purchases = Inject();
};

/// A tile for each thing that runs, as long as it does.
class OfferTilesView : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Watch()); }
    /// Those that shall stand here, in their order.
    virtual std::vector<OfferTile> Choose(std::vector<OfferTile> running) { return running; }
    virtual void OnAdded(OffersWidgetViewScript&) {}
    /// Nobody sees them yet.
    virtual bool IsBeingLaidOut() const { return false; }

    Ref<Node> content;
    std::vector<Ref<OffersWidgetViewScript>> widgets;

private:
    Task<> Watch();
    void Refresh();
    void Add(const OfferTile& tile);

    All<IOfferTiles> features = Inject();
    OffersContentController& looks = Inject();
};

/// The book: who has nothing to pay for comes first.
class OfferBookTiles : public OfferTilesView {
    std::vector<OfferTile> Choose(std::vector<OfferTile> running) override;
    void OnAdded(OffersWidgetViewScript& widget) override;
};

/// The offers among the tiles of the lobby's right column. Those for which the others leave no room wait in the book of offers.
class LobbyRightWidgetScript : public OfferTilesView {
public:
    /// Without an id the first of its type. The book for one that is in there, none for one that does not run.
    Ref<OffersWidgetViewScript> TryGetOffersWidget(OfferType type, std::string_view id = {}) const;

private:
    std::vector<OfferTile> Choose(std::vector<OfferTile> running) override;
    std::vector<OfferTile> ChooseKnown(std::vector<OfferTile> running);
    void OnAdded(OffersWidgetViewScript& widget) override;
    bool IsBeingLaidOut() const override { return !content->Get<ItemsDisplayLimiter>()->HasSettled(); }
    int RoomForTiles() const;
    OfferTile Book(const std::vector<OfferTile>& inside) const;

    std::vector<std::pair<OfferType, std::string>> inBook;
    WindowManager& windows = Inject();
};

}
