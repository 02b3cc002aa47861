#include "state/tutorials/TutorialLimiterController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/TutorialLimiter.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/stats/PlayerSessionsInfoProvider.h"

namespace velmora {

static const SettingsEntry<TutorialLimiterDataSet> settings("TutorialLimiter");
static const Installer installer("TutorialLimiterInstaller",
                                 [](Container& c) { c.Single<TutorialLimiterController>().As<IStateControllerInterface>(); });

Task<> TutorialLimiterController::Load() {
    co_await time.WaitPersistedDataLoaded();
    const TimeSpan absence = time.DateTimeNowUtc() - sessions.LastSessionsStartTime();
    auto& completed = state.State().tutorialLimiter.OrNew().completedEventTutorialStates;
    shortOnes.clear();
    for (const auto& [event, limits] : config.DataSet().tutorialLimitationDataCollection)
        for (TutorialId id : limits.Tutorials) {
            bool* isCompleted = completed.Find(int(id));
            if (isCompleted && TimeSpan(limits.TimeOutOffGameLong) <= absence) *isCompleted = false;
            if (isCompleted && *isCompleted) shortOnes.insert(id);
        }
    isInited = true;
    StateChangedEvent::Fire();
}

Task<TutorialState> TutorialLimiterController::GetTutorialState(TutorialId id) {
    co_await Until([this] { return isInited; });
    co_return shortOnes.contains(id) ? TutorialState::ShortTutorial : TutorialState::FullTutorial;
}

void TutorialLimiterController::SetTutorialCompleted(TutorialId id) {
    shortOnes.insert(id);
    state.State().tutorialLimiter.OrNew().completedEventTutorialStates.Set(int(id), true);
    StateChangedEvent::Fire();
}

}
