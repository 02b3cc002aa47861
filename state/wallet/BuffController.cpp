/*
 * Keeps timed buffs in the saved state and fires events when they begin, change or end. A buff
 * lives in the wallet or, if the settings list it as a hotel buff, in the saved state of one
 * hotel. Adding, removing and the one-second tick share one lookup that creates a missing entry,
 * so answers given without a hotel name can change when the player moves. Remaining time is
 * measured against the UTC time of TimeController.
 */
#include "state/wallet/BuffController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/BuffState.h"
#include "messages/BuffsState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersDataSet.h"
#include "state/wallet/CashData.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

BuffController::BuffController() { Listen<&BuffController::OnOneSecondTick>(ticker.OnOneSecondTickOnlyLobby); }

// Creates a missing entry and a missing timer, so callers may dereference the timer. Even a mere
// question thus adds an idle buff to the state.
static BuffState& FindBuff(RecordMap<std::int32_t, BuffState>& buffs, BuffName buff) {
    BuffState& found = buffs.OrNew(int(buff));
    found.name = buff;
    found.timer.OrNew();
    return found;
}

// Null when the region is not saved or the index lies outside its locations: with two of them, 0
// and 1 are found, 2 and -1 are not.
static LocationState* FindHotel(ProgressStrategy& branch, int region, int location) {
    RegionState* saved = branch.Progress().regionsMap.Find(region);
    return saved && location >= 0 && location < int(saved->locations.size()) ? &saved->locations[location] : nullptr;
}

// Until progress is ready each buff counts as the player's, so GetBuffState does not reach for a
// current hotel too early.
bool BuffController::IsHotelBuff(BuffName buff) const { return progress.IsReady() && settings->DataSet().IsHotelBuff(buff); }

/// Null for that of a hotel of which nothing is saved yet.
BuffState* BuffController::GetBuffState(BuffName buff) const {
    if (!IsHotelBuff(buff)) return &FindBuff(stateProvider.State().wallet.OrNew().buffs, buff);
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    LocationState* hotel = FindHotel(progress.CurrentProgress(), level.region, level.location);
    return hotel ? &FindBuff(hotel->buffs, buff) : nullptr;
}

BuffState* BuffController::GetBuffStateFromHotel(BuffName buff, std::string_view branch, std::string_view hotel) const {
    if (!IsHotelBuff(buff)) return Log::Error("It is not hotel buff: {0}", buff), nullptr;
    const LocationInfoRef info = hotels->GetLocationInfo(branch, hotel, "GetBuffStateFromHotel");
    if (!info) return nullptr;
    LocationState* saved = FindHotel(*progress[branch], info->Main.RegionIndex, info->Main.LocationIndex);
    return saved ? &FindBuff(saved->buffs, buff) : nullptr;
}

void BuffController::AddBuff(BuffName buff, int seconds) {
    if (BuffState* state = GetBuffState(buff)) Add(*state, seconds);
    else Log::Error("The buff {0} has no hotel in which it could begin", buff);
}

bool BuffController::AddBuff(BuffName buff, std::string_view branch, std::string_view hotel, int seconds) {
    BuffState* state = GetBuffStateFromHotel(buff, branch, hotel);
    if (!state) return Log::Error("The buff {0} could not begin in the hotel '{1}'", buff, hotel), false;
    Add(*state, seconds);
    return true;
}

// Zero seconds change nothing and fire nothing. The infinite value is tested before the running
// timer, or a running buff would just grow by INT32_MAX seconds. A buff with 20 seconds left that
// gets 60 more has 80 left; an ended one starts anew from now.
void BuffController::Add(BuffState& buff, int seconds) {
    if (seconds == 0) return;
    OffTimerData& timer = *buff.timer;
    const DateTime now = time.DateTimeNowUtc();
    const TimeSpan length = TimeSpan::FromSeconds(seconds);
    if (seconds == InfiniteBuffValue) OffTimerDataUtils::StartInfiniteTimer(timer, now);
    else if (IsActive(&buff)) OffTimerDataUtils::IncreaseDelta(timer, length);
    else OffTimerDataUtils::StartTimer(timer, now, length);
    // Handlers run inside the events, so the name is copied first and the reference is not read
    // once the timer event is built.
    const BuffName name = buff.name;
    AnnounceTimer(name, &buff);
    // Asked anew for the place where the player is, which may not be the hotel that got the time.
    EventManager::Fire(Buff_HadSet{name, IsBuffActive(name)});
}

void BuffController::RemoveBuff(BuffName buff) {
    BuffState* state = GetBuffState(buff);
    if (!state) return;
    OffTimerDataUtils::Stop(*state->timer);
    AnnounceTimer(buff, state);
    EventManager::Fire(Buff_HadSet{buff, false});
    StateChangedEvent::Fire();
}

// For an infinite buff the amount only says whether it is given: 1 becomes InfiniteBuffValue,
// while 0 or less is returned unchanged.
int BuffController::GetBuffCount(const CashData& record, BuffName buff) const {
    const int seconds = record.GetBuff(buff);
    return seconds > 0 && settings->DataSet().IsBuffInfinite(buff) ? InfiniteBuffValue : seconds;
}

// A timer that has run out counts as inactive at once, even before a tick completes it.
bool BuffController::IsActive(const BuffState* buff) const {
    return buff && buff->timer && OffTimerDataUtils::IsActive(*buff->timer) &&
           !OffTimerDataUtils::IsComplete(*buff->timer, time.DateTimeNowUtc());
}

bool BuffController::IsBuffActive(BuffName buff) const { return IsActive(GetBuffState(buff)); }

bool BuffController::IsTutorPassed(const std::string& tutorId) const {
    return stateProvider.State().buffs.OrNew().passedTutors.Contains(tutorId);
}
void BuffController::SetTutorPassed(const std::string& tutorId) {
    if (IsTutorPassed(tutorId)) return;
    // IsTutorPassed has already created the buffs record, so the arrow has something to point to.
    stateProvider.State().buffs->passedTutors.Add(tutorId);
    StateChangedEvent::Fire();
}

// A hotel buff counts once for each hotel of the current progress in which it runs: one running in
// two hotels adds 2.
int BuffController::GetActiveBuffsCount() const {
    int count = 0;
    for (const auto& [buff, id] : ItemIds::BuffItemIds()) {
        if (!IsHotelBuff(buff)) count += IsBuffActive(buff);
        else
            for (auto [index, region] : progress.CurrentProgress().Progress().regionsMap)
                for (LocationState& hotel : region.locations) count += IsActive(hotel.buffs.Find(int(buff)));
    }
    return count;
}

bool BuffController::IsBuffAvailable(BuffName buff) const {
    if (buff == BuffName::None || locks->IsLocked(Format("{0}", buff))) return false;
    const LocationInfoRef hotel = progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr;
    return availability->DataSet().GetBuffAvailability(hotel ? hotel->Balance().Main.BuffsAvailability : "", buff);
}

TimeSpan BuffController::TimeLeft(const BuffState* buff) const {
    return buff ? OffTimerDataUtils::GetNextTickDelta(*buff->timer, time.DateTimeNowUtc()) : TimeSpan();
}

TimeSpan BuffController::BuffTimer(BuffName buff) const { return TimeLeft(GetBuffState(buff)); }

TimeSpan BuffController::BuffTimer(BuffName buff, std::string_view branch, std::string_view hotel) const {
    return TimeLeft(GetBuffStateFromHotel(buff, branch, hotel));
}

void BuffController::PostLoad() {
    for (const auto& [buff, id] : ItemIds::BuffItemIds()) AnnounceTimer(buff, GetBuffState(buff));
}

/// One that ends during a level is reported after it, one of another hotel never: there nobody looks at it.
void BuffController::OnOneSecondTick() {
    const DateTime now = time.DateTimeNowUtc();
    for (const auto& [buff, id] : ItemIds::BuffItemIds()) {
        BuffState* state = GetBuffState(buff);
        if (!state || !OffTimerDataUtils::IsActive(*state->timer) || OffTimerDataUtils::IsInfinite(*state->timer)) continue;
        // Comes before TryComplete, so that the end is judged on a timer already adapted to a
        // clock that was moved.
        if (OffTimerDataUtils::KeepPace(*state->timer, now)) StateChangedEvent::Fire();
        if (OffTimerDataUtils::TryComplete(*state->timer, now)) EventManager::Fire(Buff_HadSet{buff, false});
        // Looked up again, because handlers of the events above may have changed the state or
        // moved the player.
        AnnounceTimer(buff, GetBuffState(buff));
    }
}

void BuffController::AnnounceTimer(BuffName buff, const BuffState* state) const {
    EventManager::Fire(Buff_TimerChange{buff, IsActive(state), TimeLeft(state)});
}

}
