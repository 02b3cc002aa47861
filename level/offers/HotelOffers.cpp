/*
 * Runs hotel offers by plan and date: begins one when its conditions fit, saves which offer runs
 * and since when, and ends it for a reason that decides whether it may come again. FindActive
 * joins the saved entry with its date, plan and shop offer, and selling and ending rest on its
 * answer. End removes the entry and tells the listeners. TryBegin passes over ids on the purchased
 * or shown list. Kinds of offers change the rules by overriding checks such as Rests, IsWanted and
 * IsOver.
 */
#include "level/offers/HotelOffers.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "shop/Audience.h"
#include "shop/OffersContentController.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include <algorithm>

namespace velmora {

HotelOffers::HotelOffers(OfferType type, std::string remoteKey)
    : DatedOffers(type, std::move(remoteKey), {}), dates(LiveopsConfig<HotelOffersScheduleSet>()) {}

/// One without dates may come at any time.
void HotelOffers::Plan(const HotelOfferScheduleData& plan) {
    // Keeps the address, so the plan has to outlive this object.
    plans.push_back(&plan);
    const std::size_t before = schedule.schedules.size();
    // A plan with two dates gets two entries that share its settingId. One with none gets a single
    // entry below whose id is the plan's own, so lookups work alike for both.
    for (const LiveopsConfigData& each : dates.schedules)
        if (each.settingId == plan.scheduleId) schedule.schedules.push_back(each);
    if (schedule.schedules.size() > before) return;
    LiveopsConfigData& anyTime = schedule.schedules.emplace_back();
    anyTime.id = anyTime.settingId = plan.scheduleId;
    anyTime.enabled = true;
}

const HotelOfferScheduleData* HotelOffers::FindPlan(std::string_view scheduleId) const {
    const auto* found = FindBy(plans, scheduleId, &HotelOfferScheduleData::scheduleId);
    return found ? *found : nullptr;
}

// What runs

std::optional<HotelOffers::ActiveOffer> HotelOffers::FindActive(std::string_view scheduleId) const {
    // The id names one date, the settingId its plan: dates 7 and 8 of one plan are separate runs.
    // The first lookup that finds nothing makes the rest null and the result empty.
    const LiveopsConfigData* date = FindSchedule(scheduleId);
    const std::optional<Saved> saved = date ? FindSaved(date->id) : std::nullopt;
    const HotelOfferScheduleData* plan = saved ? FindPlan(date->settingId) : nullptr;
    const HotelOfferData* offer = plan ? plan->offerDictionary.Find(saved->offerId) : nullptr;
    if (!offer) return {};
    OffersController& offers = Inject();   // which needs us, too
    return ActiveOffer{date->id, plan, offer, offers.GetOfferById(PurchaseId(*plan, *offer), type),
                       EndOf(*plan, ToDateTime(saved->startTime), *date)};
}

std::vector<HotelOffers::ActiveOffer> HotelOffers::ActiveOffers() const {
    // A list of copies, so callers can end offers while they walk through it.
    std::vector<ActiveOffer> active;
    for (const std::string& id : SavedIds())
        if (std::optional<ActiveOffer> offer = FindActive(id)) active.push_back(std::move(*offer));
    return active;
}

bool HotelOffers::IsForSale(const ActiveOffer& offer) const {
    if (!IsEnabled() || !offer.Offer || offer.End <= time.DateTimeNowUtc() || Rests(*offer.ScheduleData)) return false;
    // While a purchase is in progress the rest is not asked, so goods that arrive just then do not
    // take the offer off sale.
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
    const std::optional<Saved> saved = FindSaved(scheduleId);
    // An unknown id counts as shown, so nobody tries to present it.
    return !saved || saved->isShownOffer;
}

void HotelOffers::SetShownOffer(const std::string& scheduleId) {
    const std::optional<Saved> saved = FindSaved(scheduleId);
    if (!saved || saved->isShownOffer) return;
    // Saved refers into the stored state, so this writes through although the value is const.
    saved->isShownOffer = true;
    StateChangedEvent::Fire();
}

std::optional<HotelOffers::ActiveOffer> HotelOffers::GetNotShownActiveOffer() const {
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

void HotelOffers::OfferPurchased(const Offer& offer) {
    if (offer.OfferType != type) return;
    for (const ActiveOffer& each : ActiveOffers())
        if (each.Offer && each.Offer->OfferId == offer.OfferId) return End(each, &PurchasedOffers(), "Purchased");
}

// How they come and go

DateTime HotelOffers::EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData&) const {
    // A duration of 48 ends it two days after the start. The dates are ignored here; a kind that
    // follows them overrides this.
    return start + TimeSpan::FromHours(schedule.duration);
}

/// A clock that was set back must not make them longer. What nobody sells any more goes.
void HotelOffers::MendSaved() {
    const DateTime now = time.DateTimeNowUtc();
    for (const std::string& id : SavedIds()) {
        const std::optional<Saved> saved = FindSaved(id);
        // Begun at 18:00 for 24 hours, with the clock now at 12:00, it would last 30 hours more. A
        // start at 12:00 makes it 24 again.
        if (ToDateTime(saved->startTime) > now) {
            SetTime(saved->startTime, now);
            StateChangedEvent::Fire();
        }
        // Kept if the id is known but has no schedule at present. Removed if the id is unknown, or
        // if the schedule is there but its plan or offer is gone.
        if (!FindActive(id) && (!IsKnown(id) || FindSchedule(id))) Remove(id);
    }
}

std::vector<DatedOffers::Begun> HotelOffers::AllBegun() const {
    std::vector<Begun> begun;
    for (const ActiveOffer& each : ActiveOffers()) {
        // A rest or an open purchase comes before IsOver: the offer is then not reported as over,
        // whatever is left in it.
        const bool mustStay = (IsEnabled() && Rests(*each.ScheduleData)) || (each.Offer && purchases->IsPurchaseOpen(each.Offer->OfferId));
        begun.push_back({each.ScheduleId, each.End, !mustStay && IsOver(each), mustStay});
    }
    return begun;
}

/// They may come again when they were switched off, or when a wrong clock has ended them.
void HotelOffers::Finish(const std::string& id, Ending ending) {
    const std::optional<ActiveOffer> offer = FindActive(id);
    if (!offer) return;
    if (ending == Ending::SwitchedOff) return End(*offer, nullptr, "SwitchedOff");
    // Within its dates it goes on the shown list and does not come back by itself. Outside them it
    // gets no entry. FindActive has just found the schedule, so it is not null.
    if (ending == Ending::TimeOver)
        return End(*offer, FindSchedule(id)->IsAt(time.DateTimeNowUtc()) ? &ShownOffers() : nullptr, "TimeOver");
    if (CountsAsPurchased()) End(*offer, &PurchasedOffers(), "Purchased");
    else End(*offer, &ShownOffers(), "NoUpgrades");
}

void HotelOffers::End(const ActiveOffer& offer, Values<std::string>* list, std::string_view reason) {
    Log::Info("{0}. Schedule. Finished. ScheduleId:'{1}'. GroupId:'{2}'. Reason:'{3}:'{1}''", KindName(), offer.ScheduleId,
              offer.OfferData->offerId, reason);
    // Removed first, so that listeners to OfferFinished no longer find it among the running ones.
    Remove(offer.ScheduleId);
    if (list && !list->Contains(offer.ScheduleId)) list->Add(offer.ScheduleId);
    OnEnded(offer);
    StateChangedEvent::Fire();
    OfferFinished(offer.ScheduleId);
    OnRunningChanged();
}

bool HotelOffers::TryBegin(const LiveopsConfigData& next) {
    // The lists hold ids of dates, so an ended date does not bar a later one of the same plan.
    if (PurchasedOffers().Contains(next.id) || ShownOffers().Contains(next.id)) return false;
    const HotelOfferScheduleData& plan = *FindPlan(next.settingId);
    if (std::ranges::count(ActiveOffers(), &plan, &ActiveOffer::ScheduleData) || Rests(plan) || !CanBegin(plan) ||
        !filters.Fits(plan.filter, plan.unlockConditions) || !looks.IsReady(looks.GetWindow(plan.skinId)))
        return false;
    // The first offer that fits wins, so their order in the data matters.
    for (const auto& [id, offer] : plan.offerDictionary)
        if (filters.Check(offer.filter) && IsWanted(plan, offer)) return Begin(next.id, offer), true;
    return false;
}

void HotelOffers::Begin(const std::string& id, const HotelOfferData& offer) {
    const Saved fresh = Add(id);
    fresh.offerId = offer.offerId;
    SetTime(fresh.startTime, time.DateTimeNowUtc());
    Log::Info("{0}. Schedule. Started. ScheduleId:'{1}'. GroupId:'{2}'", KindName(), id, offer.offerId);
    StateChangedEvent::Fire();
}

void HotelOffers::DebugLaunch(const std::string& scheduleId, TimeSpan length) {
    for (const ActiveOffer& each : ActiveOffers())
        if (each.ScheduleData->scheduleId == scheduleId) End(each, nullptr, "DebugLaunch");
    const HotelOfferScheduleData* plan = FindPlan(scheduleId);
    if (!plan || plan->offerDictionary.IsEmpty()) return;
    // Plan made at least one entry for each plan, so this finds one.
    const std::string id = std::ranges::find(schedule.schedules, scheduleId, &LiveopsConfigData::settingId)->id;
    Begin(id, plan->offerDictionary.begin()->value);
    // Moves the start so that the end falls after the wanted length: with a duration of 48 hours
    // and a length of 1, it began 47 hours ago. A kind that overrides EndOf may end later.
    SetTime(FindSaved(id)->startTime, time.DateTimeNowUtc() + length - TimeSpan::FromHours(plan->duration));
    OnRunningChanged();
}

void HotelOffers::DebugForget() {
    for (const ActiveOffer& each : ActiveOffers()) End(each, nullptr, "DebugReset");
    // With the lists empty, TryBegin no longer passes over offers that were bought or shown
    // before.
    for (Values<std::string>* list : {&PurchasedOffers(), &ShownOffers()}) list->clear();
    StateChangedEvent::Fire();
}

}
