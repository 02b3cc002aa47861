/*
 * Keeps the real time in whole seconds and adds up the spans in which the player was away. Lost
 * focus and a pause feed the same mark, lastUnfocusTime, so time in which both hold is counted
 * once.
 */
#include "core/time/GameTimeProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "engine/time/Clock.h"

namespace velmora {

GameTimeProvider::GameTimeProvider() {
    UpdateTime();
    Listen<&GameTimeProvider::UpdateTime>(ticker.OnOneSecondTickUnscaled);
    Listen<&GameTimeProvider::OnFocus>();
    Listen<&GameTimeProvider::OnPause>();
}

void GameTimeProvider::UpdateTime() { timeSinceStartup = int(Clock::RealNow()); }
void GameTimeProvider::OnFocus(const State_AppFocus& event) { HandleApplicationStateChange(event.Focus); }
void GameTimeProvider::OnPause(const Game_Paused& event) { HandleApplicationStateChange(!event.isPaused); }

void GameTimeProvider::HandleApplicationStateChange(bool isPlaying) {
    UpdateTime();
    // Only the first departure sets the mark: with focus lost at 100 and a pause at 150, a return
    // at 220 adds 120.
    if (!isPlaying && lastUnfocusTime < 0) lastUnfocusTime = timeSinceStartup;
    if (!isPlaying || lastUnfocusTime < 0) return;
    totalPausedTime += timeSinceStartup - lastUnfocusTime;
    lastUnfocusTime = -1;
}

}
