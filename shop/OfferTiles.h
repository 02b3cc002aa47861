#pragma once
#include "core/kinds/OfferType.h"
#include "engine/object/Component.h"
#include "engine/time/DateTime.h"
#include "shop/Offer.h"
#include <functional>
#include <optional>

namespace velmora {

class Button;
class OffersContentController;
class OffersController;
class PrettyTimer;
class TimeController;
class WindowManager;

/// A small picture at the lobby's right edge that leads to something which runs now.
struct OfferTile {
    OfferType type{};
    std::string id;                 // unique within its type
    std::string widget;             // its look, as an Offer names it
    std::string image;              // on it; empty: the look's own
    std::optional<TimeSpan> left;   // none: it shows no time
    std::function<void()> open;     // asks its controller anew: what runs may have changed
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
class OffersWidgetViewScript : public Component {
public:
    void Describe(Fields& f) override;
    void Show(OfferTile shown);
    const OfferTile& Tile() const { return tile; }

protected:
    void OnEnable() override;

private:
    void OnClick();

    OfferTile tile;
    Ref<Button> btn;
    Ref<Node> image;
    Ref<PrettyTimer> timer;
    WindowManager& windows = Inject();
};

/// The column of tiles, and a second one for what has no room in the first.
class LobbyRightWidgetScript : public Component {
public:
    void Describe(Fields& f) override;
    /// Without an id the first of its type.
    Ref<OffersWidgetViewScript> TryGetOffersWidget(OfferType type, std::string_view id = {}) const;

protected:
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();
    void Refresh();
    void Add(const OfferTile& tile);
    void Arrange();

    Ref<Node> content, more;
    std::vector<Ref<OffersWidgetViewScript>> widgets;
    All<IOfferTiles> features = Inject();
    OffersContentController& looks = Inject();
};

}
