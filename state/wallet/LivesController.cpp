/*
 * Counts the player's lives in the saved state and gives them back by a timer. Init fills a new
 * save, and Update turns passed intervals into lives while no level is played. DropLive remembers
 * the number before a level, so that RestoreDroppedLive can return one life once. Changes to the
 * number go through SetLives, which announces them and marks the state as changed.
 */
#include "state/wallet/LivesController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "messages/LivesState.h"
#include "messages/PlayerState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/configs/LocksController.h"
#include <algorithm>

namespace velmora {

static constexpr int NeverSet = -1;

LivesController::LivesController() { Listen<&LivesController::OnBuffTimer>(); }

// Creates the missing parts on first access, even from const methods, so callers can rely on a
// timer being there. The negative mark lasts until Init replaces it.
state::lives::LivesState& LivesController::State() const {
    auto& lives = stateProvider.State().lives;
    if (!lives) lives.OrNew().lives = NeverSet;
    lives->liveTimer.OrNew();
    return *lives;
}

int LivesController::Lives() const { return State().lives; }
// With 5 usual lives, who has 7 has a maximum of 7 and counts as full; after one is lost it is 6.
int LivesController::MaxLives() const { return std::max(UsualLives(), Lives()); }

// The added functions are asked at each call, so a raise can come and go without a notice.
int LivesController::UsualLives() const {
    int lives = GeneralConfigs::MaxLives;
    for (const auto& more : moreLives) lives += more();
    return lives;
}

TimeSpan LivesController::MaxLiveTimer() { return TimeSpan::FromSeconds(GeneralConfigs::LiveRestoreTime); }
TimeSpan LivesController::LiveTimer() const {
    return IsMaxLives() ? TimeSpan() : OffTimerDataUtils::GetTimeLeft(*State().liveTimer, time.DateTimeNowUtc());
}

bool LivesController::CanNotManageLiveDropping() const { return locks.IsLocked("MainMenu"); }

void LivesController::Init() {
    if (Lives() < 0) State().lives = MaxLives();
    Announce();
}

void LivesController::Update() {
    if (ticker.IsLevelPlayed()) return;
    OffTimerData& timer = *State().liveTimer;
    // A clock that was set back must not keep the player waiting until it gets there again.
    bool isWaiting = OffTimerDataUtils::IsActive(timer) && LiveTimer() <= MaxLiveTimer();
    // Covers a timer that never ran as well as one with more left than a whole interval.
    if (!IsMaxLives() && !isWaiting) OffTimerDataUtils::StartTimer(timer, time.DateTimeNowUtc(), MaxLiveTimer());
    // Counts the whole intervals passed and moves the start on by them, so a part of an interval
    // is kept: 65 minutes at 30 each give 2 lives and leave 25 minutes to the next.
    std::int64_t restored = OffTimerDataUtils::CheckTicksAndRewindStartDate(timer, time.DateTimeNowUtc());
    if (restored > 0) SetLives(std::min<std::int64_t>(Lives() + restored, MaxLives()));
    else EventManager::Fire(Lives_TimerChange{LiveTimer()});
}

void LivesController::DropLive() {
    // Cleared first, so that a level which costs nothing gives nothing back when won.
    livesBeforeDrop = -1;
    if (CanNotManageLiveDropping() || isImmortal) return;
    // A wait begins with the first life lost from a full number. Later losses leave it running, or
    // each would put off the next life. This must come before SetLives, while the number is still
    // full.
    if (IsMaxLives()) OffTimerDataUtils::StartTimer(*State().liveTimer, time.DateTimeNowUtc(), MaxLiveTimer());
    livesBeforeDrop = Lives();
    if (Lives() <= 1) analytics.SendEvent("energy_depleted");
    SetLives(std::max(Lives() - 1, 0));
}

void LivesController::RestoreDroppedLive() {
    if (CanNotManageLiveDropping() || livesBeforeDrop < 0) return;
    // Who had more than the usual number gets back to that.
    int most = std::max(UsualLives(), std::exchange(livesBeforeDrop, -1));
    if (Lives() < most) SetLives(Lives() + 1);
}

void LivesController::AddLives(int count) {
    // Added in 64 bits, since a huge count would overflow an int before the limit applies.
    if (count > 0 && !IsMaxLives()) SetLives(std::min<std::int64_t>(std::int64_t(Lives()) + count, MaxLives()));
}

void LivesController::RestoreAllLives() {
    OffTimerDataUtils::Stop(*State().liveTimer);
    SetLives(MaxLives());
}

void LivesController::SetLives(std::int64_t count) {
    State().lives = int(count);
    Announce();
    StateChangedEvent::Fire();
}

void LivesController::OnBuffTimer(const Buff_TimerChange& event) {
    if (event.Name != BuffName::Immortality) return;
    // The flag is stored in any case, but lives are refilled just when it turns from off to on.
    // Repeated events and the end of the buff leave the number alone.
    if (!std::exchange(isImmortal, event.IsAvailable) && isImmortal && !IsMaxLives()) RestoreAllLives();
}

void LivesController::Announce() {
    EventManager::Fire(Lives_CountChange{Lives()});
    EventManager::Fire(Lives_TimerChange{LiveTimer()});
}

}
