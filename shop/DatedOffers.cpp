/*
 * Runs the common cycle of offers that come at dates, while derived kinds decide how one is begun,
 * stored and ended. Each step mends the save, finishes what may go and then tries the open
 * schedules, so that a place freed in a step can be taken in the same one.
 */
#include "shop/DatedOffers.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "shop/Audience.h"
#include "state/GameState.h"
#include <algorithm>

namespace velmora {

DatedOffers::DatedOffers(OfferType type, std::string remoteKey, EventSchedule schedule, SwitchState otherwise, std::string featureKey)
    : type(type), schedule(std::move(schedule)), remote(std::move(remoteKey), otherwise, std::move(featureKey)) {
    Ticker& ticker = Inject();
    Listen<&DatedOffers::Step>(ticker.OnOneSecondTickOnlyLobby);
    remote.Ask();
}

const LiveopsConfigData* DatedOffers::FindSchedule(std::string_view id) const {
    return id.empty() ? nullptr : FindBy(schedule.schedules, id, &LiveopsConfigData::id);
}

std::vector<const LiveopsConfigData*> DatedOffers::OpenSchedules() const {
    std::vector<const LiveopsConfigData*> open;
    for (const LiveopsConfigData& date : schedule.schedules)
        if (filters.TakesPlace(date)) open.push_back(&date);
    return open;
}

bool DatedOffers::IsItsTime(std::string_view id, DateTime end) const {
    const LiveopsConfigData* date = FindSchedule(id);
    const DateTime now = time.DateTimeNowUtc();
    // The end itself no longer counts as running. A schedule that is always on skips the check of
    // its start, yet it still needs an end that lies ahead; an unknown id gives false.
    return date && (date->IsAlways() || date->StartDateTimeUtc() <= now) && now < end;
}

void DatedOffers::Step() {
    if (!game->ControllersPostLoaded()) return;   // what is owed may not be known yet
    const bool isOff = remote.State() == SwitchState::Off;
    // With a switch that is neither On nor Off, nothing is begun and nothing is ended.
    if (!IsEnabled() && !isOff) return;
    MendSaved();
    // AllBegun hands over its own list with copied ids, so Finish may change the save during the
    // loop.
    for (const Begun& each : AllBegun()) {
        if (each.mustStay) continue;
        if (isOff) Finish(each.id, Ending::SwitchedOff);
        else if (each.isOver) Finish(each.id, Ending::Over);
        else if (!IsItsTime(each.id, each.end)) Finish(each.id, Ending::TimeOver);
    }
    if (isOff) return;
    bool hasBegun = false;
    // The operator |= does not cut the evaluation short, so each open schedule gets its try even
    // after one has begun. The change is then told once for all of them.
    for (const LiveopsConfigData* next : OpenSchedules()) hasBegun |= TryBegin(*next);
    if (hasBegun) TellChange();
}

void DatedOffers::TellChange() {
    StateChangedEvent::Fire();
    OnRunningChanged();
}

}
