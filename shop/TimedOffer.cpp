/*
 * Runs the life of a dated offer that exists once at a time, on the save fields its subclass
 * provides. TryBegin takes up an interrupted record or begins an occurrence that has not been
 * showed; Finish clears it, and keeps a copy if its time was over. That copy lets the offer
 * continue if its dates come round again.
 */
#include "shop/TimedOffer.h"
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

using state::offers::InterruptedOffer;

static constexpr int MostShowed = 100, MostPassed = 2;

// Without an occurrence the date is Min, so it compares as long past.
DateTime TimedOffer::EndDate() const {
    if (!Schedule()) return DateTime::Min;
    return Schedule()->IsAlways() ? DateTime::Max : Schedule()->EndDateTimeUtc();
}

DateTime TimedOffer::NextScheduledOfferStartTimeUtc() const {
    DateTime next = DateTime::Max;
    for (const LiveopsConfigData* one : schedule.GetSchedules(progress[HotelsId::CoreHotelId]->CurrentLevelId()))
        if (one->StartDateTimeUtc() > time.DateTimeNowUtc()) next = std::min(next, one->StartDateTimeUtc());
    return next;
}

std::vector<DatedOffers::Begun> TimedOffer::AllBegun() const {
    if (ScheduleId().empty()) return {};
    return {{ScheduleId(), EndDate(), IsOver(), MustStay()}};
}

bool TimedOffer::TryBegin(const LiveopsConfigData& next) {
    // Resume comes first and ignores Showed: an interrupted occurrence may return although it is
    // noted there, while a new one may not.
    return ScheduleId().empty() && (Resume(next.id) || (!Showed().Contains(next.id) && Begin(next)));
}

void TimedOffer::Finish(const std::string&, Ending ending) {
    // Must precede End, which clears the record and the id that are copied here.
    if (ending == Ending::TimeOver) PutAside();
    End();
    TellChange();
}

// A wrong clock

static List<InterruptedOffer>& Aside(IStateProvider& state) { return state.State().offers.OrNew().interruptedOffers; }

/// The clock may be wrong: when its dates are here again, it goes on with all that is in it.
void TimedOffer::PutAside() {
    // An offer that is always there has no dates that could return.
    if (!Record() || !Schedule() || Schedule()->IsAlways()) return;
    auto& aside = Aside(state);
    InterruptedOffer& added = aside.Add();
    added.kind = KindName();
    added.scheduleId = ScheduleId();
    added.record = Record()->ToBinary();
    // Counts only this kind's copies whose occurrence is gone or has ended. With MostPassed at 2,
    // a third one pushes out the first found; copies with an end still ahead are all kept.
    const auto hasPassed = [this](const InterruptedOffer& one) {
        const LiveopsConfigData* date = FindSchedule(one.scheduleId);
        return one.kind == KindName() && (!date || date->EndDateTimeUtc() <= time.DateTimeNowUtc());
    };
    while (std::ranges::count_if(aside, hasPassed) > MostPassed) aside.RemoveAt(aside.FindIndex(hasPassed));
}

bool TimedOffer::Resume(const std::string& scheduleId) {
    auto& aside = Aside(state);
    const int index = aside.FindIndex([&](const InterruptedOffer& one) { return one.kind == KindName() && one.scheduleId == scheduleId; });
    if (index < 0) return false;
    // Overwriting the record could bring back an older list, so the current one is copied first
    // and restored afterwards.
    const Values<std::string> showed = Showed();   // may be a part of the record
    Record()->OverwriteFrom(std::string(aside[index].record));
    Showed() = showed;
    aside.RemoveAt(index);
    return true;
}

void TimedOffer::NoteShowed(const std::string& scheduleId) {
    if (Showed().Contains(scheduleId)) return;
    Showed().Add(scheduleId);
    // The 101st id drops the one at the front, which was noted first.
    if (int(Showed().size()) > MostShowed) Showed().RemoveAt(0);
}

// For testers

void TimedOffer::DebugForget() {
    if (!ScheduleId().empty()) End();
    Showed().clear();
    const auto isOurs = [this](const InterruptedOffer& one) { return one.kind == KindName(); };
    // Searches anew after each removal, as the indexes behind it shift.
    for (int index; (index = Aside(state).FindIndex(isOurs)) >= 0;) Aside(state).RemoveAt(index);
    TellChange();
}

void TimedOffer::DebugRun(const std::string& scheduleId, TimeSpan length) {
    // Leaves no running id and no showed ones, either of which would make TryBegin refuse the
    // occurrence.
    DebugForget();
    isForTester = true;
    for (LiveopsConfigData& each : schedule.schedules) {
        each.enabled = each.id == scheduleId;
        each.unlockLevel = {};
        each.unlockConditions = {};
        // One second back, so that it has already begun when Step looks.
        each.startDateTimeUtcTicks = (time.DateTimeNowUtc() - TimeSpan::FromSeconds(1)).Ticks();
        each.endDateTimeUtcTicks = (time.DateTimeNowUtc() + length).Ticks();
    }
    Step();
}

}
