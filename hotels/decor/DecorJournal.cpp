/*
 * Shows the decor of the hotel where the player is as a row of the journal, with a card that sells
 * it for crystals. The row asks HotelDecors what to show at each refresh and passes the decor on
 * to the card while that is open. A purchase starts in the card and goes through HotelDecors and
 * the wallet. HotelDecors then reports the change, and the row hands that on as its own.
 */
#include "core/events/PurchaseEvents.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/decor/DecorPlace.h"
#include "hotels/decor/HotelDecors.h"
#include "meta/rewards/EventGifts.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/GameState.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/JournalRow.h"

namespace velmora {

namespace {

/// What may fly over this hotel, what it brings, and its price.
class JournalDecorContentView : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(decorTitle, description, priceText, decorIcon, badge, purchaseButton, purchasedMark)); }

    // The caller passes the decor in and the card doesn't keep it, so it has to be called again
    // whenever ownership or the hotel changes.
    void Show(const DecorModel& decor) {
        decorTitle->SetText(DecorName(decor));
        decorIcon->SetSprite(DecorPicture(decor));
        badge->Show(decor);
        description->SetText(
            texts.Get(Format("HotelDecorBonus/Decor/Tooltip/{0}", decor.DecorType), {{"0", DecorBonusText(decor.BonusModel)}}));
        // A decor without a price in the catalogue shows 0 and has no button, so that 0 never
        // becomes an offer to get it for nothing.
        const CashData* price = decors.PriceOf(decor);
        priceText->SetText(Format("{0}", price ? price->GetCrystals() : 0));
        purchaseButton->SetActive(price && decors.IsActive() && !decors.Has(decor));
        purchasedMark->SetActive(decors.Has(decor));
    }

private:
    void OnEnable() override { Listen<&JournalDecorContentView::OnPurchaseButtonClicked>(purchaseButton->OnClick); }
    void OnPurchaseButtonClicked() { PurchaseDecor(); }

    /// It is paid and saved before the player sees that it is his.
    Task<> PurchaseDecor() {
        static constexpr const char* source = "purchase_by_crystals";
        // Asked for anew at the tap, since the hotel or the remote setting may have changed after
        // the card was filled.
        const DecorModel* decor = decors.Here();
        const CashData* price = decor ? decors.PriceOf(*decor) : nullptr;
        if (!price || decors.Has(*decor)) co_return;
        // Too few crystals open the bank instead, and nothing is bought. The player has to tap
        // again afterwards.
        if (!wallet.CanAfford(*price)) co_return IBankUIProvider::ShowBank(source);
        // Buy checks once more that decors are on sale and moves the money. On false nothing is
        // saved or celebrated.
        if (!decors.Buy(*decor, source)) co_return;
        const CashData bought{{decor->Id, 1}};
        co_await game->ForceSavePlayerState();
        co_await awards.GivingOutAwardAsync({.CashData = bought, .NeedSkipChest = true, .AnalyticsSource = source});
    }

    Ref<Text> decorTitle, description, priceText;
    Ref<Image> decorIcon;
    Ref<DecorBadge> badge;
    Ref<Button> purchaseButton;
    Ref<Node> purchasedMark;
    HotelDecors& decors = Inject();
    GivingOutAwardsController& awards = Inject();
    Lazy<GameState> game = Inject();
    Texts& texts = Inject();
    WalletController& wallet = Inject();
};

/// The decor of this hotel among its upgrades. It isn't there while the feature rests.
class JournalDecorViewController : public JournalRow {
public:
    void Describe(Fields& f) override { f(FIELDS(decorButton, picture, decorName, badge, purchasedState, card)); }

    Place Refresh() override {
        const DecorModel* decor = decors.IsActive() && decors.HasPictures() ? decors.Here() : nullptr;
        // One that an event gives away isn't offered for crystals, but an owner goes on seeing
        // his.
        if (!decor || (!decors.Has(*decor) && gifts.IsGivenAway(decor->Id))) return Place::None;
        picture->SetSprite(DecorPicture(*decor));
        decorName->SetText(DecorName(*decor));
        badge->Show(*decor);
        purchasedState->SetActive(decors.Has(*decor));
        // A closed card is left alone, because SetSelected fills it when it opens.
        if (card->IsActive()) card->Show(*decor);
        return Place::InList;
    }
    void SetSelected(bool isSelected) override {
        decorButton->SetSkin(isSelected ? "gold" : "card");
        const DecorModel* decor = decors.Here();
        // A selected row may have lost its decor, for example when the player moved to another
        // hotel. Then the card closes rather than show the old one.
        card->SetActive(isSelected && decor);
        if (isSelected && decor) card->Show(*decor);
    }

private:
    void OnEnable() override {
        Listen<&JournalDecorViewController::Select>(decorButton->OnClick);
        // The badge lies on the row's button, and its tooltip would otherwise take the taps meant
        // for selecting.
        badge->LetTapsThrough();
        Listen<&JournalDecorViewController::OnDecors>(decors.OnChanged);
    }
    void OnDecors() { OnChanged(); }

    Ref<Button> decorButton;
    Ref<Image> picture;
    Ref<Text> decorName;
    Ref<DecorBadge> badge;
    Ref<Node> purchasedState;
    Ref<JournalDecorContentView> card;
    EventGifts& gifts = Inject();
    HotelDecors& decors = Inject();
};
// The comma turns the registration into an initializer, so that both types are known before any
// layout asks for them.
const bool decorJournalIsKnown = (ComponentTypes::Add<JournalDecorContentView, JournalDecorViewController>(), true);

}

}
