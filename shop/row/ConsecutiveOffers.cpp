/*
 * Runs a row of lots that are taken strictly in order, with all progress kept in the save. Begin
 * writes the ids of the fitting lots there, and the saved step alone decides which lot is next.
 * Free and ad lots go through Pay, bought ones come in through OfferPurchased, and both move the
 * step with GoOn, which tells the listeners. End reports the result and clears the save.
 */
#include "shop/row/ConsecutiveOffers.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/Audience.h"
#include "shop/LotChain.h"
#include "shop/ads/AdsController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

void ConsecutiveOffers::List(std::vector<Offer>& offers) {
    // Goes through all lots of the data and not just the running row, so a paid lot is listed
    // whether or not its row is on.
    for (const ConsecutiveOfferLotConfig& lot : AllLots())
        if (lot.type == ConsecutiveOfferLotGainType::Paid)
            offers.push_back({.OfferId = lot.lotId,
                              .OfferType = type,
                              .Price = lot.price,
                              .DefaultReward = lot.reward,
                              .Discount = lot.discount,
                              .Image = lot.image});
}

std::vector<RunningOffer> ConsecutiveOffers::Running() {
    if (!IsEnabled() || !IsRunning() || IsOver()) return {};
    Offer row{.OfferId = std::string(KindName()), .OfferType = type, .Widget = ContentInfo().widgetKey};
    if (row.Widget.empty()) row.Widget = "Starter";
    // The whole row counts as one running offer. LotAt cannot be null here, since IsOver has
    // already ruled that out.
    return {{.offer = std::make_shared<Offer>(std::move(row)),
             .end = EndDate(),
             .id = Saved().scheduleId,
             .hasPresent = LotAt(CurrentStep())->type == ConsecutiveOfferLotGainType::Free}};
}

ConsecutiveOffers::Lots ConsecutiveOffers::CurrentLotConfigs() const {
    Lots current;
    // Keeps the saved order and drops ids the data no longer have. IsOver notices that by the
    // count: three saved ids of which two are found end the row.
    for (const std::string& id : Saved().lots)
        if (const auto* lot = FindBy(AllLots(), id, &ConsecutiveOfferLotConfig::lotId)) current.push_back(lot);
    return current;
}

const ConsecutiveOfferLotConfig* ConsecutiveOffers::LotAt(int step) const {
    return ChainAt(CurrentLotConfigs(), step, [](const ConsecutiveOfferLotConfig& lot) { return lot.isCyclic; });
}

ConsecutiveOfferLotState ConsecutiveOffers::GetLotState(int lotStep) const {
    // Nothing is stored for each lot. At step 2, lots 0 and 1 are Gained, 2 is Available and 3 is
    // Locked.
    if (lotStep == CurrentStep()) return ConsecutiveOfferLotState::Available;
    return lotStep < CurrentStep() ? ConsecutiveOfferLotState::Gained : ConsecutiveOfferLotState::Locked;
}

bool ConsecutiveOffers::Begin(const LiveopsConfigData& next) {
    Values<std::string> lots;
    // Filters are asked only here. The ids that fit are saved, so a later change in the player's
    // state does not shift the steps of a running row.
    for (const ConsecutiveOfferLotConfig* lot : LotsFor(next))
        if (filters.Fits(lot->filter, lot->conditions)) lots.Add(lot->lotId);
    if (lots.empty()) return false;
    Clear();
    // Progress is made of references, so writing to this const copy writes to the save. It has to
    // follow Clear, or the new values would be cleared too.
    const Progress fresh = Saved();
    fresh.scheduleId = next.id;
    fresh.lots = std::move(lots);
    SetTime(fresh.startTime, time.DateTimeNowUtc());
    NoteShowed(next.id);
    analytics.SendEvent("event_start", {{"id", next.id}, {"type", AnalyticsName()}});
    return true;
}

void ConsecutiveOffers::End() {
    // These are references into the save as well, so the event must be sent before Clear.
    const Progress saved = Saved();
    analytics.SendEvent("event_end", {{"id", saved.scheduleId},
                                      {"type", AnalyticsName()},
                                      {"amount", saved.purchasedLotsCount},
                                      {"result", saved.purchasedLotsCount > 0 ? "purchased" : "not_purchased"}});
    Clear();
}

/// Also when a lot is no longer in the data: the steps behind it would be others.
bool ConsecutiveOffers::IsOver() const { return !LotAt(CurrentStep()) || CurrentLotConfigs().size() != Saved().lots.size(); }

bool ConsecutiveOffers::MustStay() const {
    // Two things hold an ended row back: a blocker that is still active, and an open purchase of
    // one of its lots, which needs the row to be there when the money comes.
    return std::ranges::any_of(EventFinishBlockers, [](const Ref<Component>& blocks) { return blocks && blocks->node->IsActive(); }) ||
           std::ranges::any_of(Saved().lots, [this](const std::string& id) { return purchases->IsPurchaseOpen(id); });
}

bool ConsecutiveOffers::IsNext(const ConsecutiveOfferLotConfig& lot) const {
    const ConsecutiveOfferLotConfig* next = IsRunning() ? LotAt(CurrentStep()) : nullptr;
    // Compared by id and not by address, because TryShowRewardedAd brings its own copy of the lot.
    return next && next->lotId == lot.lotId;
}

void ConsecutiveOffers::Pay(const ConsecutiveOfferLotConfig& lot) {
    wallet.Payroll(lot.reward, {AnalyticsName(), lot.reward.CashId});
    // Asked again after paying: if the row ended during an ad, the reward is still given but the
    // step of another row stays untouched.
    if (IsNext(lot)) GoOn();
}

bool ConsecutiveOffers::GainFreeSlot(const ConsecutiveOfferLotConfig& lot) {
    if (lot.type != ConsecutiveOfferLotGainType::Free || !IsNext(lot)) return false;
    Pay(lot);
    return true;
}

Task<> ConsecutiveOffers::TryShowRewardedAd(ConsecutiveOfferLotConfig lot) {
    // The order matters: no ad starts for a lot that is not next. The lot is held by value, so it
    // outlasts the wait for the ad.
    if (lot.type != ConsecutiveOfferLotGainType::Ad || !IsNext(lot) || !co_await ads->Watch(AdTypes::StarterPackOfferLot)) co_return;
    Pay(lot);
    awards->GivingOutAwardAsync({.CashData = lot.reward,
                                 .TitleLocalizeKey = "Monetization/TrippleOffer/Reward/Title",
                                 .OkButtonLocalizeKey = "Monetization/WindowStarter/ReceiveButton",
                                 .AnalyticsSource = "consecutive_offer_window_ad_reward"});
}

/// One that was paid later than others is paid all the same.
void ConsecutiveOffers::OfferPurchased(const Offer& offer) {
    if (offer.OfferType != type || Saved().scheduleId.empty()) return;
    // Counts each purchase of this type, also one that does not move the row, so End reports it as
    // purchased.
    ++Saved().purchasedLotsCount;
    StateChangedEvent::Fire();
    const ConsecutiveOfferLotConfig* next = LotAt(CurrentStep());
    if (next && MovesRow(offer, *next)) GoOn();
}

/// Where there are never any ads, the lot behind one is next.
void ConsecutiveOffers::MendSaved() {
    const ConsecutiveOfferLotConfig* next = LotAt(CurrentStep());
    // Moves on without Pay, so the skipped ad lot gives nothing.
    if (next && next->type == ConsecutiveOfferLotGainType::Ad && ads->AreOff()) GoOn();
}

void ConsecutiveOffers::GoOn() {
    // The step changes before the event fires, so listeners already read the new one.
    ++Saved().step;
    StateChangedEvent::Fire();
    OnRunningChanged();
}

bool ConsecutiveOffers::IsWindowDue(bool isFirst) const {
    if (!IsEnabled() || !IsRunning() || IsOver()) return false;
    // With a cooldown of 8 hours, a window last shown at 10:00 may open by itself again at 18:00.
    return isFirst || HasPassed(ToDateTime(Saved().lastShownWindowTime), TimeSpan::FromHours(WindowCooldownHours()), time.DateTimeNowUtc());
}

void ConsecutiveOffers::OnWindowShown() {
    SetTime(Saved().lastShownWindowTime, time.DateTimeNowUtc());
    StateChangedEvent::Fire();
}

}
