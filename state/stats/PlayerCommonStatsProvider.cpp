/*
 * Keeps a list of wins per UTC day in the saved state, with today as its last entry, and derives
 * the average from the entries before it. Init opens a new day when the date has changed; it runs
 * at construction, after each load and whenever the game regains focus. Level ends then add to the
 * last entry.
 */
#include "state/stats/PlayerCommonStatsProvider.h"
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerCommonStatsData.h"
#include "messages/PlayerState.h"
#include "state/stats/PlayerSessionsInfoProvider.h"
#include <numeric>

namespace velmora {

static const Installer playerSessionsInstaller("PlayerSessionsInstaller", [](Container& c) {
    c.Single<PlayerSessionsInfoProvider>();
    c.Single<PlayerCommonStatsProvider>();
    AtStart<PlayerSessionsInfoProvider, PlayerCommonStatsProvider>(c);
});

// Of entries kept, today's included.
static constexpr std::size_t AverageStatsCalculationDays = 10;

PlayerCommonStatsProvider::PlayerCommonStatsProvider() {
    Listen<State_Loaded, &PlayerCommonStatsProvider::OnStateLoaded>();
    Listen<&PlayerCommonStatsProvider::OnLevelEnd>();
    Listen<&PlayerCommonStatsProvider::OnAppFocus>();
    // Can finish within the constructor if the time data is already there. OnInitialized has then
    // fired before anyone could subscribe, so check IsInitialized first.
    Init();
}

Task<> PlayerCommonStatsProvider::Init() {
    co_await time.WaitPersistedDataLoaded();
    auto& stats = stateProvider.State().commonStats.OrNew();
    auto& wins = stats.winsPerDayData;
    const DateTime now = time.DateTimeNowUtc();
    const bool isNewDay = wins.empty() || now.Date() != DateTime(stats.lastInitDate).Date();
    const int days = int(wins.size()) - (isNewDay ? 0 : 1);
    // Whole division: 3 to 12 wins on ten days give 75 / 10 = 7. On a new day all the stored
    // entries are past ones, hence this comes before today's 0 is added and the oldest dropped. A
    // later run on that day has only nine past entries.
    averageWinsPerDay = days < 1 ? 0 : float(std::accumulate(wins.begin(), wins.begin() + days, 0) / days);
    if (isNewDay) wins.Add(0);
    if (wins.size() > AverageStatsCalculationDays) wins.RemoveAt(0);
    stats.lastInitDate = now.Ticks();
    StateChangedEvent::Fire();
    if (!std::exchange(isInitialized, true)) OnInitialized();
}

void PlayerCommonStatsProvider::DebugSetAverageWinsPerDay(int wins) {
    auto& days = stateProvider.State().commonStats.OrNew().winsPerDayData;
    // With today alone there is no past day to average. Setting 5 on [2] gives [5, 5], and Init
    // finds one past day of 5.
    if (days.size() < 2) days.Add(wins);
    for (std::int32_t& day : days) day = wins;
    Init();
}

bool PlayerCommonStatsProvider::IsPayingUser() const {
    return stateProvider.State().offers && stateProvider.State().offers->currentPlayerTier > 0;
}

void PlayerCommonStatsProvider::OnLevelEnd(const Level_End& event) {
    auto& wins = stateProvider.State().commonStats.OrNew().winsPerDayData;
    // Empty means that Init has not yet opened a day, and the win is not counted.
    if (!event.Win || wins.empty()) return;
    ++wins.back();
    StateChangedEvent::Fire();
}

void PlayerCommonStatsProvider::OnAppFocus(const State_AppFocus& event) {
    if (event.Focus) Init();
}

}
