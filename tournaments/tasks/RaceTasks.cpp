/*
 * Builds the race's task controller from the race contest, its place in the saved player state and
 * its own config, and registers it. The shared installer registers the picture provider and the
 * transition controller; the race installer adds the task controller and a resolver that holds
 * nothing but a reference to it.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "tournaments/tasks/TournamentQuestTransitionController.h"

namespace velmora {

namespace {

// The type of the local reference tells Inject() what to find, so an argument list can ask for a
// service by type before the object has members of its own.
template <class T> T& Get() {
    T& found = Inject();
    return found;
}

/// Brings the race's tasks to life with the player's state.
struct RaceTournamentQuestResolver {
    RaceTournamentQuestController& tasks = Inject();
};

const Installer shared("TournamentQuestInstaller", [](Container& c) {
    c.Single<TournamentQuestContentProvider>();
    c.Single<TournamentQuestTransitionController>();
});
const Installer race("RaceTournamentQuestInstaller", [](Container& c) {
    c.Single<RaceTournamentQuestController>();
    c.Single<RaceTournamentQuestResolver>();
});

}

RaceTournamentQuestController::RaceTournamentQuestController()
    : TournamentQuestController(Get<RaceTournamentFacade>(),
                                {.saved = &PlayerState::raceTournamentQuestData,
                                 .file = PersistentDataFileName::RaceTournamentQuest,
                                 .extraTask = "RaceTournamentQuestResetPool",
                                 .change = "race_task_change",
                                 .endWithCalculation = false},
                                Get<ApplicationConfig<RaceTournamentQuestConfig>>().DataSet()) {}

}
