/*
 * Makes the helper during installation, since it listens only once it exists; its lazy scene
 * loader may be bound later.
 */
#include "core/EventHelper.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer eventHelperInstaller("EventHelper", [](Container& container) {
    container.Single<EventHelper>();
    container.Get<EventHelper>();
});

EventHelper::EventHelper() { Listen<System_Reload, &EventHelper::OnReload>(); }

}
