/*
 * Decides when the no-ads offer opens by itself in the lobby, and keeps the counts this needs. A
 * closed interstitial sets a flag and raises a saved counter; GetOffer weighs both against the
 * daily limit and the cooldown of the player's configuration. The lobby step then calls
 * OnAutoShown, which uses up the flag and records the showing. From the first showing on, the
 * offer also has a tile. A small wallet beside it turns a "no ads" reward from the platform into a
 * recorded purchase.
 */
#include "shop/noads/NoAdsOfferController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/NoAdsOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "shop/ads/PlayerAttributionInfo.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "shop/personal/OfferWindow.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<NoAdsOfferDataSet> data("NoAdsOfferSettings");

NoAdsOfferController::NoAdsOfferController() { Listen<&NoAdsOfferController::OnInterstitialClosed>(interstitials.InterstitialAdClosed); }

void NoAdsOfferController::List(std::vector<Offer>& list) {
    // Offers that are not active are listed too; whether one may be shown is decided by Active().
    for (const NoAdsOfferData& each : config.DataSet().offersData)
        list.push_back({.OfferId = each.OfferId,
                        .OfferType = OfferType::NoAdsOffer,
                        .Price = each.InApp,
                        .DefaultReward = each.Reward,
                        .Discount = each.Discount,
                        .Widget = each.Widget,
                        .Window = each.Window});
}

const NoAdsOfferData* NoAdsOfferController::Active() const {
    const auto& all = config.DataSet().offersData;
    // The first match wins, so the order in the data decides when several offers fit the player.
    const auto found =
        std::ranges::find_if(all, [this](const NoAdsOfferData& each) { return each.IsActive && filters.Check(each.Filter); });
    return found == all.end() ? nullptr : &*found;
}

/// That of the player's campaign, else the one for everybody.
const NoAdsOfferShowConfigurationData* NoAdsOfferController::Configuration() const {
    const NoAdsOfferData* active = Active();
    if (!active) return nullptr;
    // The campaign's own tag has to come first, as the first configuration found is returned.
    for (const std::string& tag : {campaign.CurrentCampaignTag(), std::string()})
        if (const auto* found = FindBy(active->Configurations, tag, &NoAdsOfferShowConfigurationData::CampaingTag)) return found;
    return nullptr;
}

NoAdsOfferState& NoAdsOfferController::Saved() const { return state.State().offers.OrNew().noAdsOffer.OrNew(); }

CurrentNoAds& NoAdsOfferController::Counters() const {
    const NoAdsOfferData* active = Active();
    // The counts belong to one offer. When another becomes active, or none is, a new record
    // replaces the old one and counting starts again. A reference from an earlier call should
    // therefore not be kept across such a change.
    if (Saved().currentNoAds.OrNew().offerId != (active ? active->OfferId : "")) {
        Saved().currentNoAds = New<CurrentNoAds>();
        Saved().currentNoAds->offerId = active ? active->OfferId : "";
    }
    return *Saved().currentNoAds;
}

bool NoAdsOfferController::IsActive() const {
    // Debug mode replaces just the condition on automatic interstitials; an active offer and the
    // remote switch are still required.
    return Active() && remote.State() == SwitchState::On && (interstitials.IsAutoShowInterstitialEnabled() || isActiveDebugMode);
}

// Days are UTC days, so the daily limit renews at midnight UTC and not at the player's midnight.
bool NoAdsOfferController::IsToday(DateTime shown) const { return shown.Date() == time.DateTimeNowUtc().Date(); }

OfferPtr NoAdsOfferController::GetOffer() const {
    const NoAdsOfferShowConfigurationData* when = IsActive() ? Configuration() : nullptr;
    if (!when) return nullptr;
    const CurrentNoAds& shown = Counters();
    const DateTime last = ToDateTime(shown.lastWindowShownTime);
    // A limit of 0 means none. With a limit of 2, a third showing on the same day is refused. If
    // the last showing was on an earlier day, the stored count is out of date and is ignored here;
    // OnAutoShown sets it back to 1.
    if (when->OfferDisplayLimitOfDay > 0 && IsToday(last) && shown.windowShownCount >= when->OfferDisplayLimitOfDay) return nullptr;
    // With an AdsSkipCount of 3, the offer comes after the 3rd, 6th and 9th ad. Values below 1 let
    // it follow any ad, and testing for them first keeps zero out of the modulo.
    const bool isAfterAd =
        when->ShowAfterAds && isInterstitialShown && (when->AdsSkipCount < 1 || shown.interstitialAdsShownCount % when->AdsSkipCount == 0);
    // The second way in is by time. Where the offer is meant to follow ads, the cooldown counts
    // only once the offer has been seen, so the very first showing still waits for an ad.
    const bool isInTime = when->CooldownIntermediateMinutes > 0 && (!when->ShowAfterAds || Saved().hasBeenSeen) &&
                          HasPassed(last, TimeSpan::FromMinutes(when->CooldownIntermediateMinutes), time.DateTimeNowUtc());
    // Active() can be used without a test here, because `when` is null unless there is an active
    // offer.
    return isAfterAd || isInTime ? offers->GetOfferById(Active()->OfferId, OfferType::NoAdsOffer) : nullptr;
}

void NoAdsOfferController::OnAutoShown() {
    CurrentNoAds& shown = Counters();
    // Must come before the time is overwritten, as it asks whether the previous showing was today.
    // Two showings yesterday become 1, two today become 3.
    shown.windowShownCount = IsToday(ToDateTime(shown.lastWindowShownTime)) ? shown.windowShownCount + 1 : 1;
    SetTime(shown.lastWindowShownTime, time.DateTimeNowUtc());
    // This also lets the tile appear, see AddTiles.
    Saved().hasBeenSeen = true;
    // One ad allows one showing; the next needs another ad or the cooldown.
    isInterstitialShown = false;
    StateChangedEvent::Fire();
}

void NoAdsOfferController::OnInterstitialClosed() {
    isInterstitialShown = true;
    // Counts every closed ad, also when no showing follows, since AdsSkipCount is measured against
    // this total.
    ++Counters().interstitialAdsShownCount;
    StateChangedEvent::Fire();
}

// Marking the offer as seen brings up the tile without waiting for an automatic showing.
void NoAdsOfferController::ActivateDebugMode() { isActiveDebugMode = Saved().hasBeenSeen = true; }

std::vector<RunningOffer> NoAdsOfferController::Running() {
    if (!IsActive()) return {};
    return {{.offer = offers->GetOfferById(Active()->OfferId, OfferType::NoAdsOffer)}};
}

void NoAdsOfferController::OfferPurchased(const Offer& offer) {
    if (offer.OfferType == OfferType::NoAdsOffer) isActiveDebugMode = false;
}

void NoAdsOfferController::AddTiles(std::vector<OfferTile>& tiles) {
    // The player meets the offer in its window first; until then there is no tile.
    if (!Saved().hasBeenSeen) return;
    for (const RunningOffer& running : Running())
        tiles.push_back(
            {OfferType::NoAdsOffer, running.offer->OfferId, running.offer->Widget, running.offer->Image, {}, [this, offer = running.offer] {
                 windows->ShowWindow<OfferWindow>("offer_widget", offer, std::string("offer_widget"));
             }});
}

namespace {

/// A reward can't hold "no ads" itself. When the platform gives it, the player counts as one who has bought that offer.
class NoAdsWallet : public IExternalWalletController {
public:
    // WalletController learns of this wallet here, so it has to be created before such a reward is
    // paid.
    NoAdsWallet() { wallet.SubscribeExternalController(*this); }

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        // Other sources may carry the same item, but they record nothing here.
        if (reward.GetItemAmount(ItemIds::NoAds) == 0 || message.source != "pelk_bonus") return;
        const std::vector<OfferPtr> noAds = offers->FindOffers(OfferType::NoAdsOffer);
        PurchasesState& purchases = state.State().purchases.OrNew();
        // The purchase counts even when the data holds no offer to describe it; the details below
        // need one.
        ++purchases.count;
        if (noAds.empty()) return;
        auto info = New<PurchaseInfo>();
        info->id = noAds[0]->OfferId;
        info->inAppId = noAds[0]->Price.CashId;
        SetTime(info->timestamp, time.DateTimeNowUtc());
        // Goes to the front, ahead of the earlier purchases.
        purchases.purchasesInfos.Insert(0, info);
        purchases.totalCostPurchases += float(noAds[0]->Price.DollarPrice);
        // Fired last, so that listeners find both the count and the total cost already updated.
        EventManager::Fire(OfferAvgBillChanged());
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        // Set and not added: however many the reward names, "no ads" shows once.
        if (reward.GetItemAmount(ItemIds::NoAds) != 0) predicted.SetItemAmount(ItemIds::NoAds, 1);
    }
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override {
        // The answer is 1 whether or not the player has bought the offer; nullopt marks items this
        // wallet does not handle.
        return itemId == ItemIds::NoAds ? std::optional(1) : std::nullopt;
    }

private:
    WalletController& wallet = Inject();
    IStateProvider& state = Inject();
    TimeController& time = Inject();
    Lazy<OffersController> offers = Inject();
};

class ShowNoAdsOfferActivity : public LobbyStep {
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && noAds.GetOffer(); }
    Task<> Show() override {
        // The offer is fetched before OnAutoShown, which clears the ad flag and restarts the
        // cooldown. Asked afterwards, GetOffer could return nothing.
        const OfferPtr offer = noAds.GetOffer();
        noAds.OnAutoShown();
        co_await windows.ShowWindowCoroutine<OfferWindow>("lobby", offer, std::string("auto_show"));
    }
    NoAdsOfferController& noAds = Inject();
};

const Installer noAdsOfferInstaller("NoAdsOfferInstaller", [](Container& c) {
    // One object serves all three interfaces, so the tile, the list of offers and the lobby step
    // share the same flags.
    c.Single<NoAdsOfferController>().As<IStateControllerInterface, OfferKind, IOfferTiles>();
    c.Single<NoAdsWallet>();
});
const LobbySteps<ShowNoAdsOfferActivity> generator;

}

}
