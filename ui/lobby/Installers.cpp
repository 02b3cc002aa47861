/*
 * Registers the lobby's activity blockers and the play button's provider and animation as single
 * objects; the animation also counts as a LobbyStep.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/PlayButtonAnimationActivity.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"

namespace velmora {

static const Installer blockers("ActivityBlockers", [](Container& c) { c.Single<ActivityBlockers>(); });
static const Installer playButton("PlayButtonWidgetInstaller", [](Container& c) {
    c.Single<PlayButtonWidgetControllerProvider>();
    c.Single<PlayButtonAnimationActivity>().As<LobbyStep>();
});

}
