#include "state/wallet/BuffController.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "messages/BuffState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "core/IStateProvider.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/LocksController.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

BuffController::BuffController() { Listen<&BuffController::OnOneSecondTick>(ticker.OnOneSecondTickOnlyLobby); }

BuffState& BuffController::GetBuffState(BuffName buff) const {
    BuffState& found = stateProvider.State().wallet.OrNew().buffs.OrNew(int(buff));
    found.name = buff;
    found.timer.OrNew();
    return found;
}

void BuffController::AddBuff(BuffName buff, int seconds) {
    if (seconds == 0) return;
    OffTimerData& timer = *GetBuffState(buff).timer;
    const DateTime now = time.DateTimeNowUtc();
    const TimeSpan length = TimeSpan::FromSeconds(seconds);
    if (seconds == InfiniteBuffValue) OffTimerDataUtils::StartInfiniteTimer(timer, now);
    else if (IsBuffActive(buff)) OffTimerDataUtils::IncreaseDelta(timer, length);
    else OffTimerDataUtils::StartTimer(timer, now, length);
    AnnounceTimer(buff);
    EventManager::Fire(Buff_HadSet{buff, IsBuffActive(buff)});
}

void BuffController::RemoveBuff(BuffName buff) {
    OffTimerDataUtils::Stop(*GetBuffState(buff).timer);
    AnnounceTimer(buff);
    EventManager::Fire(Buff_HadSet{buff, false});
    StateChangedEvent::Fire();
}

bool BuffController::IsBuffActive(BuffName buff) const {
    const OffTimerData& timer = *GetBuffState(buff).timer;
    return OffTimerDataUtils::IsActive(timer) && !OffTimerDataUtils::IsComplete(timer, time.DateTimeNowUtc());
}

bool BuffController::IsBuffAvailable(BuffName buff) const {
    if (buff == BuffName::None || locks->IsLocked(Format("{0}", buff))) return false;
    const LocationInfoRef hotel = progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr;
    return availability->DataSet().GetBuffAvailability(hotel ? hotel->Balance().Main.BuffsAvailability : "", buff);
}

TimeSpan BuffController::BuffTimer(BuffName buff) const {
    return OffTimerDataUtils::GetNextTickDelta(*GetBuffState(buff).timer, time.DateTimeNowUtc());
}

float BuffController::BuffFillRatio(BuffName buff) const {
    return OffTimerDataUtils::GetFillRatio(*GetBuffState(buff).timer, time.DateTimeNowUtc());
}

void BuffController::PostLoad() {
    for (const auto& [buff, id] : ItemIds::BuffItemIds()) AnnounceTimer(buff);
}

/// One that ends during a level is reported after it.
void BuffController::OnOneSecondTick() {
    const DateTime now = time.DateTimeNowUtc();
    for (const auto& [buff, id] : ItemIds::BuffItemIds()) {
        OffTimerData& timer = *GetBuffState(buff).timer;
        if (!OffTimerDataUtils::IsActive(timer) || OffTimerDataUtils::IsInfinite(timer)) continue;
        // A clock that was set back must not make it longer.
        if (OffTimerDataUtils::GetTimeSpent(timer, now) < TimeSpan()) RemoveBuff(buff);
        else {
            if (OffTimerDataUtils::TryComplete(timer, now)) EventManager::Fire(Buff_HadSet{buff, false});
            AnnounceTimer(buff);
        }
    }
}

void BuffController::AnnounceTimer(BuffName buff) const { EventManager::Fire(Buff_TimerChange{buff, IsBuffActive(buff), BuffTimer(buff)}); }

}
