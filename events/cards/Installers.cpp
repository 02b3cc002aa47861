/*
 * Ties the card album into the lobby, the item displays and the analytics. The preloader puts the
 * album's button into the lobby, and a lobby step shows new cards and then teaches once where they
 * went. Two small providers answer for card items: one gives their look, the other their total in
 * a reward. The analytics controller hears of item changes from the wallet and of completed places
 * from the model, and divides the work so that copies used up by a place are told once. The
 * installer at the end registers all services and names those to be made at the start.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "events/cards/CardCollectionsWallet.h"
#include "events/cards/CardCollectionsWindow.h"
#include "messages/CardCollectionsData.h"
#include "meta/lessons/Lesson.h"
#include "state/wallet/WalletController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/CashDataUICountDecorator.h"
#include "ui/items/ItemVisualData.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

namespace {

// The lobby

/// The album on its shelf.
class ShowCardCollectionWindowWidget : public LobbyButton {
    Task<> Answer() override { return windows.ShowWindowCoroutine<CardCollectionsWindow>("lobby"); }
    bool HasPresent() override { return album.NotificationRequired(); }
    CardCollectionsModel& album = Inject();
    WindowManager& windows = Inject();
};

class CardCollectionWidgetPreloader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return album.IsFeatureEnabled(); }
    Node& CreateInstance() override { return *Templates::MakeView<ShowCardCollectionWindowWidget>(*node).node; }
    void OnEnable() override {
        Listen<&CardCollectionWidgetPreloader::CheckWidgetLoad>(album.OnActiveChanged);
        // The event tells of later changes, so the state that holds already has to be checked once
        // by hand.
        CheckWidgetLoad();
    }
    CardCollectionsModel& album = Inject();
};

/// Shows what has come, and the first time where it went.
class CardCollectionsWindowViewActivity : public LobbyStep {
    // The step asks for its turn while there are new cards, so it stays quiet again as soon as the
    // window has emptied that list.
    bool IsWanted() const override { return album.IsFeatureEnabled() && !album.NewCards().IsEmpty(); }
    Task<> Show() override {
        co_await windows.ShowWindowCoroutine<CardCollectionNewCardWindow>("lobby");
        const bool isAlbumHere = !Waypoint::GetAll("CollectionWindowWidget").empty();
        // Looked at after the window has closed. The lesson needs the album's widget to point at,
        // is skipped once it has been given, and waits if there are still new cards to show.
        if (!isAlbumHere || album.Saved().cardRewardPresented || !album.NewCards().IsEmpty()) co_return;
        Lesson lesson("CollectionNewCardTutorId");
        // A step that was not carried out leaves the flag below unset, so the lesson can come
        // again with the next new cards.
        if (!co_await lesson.Step({.at = {"CollectionWindowWidget"}, .isLast = true})) co_return;
        album.Saved().cardRewardPresented = true;
        StateChangedEvent::Fire();
        lesson.End();
    }
    CardCollectionsModel& album = Inject();
};
const LobbySteps<CardCollectionsWindowViewActivity> newCards;

class CardCollectionRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("CardCollections"); }
};
const WindowClass<CardCollectionRulesWindow> rules;

// Pictures as items

struct CardVisualDataProvider : IItemVisualDataProvider {
    // Answers for card items and gives nothing for others. A card with a pack config gets its own
    // picture and a tooltip under Album/Cards/; a card item without one, such as an abstract card,
    // gets the unknown picture and a tooltip key directly under Album/. A count of 3 is written as
    // x3.
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        if (!album->IsCardItem(itemId)) return {};
        const bool isKnown = album->Data().GetCardPackConfig(itemId);
        const std::string picture = isKnown ? PictureOf(std::string(itemId)) : "pictures/album/unknown";
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .ItemType = ItemIds::ItemType::CollectionCard,
                              .TooltipKey = Format("{0}{1}", isKnown ? "Album/Cards/" : "Album/", itemId),
                              .CounterText = Format("x{0}", count)};
    }
    Lazy<CardCollectionsModel> album = Inject();
};

/// All pictures of a reward together.
struct CollectionCardsCountDecorator : ICashDataCountDecorator {
    // Counts for the one item id that stands for all cards together. An empty result means that
    // this decorator has no say about the item, which is not the same as a count of zero.
    std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const override {
        if (itemId != ItemIds::CollectionCardsTotal) return {};
        return album->GetTotalCardsCount(reward);
    }
    OrderedMap<std::string, int> GetItems(const CashData&) const override { return {}; }
    Lazy<CardCollectionsModel> album = Inject();
};

// The reports

class CardCollectionsAnalyticsController : public Object {
public:
    CardCollectionsAnalyticsController() {
        Listen<&CardCollectionsAnalyticsController::OnItemChanged>(wallet.OnInventoryItemChanged);
        Listen<&CardCollectionsAnalyticsController::OnSlotComplete>(album.OnCardPackCompleted);
    }

private:
    /// Copies that were stuck in are told after the place that they fill.
    void OnItemChanged(const ItemCountDiff& change) {
        // The wallet tells of every kind of item, so a null pack is the usual case for things that
        // are not cards, and they are passed over.
        const CardPackConfig* pack = album.Data().GetCardPackConfig(change.itemName);
        // Both parts are needed: a loss from another source is still told here, and so is a gain.
        // A loss with the source collection_slot is left to OnSlotComplete.
        const bool isStuckIn = change.diff < 0 && change.flowMessage.source == "collection_slot";
        if (pack && !isStuckIn) TellCopies(*pack, change.diff, change.flowMessage.source);
    }
    void OnSlotComplete(const std::string& card) {
        // The pointer is followed without a check, so the model must name a card here that has a
        // pack config.
        const CardPackConfig& pack = *album.Data().GetCardPackConfig(card);
        const CardCollection page = Page(pack);
        const int times = album.PackCompletedCount(pack);
        // Filling the same place again gives times 2 or more, so a page that was already complete
        // is not told as complete a second time.
        if (times == 1 && page.IsReached(0)) analytics.SendEvent("collection_complete", {{"collection_name", page.config.Name()}});
        analytics.SendEvent("slot_complete", {{"slot_name", card},
                                              {"collection_name", page.config.Name()},
                                              {"slot_complete", times},
                                              {"slot_count", page.Score()},
                                              {"slot_total", pack.cardsCount}});
        // Stands in for the change that OnItemChanged left out, with the same source. A place that
        // takes 5 copies is told with an amount of -5, after its slot_complete event.
        TellCopies(pack, -pack.cardsCount, "collection_slot");
    }
    void TellCopies(const CardPackConfig& pack, int difference, const std::string& source) {
        const CardCollection page = Page(pack);
        analytics.SendEvent("collection_shard", {{"source", source},
                                                 {"slot_name", pack.Name()},
                                                 {"collection_name", page.config.Name()},
                                                 {"amount", difference},
                                                 {"slot_total", pack.cardsCount},
                                                 {"slot_current", album.CurrentCardsCount(pack)},
                                                 {"slot_count", page.Score()},
                                                 {"slot_complete", album.PackCompletedCount(pack)}});
    }
    CardCollection Page(const CardPackConfig& pack) const {
        // Each pack's card id must name a collection that is in the config, as the result is
        // followed at once.
        return CardCollection(*album.Data().FindCollection(pack.cardId.collectionId.collectionName));
    }
    AnalyticsController& analytics = Inject();
    CardCollectionsModel& album = Inject();
    WalletController& wallet = Inject();
};

const Installer cardCollectionsInstaller("CardCollectionsInstaller", [](Container& c) {
    c.Single<CardCollectionsModel>().As<ILiveFeature>();
    c.Single<CardCollectionsWallet>();
    // Registered under the interface, so that whoever asks for item visuals finds it without
    // knowing of the album.
    c.Single<CardVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<CollectionCardsCountDecorator>().As<ICashDataCountDecorator>();
    c.Single<CardCollectionsAnalyticsController>();
    ComponentTypes::Add<ShowCardCollectionWindowWidget, CardCollectionWidgetPreloader>();
    AtStart<CardCollectionsWallet>(c);
    AtStart<CardCollectionsModel>(c);
    AtStart<CardCollectionsAnalyticsController>(c);
});
}

}
