/*
 * Keeps a player's place in a set of offer groups and the clock of the one offer that runs. The
 * place, a group id and a step, lives in the save, while currentGroup points into the config and
 * is looked up again after each load. Purchases and a changed average bill merely mark the group
 * as outdated; TryUpdateCurrentGroup does the actual search when a derived class next needs it.
 * Begin and Rest write the timer, and HasRested and RunningNow read it through TurnOf.
 */
#include "shop/personal/OfferGroupControllerBase.h"
#include "core/EventManager.h"
#include "core/events/OfferEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

OfferGroupControllerBase::OfferGroupControllerBase(OfferType type, const OfferGroupsDataSet& data) : type(type), data(data) {
    Listen<OfferAvgBillChanged, &OfferGroupControllerBase::RequireGroupUpdate>();
    // The pointer was chosen for the earlier save. Without it the next update searches again, even
    // if the loaded save doesn't ask for that.
    Listen<State_Loaded, &OfferGroupControllerBase::ForgetGroup>();
}

void OfferGroupControllerBase::List(std::vector<Offer>& listed) {
    for (const auto& [id, row] : data.offers) {
        std::optional<Offer> offer = data.MakeOffer(id, type);
        if (!offer) continue;
        offer->Disabled = row.disabled;
        offer->Step = row.step;
        offer->Lifetime = row.lifetime;
        offer->Cooldown = row.cooldown;
        offer->Quantity = row.quantity;
        // An offer with a link for running out leads elsewhere even when nobody buys it.
        offer->ComesOnce = row.nextOfferLinks &&
                           std::ranges::count(*row.nextOfferLinks, NextOfferLinkType::ExpiredLink, &NextOfferLink::NextOfferLinkType);
        listed.push_back(std::move(*offer));
    }
}

void OfferGroupControllerBase::OfferPurchased(const Offer&) { RequireGroupUpdate(); }

void OfferGroupControllerBase::RequireGroupUpdate() {
    Saved().needGroupUpdate = true;
    StateChangedEvent::Fire();
}

bool OfferGroupControllerBase::IsEntryLevelReached() const {
    const LevelId entry = EntryLevel();
    // An entry level that can't be read from the config keeps these offers from beginning at all.
    return entry != LevelId::Unknown && progress.IsLevelReached(entry, HotelsId::CoreHotelId);
}

// Never below 0, so a group whose first row is a starter at step -1 begins at 0. The list must not
// be empty.
static int GetFirstGroupStep(const std::vector<const OffersGroupOfferBase*>& offers) { return std::max(0, offers.front()->step); }

/// Makes it the player's group. False when it is that already, or has nothing to offer.
bool OfferGroupControllerBase::TryChangeCurrentGroup(const OfferGroupsDataBase& group) {
    groupChanged = false;
    const auto members = data.GetOffersByPrefix(group.offerPrefix);
    if (members.empty() || currentGroup == &group) return false;
    currentGroup = &group;
    // Place holds references, so writing to its fields changes the save although the struct itself
    // is const.
    const Place place = Saved();
    // Usual after a load: the pointer was missing but the save names this very group, so the
    // player keeps his step.
    if (place.groupId == group.groupId) return true;
    place.groupId = group.groupId;
    place.step = GetFirstGroupStep(members);
    return groupChanged = true;
}

/// Who fits several groups is in the last of them.
void OfferGroupControllerBase::TryUpdateCurrentGroup() {
    const Place place = Saved();
    if (currentGroup && !place.needGroupUpdate) {
        groupChanged = false;
        return;
    }
    const OfferGroupsDataBase* last = nullptr;
    for (const auto& [id, group] : data.group)
        if (filters.Check(group.filter) && !data.GetOffersByPrefix(group.offerPrefix).empty()) last = &group;
    groupChanged = false;
    if (last) TryChangeCurrentGroup(*last);
    // Cleared even when no group fits. The player then stays in the one he had, or, having none,
    // is looked at again at the next call.
    place.needGroupUpdate = false;
    StateChangedEvent::Fire();
}

OfferPtr OfferGroupControllerBase::TryGetCurrentGroupOffer(std::optional<int> step) {
    if (!currentGroup) return nullptr;
    for (const OffersGroupOfferBase* row : data.GetOffersByPrefix(currentGroup->offerPrefix)) {
        // Without a step, rows of every step are considered, and the first that fits its
        // conditions wins.
        if (step && row->step != *step) continue;
        OfferPtr offer = offers->GetOfferById(row->offerId, type);
        if (offer && filters.Fits({}, row->conditions)) return offer;
    }
    return nullptr;
}

void OfferGroupControllerBase::GoToNextOfferOnLink(const std::string& offerId, NextOfferLinkType type) {
    const OffersGroupOfferBase* offer = data.offers.Find(offerId);
    if (!offer || !offer->nextOfferLinks) return;
    const Place place = Saved();
    if (const auto* link = FindBy(*offer->nextOfferLinks, type, &NextOfferLink::NextOfferLinkType)) {
        if (!TryChangeCurrentGroup(*data.group.Find(link->Group))) return;
        // The link decides the group. A pending update would choose by the filters again and could
        // undo it.
        place.needGroupUpdate = false;
        place.step = link->Step;
    } else {
        if (!currentGroup) return;
        const auto members = data.GetOffersByPrefix(currentGroup->offerPrefix);
        // With a maxStep of 3, step 2 leads to 3, and 3 leads back to the first, since 3 + 1 > 3.
        // A group that has just changed also starts at its first step, which would otherwise be
        // passed over.
        place.step = groupChanged || place.step + 1 > currentGroup->maxStep ? GetFirstGroupStep(members) : place.step + 1;
    }
    StateChangedEvent::Fire();
}

/// Who sets the clock back waits no longer than the whole time.
Turn OfferGroupControllerBase::TurnOf(OfferState& saved) const {
    if (!saved.timer) return {.lifetime = TimeSpan()};
    if (ToDateTime(saved.timer->startTime) > time.DateTimeNowUtc()) SetTime(saved.timer->startTime, time.DateTimeNowUtc());
    return {.start = ToDateTime(saved.timer->startTime), .lifetime = OffTimerDataUtils::GetDeltaTime(*saved.timer)};
}

void OfferGroupControllerBase::Begin(OfferState& saved, const Offer& offer) {
    OffTimerDataUtils::StartTimer(saved.timer.OrNew(), time.DateTimeNowUtc(), TimeSpan::FromMinutes(offer.Lifetime));
    saved.id = offer.OfferId;
    // Counts the offers begun, unlike the step in Place, which is a position in the group.
    ++saved.step;
    saved.quantity = 0;
    saved.hasBeenSeen = false;
    StateChangedEvent::Fire();
    OnRunningChanged();
}

void OfferGroupControllerBase::Rest(OfferState& saved) {
    // A timer of no length is over at once, and its new start is what the cooldown is measured
    // from.
    OffTimerDataUtils::StartTimer(saved.timer.OrNew(), time.DateTimeNowUtc(), {});
    saved.hasBeenSeen = true;
    StateChangedEvent::Fire();
    OnRunningChanged();
}

bool OfferGroupControllerBase::HasRested(OfferState& saved, const Offer& offer) const {
    Turn turn = TurnOf(saved);
    turn.rest = TimeSpan::FromMinutes(offer.Cooldown);
    // With a Lifetime of 60 and a Cooldown of 30, an offer begun at 10:00 has rested after 11:30.
    // If Rest was called at 10:20, it has rested after 10:50.
    return turn.Next() < time.DateTimeNowUtc();
}

std::vector<RunningOffer> OfferGroupControllerBase::RunningNow(OfferState& saved) const {
    const Turn turn = TurnOf(saved);
    // The id is empty between two offers, when the old timer may still be in the save.
    if (saved.id.empty() || !turn.IsRunning(time.DateTimeNowUtc())) return {};
    return {{.offer = offers->GetOfferById(saved.id, type), .end = turn.End(), .id = saved.id, .purchaseCount = saved.quantity}};
}

}
