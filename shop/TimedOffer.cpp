#include "shop/TimedOffer.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "shop/Audience.h"
#include "shop/purchases/PurchasesController.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

static constexpr int MostShowed = 100;

TimedOffer::TimedOffer(OfferType type, std::string remoteKey, EventSchedule schedule, SwitchState otherwise, std::string featureKey)
    : type(type), schedule(std::move(schedule)), remote(std::move(remoteKey), otherwise, std::move(featureKey)) {
    Ticker& ticker = Inject();
    Listen<&TimedOffer::Step>(ticker.OnOneSecondTickOnlyLobby);
    remote.Ask();
}

const LiveopsConfigData* TimedOffer::FindSchedule(std::string_view id) const {
    const auto found = std::ranges::find(schedule.schedules, id, &LiveopsConfigData::id);
    return id.empty() || found == schedule.schedules.end() ? nullptr : &*found;
}

const LiveopsConfigData* TimedOffer::Schedule() const { return FindSchedule(ScheduleId()); }

static bool IsAlwaysThere(const LiveopsConfigData& event) { return event.startDateTimeUtcTicks == 0 || event.endDateTimeUtcTicks == 0; }

DateTime TimedOffer::EndDate() const {
    if (!Schedule()) return DateTime::Min;
    return IsAlwaysThere(*Schedule()) ? DateTime::Max : Schedule()->EndDateTimeUtc();
}

bool TimedOffer::IsTimeOver() const { return time.DateTimeNowUtc() > EndDate(); }

void TimedOffer::Step() {
    const bool isOff = remote.State() == SwitchState::Off;
    if (!IsEnabled() && !isOff) return;
    if (!ScheduleId().empty()) {
        KeepWithinClock();
        if ((!isOff && !IsTimeOver() && !IsOver()) || MustStay()) return;
        End();
        StateChangedEvent::Fire();
        OnRunningChanged();
    }
    if (isOff || !TryBegin()) return;
    StateChangedEvent::Fire();
    OnRunningChanged();
}

std::vector<const LiveopsConfigData*> TimedOffer::UnlockedSchedules() const {
    return schedule.GetSchedules(progress[HotelsId::CoreHotelId]->CurrentLevelId());
}

DateTime TimedOffer::NextScheduledOfferStartTimeUtc() const {
    DateTime next = DateTime::Max;
    for (const LiveopsConfigData* one : UnlockedSchedules())
        if (one->StartDateTimeUtc() > time.DateTimeNowUtc()) next = std::min(next, one->StartDateTimeUtc());
    return next;
}

std::vector<const LiveopsConfigData*> TimedOffer::OpenSchedules() const {
    const DateTime now = time.DateTimeNowUtc();
    std::vector<const LiveopsConfigData*> open = UnlockedSchedules();
    std::erase_if(open, [&](const LiveopsConfigData* one) {
        const bool isNow = IsAlwaysThere(*one) || (one->StartDateTimeUtc() < now && now < one->EndDateTimeUtc());
        return !isNow || !filters.Fits({}, one->unlockConditions);
    });
    return open;
}

bool TimedOffer::TryBegin() {
    for (const LiveopsConfigData* next : OpenSchedules())
        if (!Showed().Contains(next->id) && Begin(*next)) return true;
    return false;
}

void TimedOffer::DebugForget() {
    if (!ScheduleId().empty()) End();
    Showed().clear();
    StateChangedEvent::Fire();
    OnRunningChanged();
}

void TimedOffer::DebugRun(const std::string& scheduleId, TimeSpan length) {
    DebugForget();
    isForTester = true;
    for (LiveopsConfigData& each : schedule.schedules) {
        each.enabled = each.id == scheduleId;
        each.unlockLevel = {};
        each.unlockConditions = {};
        each.startDateTimeUtcTicks = (time.DateTimeNowUtc() - TimeSpan::FromSeconds(1)).Ticks();
        each.endDateTimeUtcTicks = (time.DateTimeNowUtc() + length).Ticks();
    }
    Step();
}

void TimedOffer::NoteShowed(const std::string& scheduleId) {
    Showed().Add(scheduleId);
    if (int(Showed().size()) > MostShowed) Showed().RemoveAt(0);
}

}
