/*
 * Shows the furnishing offer in the journal and on its lobby button. The components keep no offer
 * of their own: they ask the facade each time, and the loader, the row colours and the notifier
 * ask again when it raises OnRunningChanged. The loader puts the widget in its place, and a click
 * on that widget opens the offer's window.
 */
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "hotels/access/HotelAccessFacade.h"
#include "level/offers/HotelOfferWindows.h"
#include "level/upgrades/JournalItem.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// In the journal: leads to the offer that would furnish this hotel at once.
class HotelOpenJournalWidget : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(button)); }

protected:
    void OnEnable() override { Listen<&HotelOpenJournalWidget::OnButtonClicked>(button->OnClick); }

private:
    void OnButtonClicked() {
        // Asked at the click, not when the widget appeared: if the offer has ended in between, no
        // window opens.
        if (const std::optional<HotelOffers::ActiveOffer> offer = facade.CurrentHotelActiveOffer())
            ShowHotelOffer(OfferType::HotelOpenOffer, offer->ScheduleId, "offer_widget");
    }

    Ref<Button> button;
    HotelOpenOfferFacade& facade = Inject();
};

/// Its place there, as long as there is such an offer.
class HotelOpenJournalWidgetLoader : public WidgetPreloaderBase {
protected:
    void OnEnable() override {
        Listen<&HotelOpenJournalWidgetLoader::CheckWidgetLoad>(facade.OnRunningChanged);
        WidgetPreloaderBase::OnEnable();
    }

private:
    // Needs an offer that is both for the hotel being played and still for sale.
    bool IsFeatureActive() const override { return facade.CurrentHotelActiveOffer().has_value(); }
    Node& CreateInstance() override { return Templates::Make("widgets/offers/hotels/JournalWidget", *node); }

    HotelOpenOfferFacade& facade = Inject();
};

/// Colours a row of the journal: what the offer would bring, what is needed now, and what earns stars. The offer's rows glitter, too.
class JournalItemSkinController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(glitter)); }

protected:
    void OnEnable() override {
        // A row may be given another item, an offer may begin or end, and the access may change.
        // Each of these can alter the skin.
        Listen<&JournalItemSkinController::Refresh>(node->Get<JournalItem>()->OnSet);
        Listen<&JournalItemSkinController::Refresh>(offers.OnRunningChanged);
        Listen<&JournalItemSkinController::Refresh>(access.DataChanged);
        // The events tell only of later changes, so the first colour has to be set here.
        Refresh();
    }

private:
    void Refresh() {
        JournalItem& item = *node->Get<JournalItem>();
        const bool isOffered = offers.IsBrought(item.UpgradeId()), earnsStars = access.IsActive(locations.GetCurrentLocationName());
        glitter->SetActive(isOffered);
        // The order decides. An offered row whose advice is Critical is "lilac" or "rose", not
        // "peach"; without the offer it is "peach", even where stars are earned.
        item.SetSkin(isOffered                                       ? earnsStars ? "lilac" : "rose"
                     : item.Advice() == RecommendationType::Critical ? "peach"
                     : earnsStars                                    ? "mint"
                                                                     : "card");
    }

    Ref<Node> glitter;
    HotelAccessFacade& access = Inject();
    HotelOpenOfferFacade& offers = Inject();
    LocationDataProvider& locations = Inject();
};

/// The journal's button in the lobby reminds of an offer that flew into it, until it is pressed.
class JournalButtonWidgetNotifierController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(notifier, journalButton)); }

protected:
    void OnEnable() override {
        Listen<&JournalButtonWidgetNotifierController::Refresh>(facade.OnRunningChanged);
        Listen<MainMenuController_ActiveChanged, &JournalButtonWidgetNotifierController::Refresh>();
        Listen<&JournalButtonWidgetNotifierController::OnPressed>(journalButton->OnClick);
        Refresh();
    }

private:
    void Refresh() {
        const std::optional<HotelOffers::ActiveOffer> offer = facade.CurrentHotelActiveOffer();
        // The reminder must name the very offer that runs here. One kept for another hotel's offer
        // does not show in this hotel.
        notifier->SetActive(offer && facade.ContainsWidgetNotification(offer->ScheduleId));
    }
    // The facade raises OnRunningChanged after storing the new id, and that leads back to Refresh.
    void OnPressed() { facade.SetWidgetNotification(""); }

    Ref<Node> notifier;
    Ref<Button> journalButton;
    HotelOpenOfferFacade& facade = Inject();
};

// The comma expression registers the types while statics are initialised; true merely gives the
// constant a value.
const bool hotelOpenJournalWidgetsAreKnown = (ComponentTypes::Add<HotelOpenJournalWidget, HotelOpenJournalWidgetLoader,
                                                                  JournalItemSkinController, JournalButtonWidgetNotifierController>(),
                                              true);
}
}
