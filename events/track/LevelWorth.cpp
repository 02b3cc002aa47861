/*
 * Asks the rule as a level starts and, if positive, reports that worth once through OnWon or
 * OnLost at its end.
 */
#include "events/track/LevelWorth.h"
#include "core/events/LevelEvents.h"
#include <utility>

namespace velmora {

LevelWorth::LevelWorth(std::function<int(const Level_Started&)> rule) : rule(std::move(rule)) {
    Listen<&LevelWorth::OnLevelStarted>();
    Listen<&LevelWorth::OnLevelEnd>();
}

void LevelWorth::OnLevelEnd(const Level_End& level) {
    if (const int ended = std::exchange(worth, 0); ended > 0) (level.Win ? OnWon : OnLost)(ended);
}

}
