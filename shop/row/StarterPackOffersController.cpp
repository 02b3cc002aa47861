/*
 * Runs the packs of a new player one after another without calendar dates. AnyTime turns each
 * configured pack into a schedule entry that stays open, and LotsFor then offers lots only for the
 * pack whose turn it is. The end is counted from the saved start time plus the pack's duration.
 * Check must have accepted the config first, because later lookups of lots are not tested again.
 */
#include "shop/row/StarterPackOffersController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/StarterPackOfferState.h"
#include "shop/Audience.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<StarterPackOfferDataSet> starterPackSettings("StarterPackOfferSettings");
static const Installer starterPackOffersControllerInstaller("StarterPackOffersController",
                                                            [](Container& c) { c.Single<StarterPackOffersController>().As<OfferKind>(); });

void StarterPackOfferScheduleConfig::Describe(Fields& f) {
    f(FIELDS(scheduleId, slotLayout, autoShowWindowCooldown, duration, lots, filter, contentInfo));
}

void StarterPackOfferDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(scheduleConfigs, lotConfigs));
}

void StarterPackOfferDataSet::Check() {
    for (auto& [id, pack] : scheduleConfigs) {
        // The map key overrides any id written inside the pack, since Pack and LotsFor look packs
        // up by key. This write is why Check is not const here.
        pack.scheduleId = id;
        for (const std::string& lot : pack.lots)
            if (std::ranges::find(lotConfigs, lot, &ConsecutiveOfferLotConfig::lotId) == lotConfigs.end())
                throw std::runtime_error("the pack \"" + id + "\" has no lot \"" + lot + "\"");
    }
}

/// They have no dates: each begins when the one before it is over.
static EventSchedule AnyTime(const StarterPackOfferDataSet& data) {
    EventSchedule packs;
    for (const auto& [id, pack] : data.scheduleConfigs) {
        LiveopsConfigData& entry = packs.schedules.emplace_back();
        entry.id = entry.settingId = id;
        // The entry never runs out by date; the real end of a pack comes from EndDate.
        entry.endDateTimeUtcTicks = DateTime::Max.Ticks();
        entry.enabled = true;
    }
    return packs;
}

StarterPackOffersController::StarterPackOffersController(ApplicationConfig<StarterPackOfferDataSet>& config)
    : ConsecutiveOffers(OfferType::StarterPackOffer, "StarterPackOffers", AnyTime(config.DataSet()), SwitchState::On, "StarterPackOffer"),
      data(config.DataSet()) {}

ConsecutiveOffers::Progress StarterPackOffersController::Saved() const {
    return ProgressOf(state.State().offers.OrNew().starterPackOffer.OrNew().currentOffer.OrNew());
}
void StarterPackOffersController::Clear() { state.State().offers->starterPackOffer->currentOffer = New<state::offers::StarterPackState>(); }
Values<std::string>& StarterPackOffersController::Showed() const {
    return state.State().offers.OrNew().starterPackOffer.OrNew().startedOffers;
}
bool StarterPackOffersController::IsForThisPlayer() const {
    return IsEnabled() && !data.IsEmpty() && state.State().offers.OrNew().starterPackOffer.OrNew().isNewUser;
}

/// One that fits comes before all later ones, also while none of its lots is for this player.
bool StarterPackOffersController::IsItsTurn(const std::string& packId) const {
    // With packs A, B and C in config order and A already showed, B gets its turn if its filter
    // passes, and C is refused at B. If B's filter fails, C is judged by its own filter. Whether
    // the asked pack itself was showed before is not tested here.
    for (const auto& [id, pack] : data.scheduleConfigs) {
        if (id == packId) return filters.Check(pack.filter);
        if (!Showed().Contains(id) && filters.Check(pack.filter)) return false;
    }
    return false;
}

ConsecutiveOffers::Lots StarterPackOffersController::LotsFor(const LiveopsConfigData& schedule) const {
    // Find cannot miss, because the schedule entries were built by AnyTime from the keys of this
    // same map.
    const StarterPackOfferScheduleConfig& pack = *data.scheduleConfigs.Find(schedule.id);
    Lots lots;
    // A tester skips both the new-player test and the order of packs.
    if (!isForTester && (!IsForThisPlayer() || !IsItsTurn(schedule.id))) return lots;
    // The search result is dereferenced untested; this rests on Check, which throws when a pack
    // names a lot that is not in lotConfigs.
    for (const std::string& id : pack.lots) lots.push_back(&*std::ranges::find(data.lotConfigs, id, &ConsecutiveOfferLotConfig::lotId));
    return lots;
}

DateTime StarterPackOffersController::EndDate() const {
    // A start at 10:00 with a duration of 48 ends at 10:00 two days later. Without a known pack
    // the result is the earliest date there is, so it reads as long over.
    return Pack() ? ToDateTime(Saved().startTime) + TimeSpan::FromHours(Pack()->duration) : DateTime::Min;
}

void StarterPackOffersController::MendSaved() {
    ConsecutiveOffers::MendSaved();
    // A start in the future, as after the clock was set back, would lengthen the pack: begun
    // "tomorrow" with 24 hours, it would last 48 from now. Moving the start to now leaves the full
    // duration and no more.
    if (ToDateTime(Saved().startTime) > time.DateTimeNowUtc()) SetTime(Saved().startTime, time.DateTimeNowUtc());
}

std::string StarterPackOffersController::CurrentLayout() const { return Pack() ? Pack()->slotLayout : ""; }

const ConsecutiveOfferContentInfo& StarterPackOffersController::ContentInfo() const {
    static const ConsecutiveOfferContentInfo usual;
    return Pack() ? Pack()->contentInfo : usual;
}

}
