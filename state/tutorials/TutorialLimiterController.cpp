/*
 * Decides whether an event's lesson is given in full or short. Load compares the player's absence
 * with each event's limit, clears the completed marks that have run out and collects the rest in
 * `shortOnes`, from which questions are answered. Completing a lesson updates both that set and
 * the saved marks.
 */
#include "state/tutorials/TutorialLimiterController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerState.h"
#include "messages/TutorialLimiter.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/stats/PlayerSessionsInfoProvider.h"

namespace velmora {

static const SettingsEntry<TutorialLimiterDataSet> settings("TutorialLimiter");
static const Installer tutorialLimiterInstaller("TutorialLimiterInstaller", [](Container& c) {
    c.Single<TutorialLimiterController>().As<IStateControllerInterface>();
});

/// He was away since the game last ran. That is noted only every few minutes, and was not at all in an old save.
Task<> TutorialLimiterController::Load() {
    const Shared<state::player_return::PlayerReturnState>& saved = state.State().playerReturn;
    const DateTime lastExit = saved ? ToDateTime(saved->lastExitDate) : DateTime::Min;   // read before it is noted anew
    co_await time.WaitPersistedDataLoaded();
    // The later of the two times counts: with an exit noted on day 3 and a session begun on day 5,
    // the absence runs from day 5.
    const TimeSpan absence = time.DateTimeNowUtc() - std::max(lastExit, sessions.LastSessionsStartTime());
    auto& completed = state.State().tutorialLimiter.OrNew().completedEventTutorialStates;
    shortOnes.clear();
    for (const auto& [event, limits] : config.DataSet().tutorialLimitationDataCollection)
        for (TutorialId id : limits.Tutorials) {
            bool* isCompleted = completed.Find(int(id));
            // An absence of exactly the limit is already long enough. The mark is cleared in the
            // save, so the lesson stays a full one until it is completed again, however short the
            // next absence.
            if (isCompleted && TimeSpan(limits.TimeOutOffGameLong) <= absence) *isCompleted = false;
            if (isCompleted && *isCompleted) shortOnes.insert(id);
        }
    isInited = true;
    StateChangedEvent::Fire();
}

Task<TutorialState> TutorialLimiterController::GetTutorialState(TutorialId id) {
    // Before Load is through, `shortOnes` would make every lesson look new.
    co_await Until([this] { return isInited; });
    co_return shortOnes.contains(id) ? TutorialState::ShortTutorial : TutorialState::FullTutorial;
}

void TutorialLimiterController::SetTutorialCompleted(TutorialId id) {
    shortOnes.insert(id);
    state.State().tutorialLimiter.OrNew().completedEventTutorialStates.Set(int(id), true);
    StateChangedEvent::Fire();
}

}
