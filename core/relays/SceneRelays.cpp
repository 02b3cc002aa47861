/*
 * Makes the relay components known to scene data, and runs the calls of a GlobalCustomEvent when
 * its event is fired.
 */
#include "core/relays/SceneRelays.h"
#include "core/Installer.h"
#include "core/events/SceneEvents.h"
#include "core/relays/GameObjectFilter.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer sceneRelaysInstaller("SceneRelays", [](Container&) {
    ComponentTypes::Add<GlobalCustomEvent, EventOnMouseDown>();
    ComponentTypes::Add<TriggerBody, OnTriggerEnterEvent, OnTriggerExitEvent, FilterChosenGameObjects>();
});

void GlobalCustomEvent::OnCreate() { Listen<&GlobalCustomEvent::OnEvent>(); }

void GlobalCustomEvent::OnEvent(const CustomEvent& event) {
    // A relay without an id stays silent, even for an event whose id is empty too.
    if (!eventId.empty() && event.id == eventId) Invoke(onCustomEvent, *node);
}

}
