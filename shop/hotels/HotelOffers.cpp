/*
 * Runs offers that are planned by schedule: picks one for the player, keeps it for its hours, and
 * ends it when it is bought, over or out of time. Plan fills the occurrences first; then Step,
 * once a second in the lobby, mends start times, ends what is done and begins what fits. The saved
 * state holds just the occurrence's id, the chosen offer, the start and whether it was shown, and
 * FindActive builds the rest from the settings each time. Ended ids go into the purchased or the
 * shown list, which keeps TryBegin from taking them again.
 */
#include "shop/hotels/HotelOffers.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "shop/Audience.h"
#include "shop/OffersContentController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

HotelOffers::HotelOffers(OfferType type, std::string remoteKey)
    : type(type), remote(std::move(remoteKey), SwitchState::On), dates(LiveopsConfig<HotelOffersScheduleSet>()) {
    Ticker& ticker = Inject();
    Listen<&HotelOffers::Step>(ticker.OnOneSecondTickOnlyLobby);
    // The answer isn't waited for: Step reads the state of the switch on each tick.
    remote.Ask();
}

void HotelOffers::Plan(const HotelOfferScheduleData& schedule) {
    const std::size_t before = occurrences.size();
    // A schedule with dated rows gets one occurrence for each: "spa" with rows "spa_1" and "spa_2"
    // gives these two ids. Without rows it gets a single one under its own id and with null dates,
    // which IsItsTime takes as always. Occurrences keep pointers to the schedule and the row, so
    // both must outlive them.
    for (const LiveopsConfigData& each : dates.schedules)
        if (each.settingId == schedule.scheduleId) occurrences.push_back({each.id, &schedule, &each});
    if (occurrences.size() == before) occurrences.push_back({schedule.scheduleId, &schedule, nullptr});
}

const HotelOffers::Occurrence* HotelOffers::FindOccurrence(std::string_view id) const {
    // The result points into occurrences, so don't hold it across a call of Plan, which may move
    // them.
    const auto found = std::ranges::find(occurrences, id, &Occurrence::id);
    return found == occurrences.end() ? nullptr : &*found;
}

// What runs

std::optional<HotelOffers::ActiveOffer> HotelOffers::FindActive(std::string_view scheduleId) const {
    // Empty unless the id is planned, saved, and its saved offer still stands in the schedule's
    // dictionary. TryEnd clears up after the last case.
    const Occurrence* planned = FindOccurrence(scheduleId);
    const std::optional<Saved> saved = planned ? FindSaved(planned->id) : std::nullopt;
    const HotelOfferData* offer = saved ? planned->schedule->offerDictionary.Find(saved->offerId) : nullptr;
    if (!offer) return {};
    OffersController& offers = Inject();   // which needs us, too
    // The end isn't saved but reckoned from the start, so a changed duration also moves the end of
    // an offer that is already running.
    return ActiveOffer{planned->id, planned->schedule, offer, offers.GetOfferById(PurchaseId(*planned->schedule, *offer), type),
                       EndOf(*planned->schedule, ToDateTime(saved->startTime), planned->dates)};
}

std::vector<HotelOffers::ActiveOffer> HotelOffers::ActiveOffers() const {
    std::vector<ActiveOffer> active;
    for (const std::string& id : SavedIds())
        if (std::optional<ActiveOffer> offer = FindActive(id)) active.push_back(std::move(*offer));
    return active;
}

bool HotelOffers::IsForSale(const ActiveOffer& offer) const {
    if (!IsEnabled() || !offer.Offer || offer.End <= time.DateTimeNowUtc() || Rests(*offer.ScheduleData)) return false;
    // While any purchase is in progress, the checks below are skipped and the offer stays on sale.
    // Otherwise it must have no open payment of its own, not be paid elsewhere and not be over.
    return purchases->PurchaseInProgress() ||
           (!purchases->IsPurchaseOpen(offer.Offer->OfferId) && !IsPaidElsewhere(offer) && !IsOver(offer));
}

std::vector<RunningOffer> HotelOffers::Running() {
    std::vector<RunningOffer> running;
    for (const ActiveOffer& each : ActiveOffers())
        if (IsForSale(each)) running.push_back({each.Offer, each.End, each.ScheduleId, 0, each.End == DateTime::Max});
    return running;
}

bool HotelOffers::IsShownOffer(const std::string& scheduleId) const {
    // An id that isn't saved counts as shown, so nobody tries to show it.
    const std::optional<Saved> saved = FindSaved(scheduleId);
    return !saved || saved->isShownOffer;
}

void HotelOffers::SetShownOffer(const std::string& scheduleId) {
    const std::optional<Saved> saved = FindSaved(scheduleId);
    if (!saved || saved->isShownOffer) return;
    // Saved is a view of the player's state: writing through it changes the state itself, though
    // the variable is const.
    saved->isShownOffer = true;
    StateChangedEvent::Fire();
}

std::optional<HotelOffers::ActiveOffer> HotelOffers::GetNotShownActiveOffer() const {
    // Takes the first that fits and doesn't mark it; that is left to SetShownOffer. Offers without
    // an end are passed over.
    for (ActiveOffer& each : ActiveOffers())
        if (each.End != DateTime::Max && IsForSale(each) && !IsShownOffer(each.ScheduleId)) return std::move(each);
    return {};
}

// What is sold

CashData HotelOffers::RewardOf(const HotelOfferScheduleData&, const HotelOfferData& offer) const {
    CashData reward;
    for (const HotelOfferLotData& lot : offer.lotsData) reward.Add(lot.reward);
    return reward;
}

void HotelOffers::List(std::vector<Offer>& offers) {
    // Lists the offers of each planned schedule, running or not. The ids must come from
    // PurchaseId, as FindActive looks them up by the same call.
    for (const HotelOfferScheduleData* schedule : Schedules())
        for (const auto& [id, offer] : schedule->offerDictionary)
            offers.push_back({.OfferId = PurchaseId(*schedule, offer),
                              .OfferType = type,
                              .Price = offer.price,
                              .DefaultReward = RewardOf(*schedule, offer),
                              .Discount = offer.discount,
                              .Widget = schedule->skinId,
                              .Window = schedule->skinId});
}

std::vector<const HotelOfferScheduleData*> HotelOffers::Schedules() const {
    std::vector<const HotelOfferScheduleData*> schedules;
    // Comparing with the last one is enough because Plan adds the occurrences of a schedule in a
    // row: a, a, b gives a, b.
    for (const Occurrence& each : occurrences)
        if (schedules.empty() || schedules.back() != each.schedule) schedules.push_back(each.schedule);
    return schedules;
}

void HotelOffers::OfferPurchased(const Offer& offer) {
    if (offer.OfferType != type) return;
    // ActiveOffers returns copies, so End may remove the saved entry inside the loop.
    for (const ActiveOffer& each : ActiveOffers())
        if (each.Offer && each.Offer->OfferId == offer.OfferId) return End(each, &PurchasedOffers(), "Purchased");
}

// How they come and go

DateTime HotelOffers::EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData*) const {
    // Counted in hours from the moment it began. The row's dates play no part here: an offer begun
    // an hour before its row ends still gets its full duration.
    return start + TimeSpan::FromHours(schedule.duration);
}

// The order matters. Switched-off offers are ended before the check that may leave early, start
// times are mended before TryEnd reckons with them, and ending comes before beginning, so a
// schedule freed in this step can be taken up again at once. Begin doesn't announce the change
// itself, so it is done here.
void HotelOffers::Step() {
    if (remote.State() == SwitchState::Off) EndSwitchedOff();
    if (!IsEnabled()) return;
    KeepWithinClock();
    const bool hasEnded = TryEnd(), hasBegun = TryBegin();
    if (hasEnded || hasBegun) OnRunningChanged();
}

/// They may come again. What is still to be paid waits for that.
void HotelOffers::EndSwitchedOff() {
    for (const ActiveOffer& each : ActiveOffers())
        if (!each.Offer || !purchases->IsPurchaseOpen(each.Offer->OfferId)) End(each, nullptr, "SwitchedOff");
}

/// A clock that was set back must not make them longer.
void HotelOffers::KeepWithinClock() {
    const DateTime now = time.DateTimeNowUtc();
    for (const std::string& id : SavedIds()) {
        const std::optional<Saved> saved = FindSaved(id);
        // Say an offer of 24 hours began at 12:00 and the clock now says 10:00: it would last 26
        // hours more. With its start moved to 10:00 it lasts 24.
        if (ToDateTime(saved->startTime) <= now) continue;
        SetTime(saved->startTime, now);
        StateChangedEvent::Fire();
    }
}

/// While a payment may still come, an offer waits for it.
bool HotelOffers::TryEnd() {
    bool hasEnded = false;
    for (const std::string& id : SavedIds()) {
        const std::optional<ActiveOffer> offer = FindActive(id);
        if (!offer) {
            // Dropped without End, as there is no offer to report: either the id isn't known, or
            // its occurrence is there but the chosen offer is gone. A known id without an
            // occurrence is left alone.
            if (!IsKnown(id) || FindOccurrence(id)) Remove(id);   // nobody sells it any more
            continue;
        }
        if (Rests(*offer->ScheduleData) || (offer->Offer && purchases->IsPurchaseOpen(offer->Offer->OfferId))) continue;
        const bool isOver = IsOver(*offer);
        // An offer whose end is exactly now is finished, in step with IsForSale, which no longer
        // sells it.
        if (!isOver && offer->End > time.DateTimeNowUtc()) continue;
        const bool isPurchased = isOver && CountsAsPurchased();
        End(*offer, isPurchased ? &PurchasedOffers() : &ShownOffers(), isPurchased ? "Purchased" : isOver ? "NoUpgrades" : "TimeOver");
        hasEnded = true;
    }
    return hasEnded;
}

// With a null list the id is noted nowhere, so the same occurrence may begin again. The entry is
// removed and the id noted before anyone is told, so listeners find the state already without it.
void HotelOffers::End(const ActiveOffer& offer, Values<std::string>* list, std::string_view reason) {
    Log::Info("{0}. Schedule. Finished. ScheduleId:'{1}'. GroupId:'{2}'. Reason:'{3}:'{1}''", KindName(), offer.ScheduleId,
              offer.OfferData->offerId, reason);
    Remove(offer.ScheduleId);
    if (list && !list->Contains(offer.ScheduleId)) list->Add(offer.ScheduleId);
    OnEnded(offer);
    StateChangedEvent::Fire();
    OfferFinished(offer.ScheduleId);
    OnRunningChanged();
}

bool HotelOffers::IsItsTime(const Occurrence& next) const {
    if (!next.dates) return true;
    const DateTime now = time.DateTimeNowUtc();
    // The start belongs to the row and the end doesn't, so rows that follow each other directly
    // never overlap.
    return next.dates->StartDateTimeUtc() <= now && now < next.dates->EndDateTimeUtc() &&
           next.dates->IsOffered(progress[HotelsId::CoreHotelId]->CurrentLevelId()) && filters.Fits({}, next.dates->unlockConditions);
}

bool HotelOffers::TryBegin() {
    bool hasBegun = false;
    const std::vector<ActiveOffer> active = ActiveOffers();
    for (const Occurrence& next : occurrences) {
        const HotelOfferScheduleData& schedule = *next.schedule;
        // Running offers are compared by schedule, but the two lists by occurrence: having bought
        // "spa_1" doesn't bar "spa_2", while a running "spa_1" does.
        if (std::ranges::count(active, &schedule, &ActiveOffer::ScheduleData) || PurchasedOffers().Contains(next.id) ||
            ShownOffers().Contains(next.id) || Rests(schedule) || !IsItsTime(next) || !CanBegin(schedule) ||
            !filters.Fits(schedule.filter, schedule.unlockConditions) || !looks.IsReady(looks.GetWindow(schedule.skinId)))
            continue;
        // The first offer in the dictionary that suits the player wins. If none does, nothing is
        // saved and the next step tries again.
        for (const auto& [id, offer] : schedule.offerDictionary)
            if (filters.Check(offer.filter) && IsWanted(schedule, offer)) {
                Begin(next, offer);
                hasBegun = true;
                break;
            }
    }
    return hasBegun;
}

void HotelOffers::Begin(const Occurrence& next, const HotelOfferData& offer) {
    const Saved fresh = Add(next.id);
    fresh.offerId = offer.offerId;
    // Starts now, not at the beginning of the row's dates, so a player who comes late loses no
    // time.
    SetTime(fresh.startTime, time.DateTimeNowUtc());
    Log::Info("{0}. Schedule. Started. ScheduleId:'{1}'. GroupId:'{2}'", KindName(), next.id, offer.offerId);
    StateChangedEvent::Fire();
}

// Takes the id of a schedule, not of an occurrence, and begins its first occurrence with its first
// offer, asking neither dates nor filters.
void HotelOffers::DebugLaunch(const std::string& scheduleId, TimeSpan length) {
    for (const ActiveOffer& each : ActiveOffers())
        if (each.ScheduleData->scheduleId == scheduleId) End(each, nullptr, "DebugLaunch");
    const auto next = std::ranges::find(occurrences, scheduleId, [](const Occurrence& each) { return each.schedule->scheduleId; });
    if (next == occurrences.end() || next->schedule->offerDictionary.IsEmpty()) return;
    Begin(*next, next->schedule->offerDictionary.begin()->value);
    // The start is put back so that the end falls after the wanted length: 1 hour of 24 means a
    // start 23 hours ago. A length above the duration puts the start in the future, and
    // KeepWithinClock pulls it back to now.
    SetTime(FindSaved(next->id)->startTime, time.DateTimeNowUtc() + length - TimeSpan::FromHours(next->schedule->duration));
    OnRunningChanged();
}

void HotelOffers::DebugForget() {
    for (const ActiveOffer& each : ActiveOffers()) End(each, nullptr, "DebugReset");
    // Cleared after the offers have ended, so that each occurrence may come again.
    for (Values<std::string>* list : {&PurchasedOffers(), &ShownOffers()}) list->clear();
    StateChangedEvent::Fire();
}

}
