/*
 * Registers the time services with the container through static Installer objects, each of which
 * pairs a name with a function that adds singletons and the interfaces they serve.
 */
#include "core/Installer.h"
#include "core/time/GameTimeProvider.h"
#include "core/time/PauseController.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer gameTime("GameTimeProvider", [](Container& c) { c.Single<GameTimeProvider>().As<IGameTimeProvider>(); });
static const Installer pause("PauseController", [](Container& c) { c.Single<PauseController>().As<IStateControllerInterface>(); });
static const Installer ticker("Ticker", [](Container& c) { c.Single<Ticker>().As<ITickable>(); });
// The controller and its data provider share one installer, so neither is registered without the
// other.
static const Installer timeController("TimeControllerInstaller", [](Container& c) {
    c.Single<TimeControllerDataProvider>();
    c.Single<TimeController>().As<IStateControllerInterface>();
});

}
