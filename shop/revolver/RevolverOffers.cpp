/*
 * Runs one kind of timed offer made of several lots. Step, on the lobby's one-second tick,
 * finishes the offer in the save when WhyOver gives a reason, and begins the next one after the
 * cooldown. Purchases come in through OfferPurchased, which raises the count of the lot, and
 * TellChange passes the news to open windows. Saved().current holds the run and is empty between
 * runs; configs are looked up anew by id, so an offer or lot may vanish from them in the middle of
 * a run.
 */
#include "shop/revolver/RevolverOffers.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/record/Fields.h"
#include "shop/Audience.h"
#include "shop/OffersContentController.h"
#include "shop/purchases/PurchasesController.h"
#include <algorithm>

namespace velmora {

void RevolverOfferOfferConfig::Describe(Fields& f) {
    f(FIELDS(offerId, groupPrefix, lifeTime, cooldown, widget, window, titleKey, filter));
}

RevolverOffers::RevolverOffers(OfferType type, std::string remoteKey, std::string eventName, std::string analyticsName,
                               const OrderedMap<std::string, RevolverOfferGroupConfig>& groups,
                               const OrderedMap<std::string, RevolverOfferLotConfig>& lots, AllOffers offers)
    : type(type),
      eventName(std::move(eventName)),
      analyticsName(std::move(analyticsName)),
      groups(groups),
      lots(lots),
      offers(std::move(offers)),
      remote(std::move(remoteKey)) {
    Ticker& ticker = Inject();
    Listen<&RevolverOffers::Step>(ticker.OnOneSecondTickOnlyLobby);
    remote.Ask();
}

// For changes in what runs or what was bought. ChooseShownLot and OnDisplayOffer fire
// StateChangedEvent alone, so they don't set an open window going.
void RevolverOffers::TellChange() {
    StateChangedEvent::Fire();
    OnRunningChanged();
}

// What runs

const RevolverOfferOfferConfig* RevolverOffers::Current() const {
    for (const RevolverOfferOfferConfig* offer : offers())
        if (IsStarted() && offer->offerId == Saved().current.offerId) return offer;
    return nullptr;
}

// Keeps the saved order and skips lots missing from the config. Indices in LotsToShow,
// ChooseShownLot, NearestLotLeft and the window refer to this list.
std::vector<const RevolverOfferLotConfig*> RevolverOffers::Lots() const {
    std::vector<const RevolverOfferLotConfig*> running;
    for (const RevolverOfferLotState& saved : Saved().current.lots)
        if (const RevolverOfferLotConfig* lot = lots.Find(saved.lotId)) running.push_back(lot);
    return running;
}

DateTime RevolverOffers::EndDate() const {
    const RevolverOfferOfferConfig* offer = Current();
    // Worked out from the saved start and the lifeTime in the config, so a changed lifeTime moves
    // the end of a running offer. DateTime::Min makes comparisons say that it is over.
    return offer ? ToDateTime(Saved().current.startTime) + offer->lifeTime.Span() : DateTime::Min;
}

// The very moment of EndDate still belongs to the offer; WhyOver draws the line at the same place.
bool RevolverOffers::IsActive() const { return IsEnabled() && Current() && !Lots().empty() && time.DateTimeNowUtc() <= EndDate(); }

int RevolverOffers::PurchaseCount(const RevolverOfferLotConfig& lot) const {
    // The save holds the key of the lot in `lots`, so the lotId inside a config must equal its
    // key, or purchases would not be found here.
    for (const RevolverOfferLotState& saved : Saved().current.lots)
        if (saved.lotId == lot.lotId) return saved.purchaseCount;
    return 0;
}

bool RevolverOffers::IsPaymentOpen() const {
    return std::ranges::any_of(Saved().current.lots,
                               [this](const RevolverOfferLotState& lot) { return purchases->IsPurchaseOpen(lot.lotId); });
}

// It comes and goes

void RevolverOffers::Step() {
    // Clearing removes both the run and the cooldown, so this condition is false on the next tick
    // and listeners aren't told every second. An open payment puts it off, an open window does
    // not.
    if (remote.State() == SwitchState::Off && (IsStarted() || Saved().cooldownEnd) && !IsPaymentOpen()) return DebugClear();
    if (!IsEnabled()) return;
    MendClock();
    // An offer that is over stays in the save while a window shows it or a payment is open, so
    // that a late purchase can still be counted.
    if (const std::string reason = IsStarted() ? WhyOver() : ""; !reason.empty() && !openWindows && !IsPaymentOpen()) Finish(reason);
    // Comes after Finish on purpose: without a cooldown the next offer may begin in the same tick.
    if (!IsStarted() && remote.State() == SwitchState::On && ToDateTime(Saved().cooldownEnd) <= time.DateTimeNowUtc() && MayBegin())
        TryBegin();
}

/// One that was set back keeps nobody waiting, and lets nothing run for longer than its time.
void RevolverOffers::MendClock() {
    const DateTime now = time.DateTimeNowUtc();
    // With a start of 15:00 and a clock that now says 12:00, the start becomes 12:00; otherwise
    // the offer would last three hours too long.
    if (IsStarted() && ToDateTime(Saved().current.startTime) > now) SetTime(Saved().current.startTime, now);
    TimeSpan longest;
    for (const RevolverOfferOfferConfig* offer : offers()) longest = std::max(longest, offer->lifeTime.Span() + offer->cooldown.Span());
    // No cooldown can rightly end later than the longest lifeTime plus cooldown from now. With 48
    // and 24 hours that is 72, and an end ten days away is pulled back to it.
    if (ToDateTime(Saved().cooldownEnd) > now + longest) SetTime(Saved().cooldownEnd, now + longest);
}

// Empty means that the offer goes on. Finish hands the text to NeedsCooldown as well as to the
// log.
std::string RevolverOffers::WhyOver() const {
    const RevolverOfferState& saved = Saved().current;
    if (!Current()) return Format("There is no OfferId:'{0}' in OfferConfigs.", saved.offerId);
    if (!groups.Find(saved.groupId)) return Format("There is no GroupId:'{0}' in GroupConfigs.", saved.groupId);
    // Must come before the check for sold out lots: Lots() leaves out missing ones, and all_of is
    // true for an empty list.
    for (const RevolverOfferLotState& lot : saved.lots)
        if (!lots.Find(lot.lotId)) return Format("There is no lotId:'{0}' in lotConfigs.", lot.lotId);
    if (std::ranges::all_of(Lots(), [this](const RevolverOfferLotConfig* lot) { return IsSoldOut(*lot); }))
        return "All lots are fully purchased.";
    if (time.DateTimeNowUtc() > EndDate()) return "Time is over.";
    return EndsEarly();
}

/// The first that fits. When there is nothing to sell in it, no other one comes instead.
void RevolverOffers::TryBegin() {
    for (const RevolverOfferOfferConfig* offer : offers())
        if (!Saved().excluded.Contains(offer->offerId) && filters.Check(offer->filter) && IsAppropriate(*offer)) return Begin(*offer);
}

// Takes the first group whose id starts with the groupPrefix and whose filter fits, then each lot
// whose id starts with the group's lotPrefix. A tester's run skips the filter. An early return
// leaves the save as it was, so Step tries again on the next tick.
void RevolverOffers::Begin(const RevolverOfferOfferConfig& offer, bool isForTester) {
    const auto group = std::ranges::find_if(groups, [&](const auto& each) {
        return each.value.groupId.starts_with(offer.groupPrefix) && (isForTester || filters.Check(each.value.filter));
    });
    if (group == groups.end()) return;
    RevolverOfferState fresh;
    fresh.offerId = offer.offerId;
    fresh.groupId = group->value.groupId;
    for (const auto& [id, lot] : lots)
        if (id.starts_with(group->value.lotPrefix)) fresh.lots.Add().lotId = id;
    const bool hasLook = looks.IsReady(looks.GetWindow(offer.window)) && looks.IsReady(looks.GetWidget(offer.widget));   // or it is fetched
    if (fresh.lots.empty() || !hasLook) return;
    SetTime(fresh.startTime, time.DateTimeNowUtc());
    // Replaces the whole run at once, so purchase counts and shown lots start anew.
    Saved().current = fresh;
    Log::Info("{0}. Event started. Id:'{1}' Group:'{2}'.", eventName, fresh.offerId, fresh.groupId);
    analytics.SendEvent("event_start", {{"id", fresh.offerId}, {"type", eventName}});
    TellChange();
}

void RevolverOffers::Finish(const std::string& reason) {
    int bought = 0;
    for (const RevolverOfferLotState& lot : Saved().current.lots) bought += lot.purchaseCount;
    Log::Info("{0}. Event finished. Id:'{1}'. Completion reason: '{2}'.", eventName, Saved().current.offerId, reason);
    analytics.SendEvent(
        "event_end",
        {{"id", Saved().current.offerId}, {"type", eventName}, {"amount", bought}, {"result", bought > 0 ? "purchased" : "not_purchased"}});
    // Rest, like the log and the event above, still reads Saved().current, so that is cleared
    // last.
    if (NeedsCooldown(reason)) Rest();
    else Saved().cooldownEnd = nullptr;
    Saved().current = {};
    TellChange();
}

/// From its end on, also when that came early; the time that the game was closed counts.
void RevolverOffers::Rest() {
    const RevolverOfferOfferConfig* offer = Current();
    if (!offer) return;
    // With a cooldown of 24 hours, an offer that ended at 12:00 while the game was closed rests
    // until 12:00 the next day, even if this runs at 20:00. One sold out at 09:00 rests until
    // 09:00.
    SetTime(Saved().cooldownEnd, std::min(time.DateTimeNowUtc(), EndDate()) + offer->cooldown.Span());
}

void RevolverOffers::DebugRun(const std::string& offerId, std::optional<TimeSpan> length) {
    DebugClear();
    for (const RevolverOfferOfferConfig* offer : offers())
        if (offer->offerId == offerId) Begin(*offer, true);
    // Moves the start so that the end falls `length` from now: with a lifeTime of 24 hours and a
    // length of 1, it began 23 hours ago. A length above the lifeTime gives a start in the future,
    // which MendClock sets back to now.
    if (length && Current()) SetTime(Saved().current.startTime, time.DateTimeNowUtc() + *length - Current()->lifeTime.Span());
}

std::vector<std::string> RevolverOffers::DebugIds() const {
    std::vector<std::string> ids;
    for (const RevolverOfferOfferConfig* offer : offers()) ids.push_back(offer->offerId);
    return ids;
}

// Step uses it too, when the remote switch is off. It starts no cooldown and sends no "event_end".
void RevolverOffers::DebugClear() {
    Saved().current = {};
    Saved().cooldownEnd = nullptr;
    Saved().lastShownDay = nullptr;
    TellChange();
}

// Its lots

void RevolverOffers::List(std::vector<Offer>& out) {
    for (const auto& [id, lot] : lots) {
        Offer offer{.OfferId = id,
                    .OfferType = type,
                    .Price = lot.inApp,
                    .DefaultReward = lot.reward,
                    .Quantity = lot.quantity,
                    .Discount = lot.discount};
        if (StickerType sticker{}; FromText(lot.sticker, sticker)) offer.Stickers[sticker] = true;
        // Other visuals are names of samples in the window, see SampleFor, and not pictures.
        if (lot.visual.starts_with("pictures/")) offer.Image = lot.visual;
        out.push_back(std::move(offer));
    }
}

std::vector<RunningOffer> RevolverOffers::Running() {
    // A sold out or expired offer disappears here at once, while Finish may still be waiting for a
    // window or a payment.
    if (!IsActive() || !WhyOver().empty()) return {};
    const RevolverOfferOfferConfig& offer = *Current();
    // Stands for the offer as a whole and has no price; its lots are sold through the offers from
    // List.
    Offer whole{.OfferId = offer.offerId, .OfferType = type, .Widget = offer.widget, .Window = offer.window};
    return {{.offer = std::make_shared<Offer>(std::move(whole)), .end = EndDate(), .id = offer.offerId}};
}

void RevolverOffers::OfferPurchased(const Offer& offer) {
    if (offer.OfferType != type) return;
    for (RevolverOfferLotState& lot : Saved().current.lots)
        if (lot.lotId == offer.OfferId) {
            ++lot.purchaseCount;
            // Leaves the loop at once, as listeners may change the lots it walks over.
            return TellChange();
        }
}

// The window

/// Those that can still be bought and have not been shown in this round.
std::vector<int> RevolverOffers::LotsToShow() const {
    const auto running = Lots();
    std::vector<int> left, fresh;
    for (int i = 0; i < int(running.size()); ++i) {
        if (IsSoldOut(*running[i])) continue;
        left.push_back(i);
        if (!Saved().current.randomlyShownLots.Contains(running[i]->lotId)) fresh.push_back(i);
    }
    // A single lot left is shown again and again. With several left and none fresh the result is
    // empty, which tells ChooseShownLot to begin a new round.
    return fresh.empty() && left.size() == 1 ? left : fresh;
}

// The first opening shows lot 0, later ones a random lot not shown yet. With A, B and C unsold: A,
// then perhaps C, then B; now all were shown, the list shrinks to B, and A or C comes next. Index
// 0 is valid after the check, since an active offer has lots.
int RevolverOffers::ChooseShownLot() {
    if (!IsActive()) return 0;
    const auto running = Lots();
    Values<std::string>& shown = Saved().current.randomlyShownLots;
    int chosen = 0;
    if (!shown.empty()) {
        if (LotsToShow().empty()) {   // a new round does not begin with the last one
            // A copy, because clear() destroys the element.
            const std::string last = shown[shown.size() - 1];
            shown.clear();
            shown.Add(last);
        }
        if (const std::vector<int> next = LotsToShow(); !next.empty()) chosen = Random::Shared().ElementOf(next);
    }
    shown.Add(running[chosen]->lotId);
    StateChangedEvent::Fire();
    return chosen;
}

// Looks both ways round the ring, one step further each time. Of 5 lots, from 0, it tries 1 and 4,
// then 2 and 3, and chance decides when both are left. `from` itself is not tried; -1 means that
// no other lot is left.
int RevolverOffers::NearestLotLeft(int from) const {
    const auto running = Lots();
    const int count = int(running.size());
    for (int distance = 1; distance < count; ++distance) {
        std::vector<int> found;
        for (int lot : {(from + distance) % count, (from - distance + count) % count})
            if (!IsSoldOut(*running[lot])) found.push_back(lot);
        if (!found.empty()) return Random::Shared().ElementOf(found);
    }
    return -1;
}

bool RevolverOffers::IsNewThisTime() const { return IsActive() && WhyOver().empty() && shownThisTime != Saved().current.offerId; }

// Two limits hold together: not the offer last shown in shownThisTime, and not twice on one
// calendar day. The day comes from DateTimeNow, while the run itself is timed in UTC.
bool RevolverOffers::MayOpenByItself() const { return IsNewThisTime() && ToDateTime(Saved().lastShownDay) != time.DateTimeNow().Date(); }

// Sets both marks that MayOpenByItself asks for; the lobby step calls it just before it opens the
// window.
void RevolverOffers::OnDisplayOffer() {
    shownThisTime = Saved().current.offerId;
    SetTime(Saved().lastShownDay, time.DateTimeNow().Date());
    StateChangedEvent::Fire();
}

}
