/*
 * Notes when this run of the game began and hands on the start of the one before, which the saved
 * state carries from run to run. This happens once, at construction, and finishes only after the
 * persisted time data has loaded.
 */
#include "state/stats/PlayerSessionsInfoProvider.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "messages/PlayerSessionsProfileData.h"
#include "messages/PlayerState.h"

namespace velmora {

PlayerSessionsInfoProvider::PlayerSessionsInfoProvider() {
    Listen<Game_MainMenuControllerEnabled, &PlayerSessionsInfoProvider::OnLobbyOpened>();
    UpdateSession();
}

Task<> PlayerSessionsInfoProvider::UpdateSession() {
    co_await time.WaitPersistedDataLoaded();
    auto& saved = stateProvider.State().sessionsProfileData.OrNew();
    currentSessionStartTime = time.DateTimeNowUtc();
    // Must be read before the next line replaces it with the start of this session.
    lastSessionsStartTime = DateTime(saved.lastSessionStartTicks);
    saved.lastSessionStartTicks = currentSessionStartTime.Ticks();
    StateChangedEvent::Fire();
}

// The clock is asked at each call, so the answer can change to true when midnight UTC passes
// during a session.
bool PlayerSessionsInfoProvider::IsFirstSessionToday() const { return time.DateTimeNowUtc().Date() != lastSessionsStartTime.Date(); }

}
