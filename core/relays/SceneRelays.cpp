#include "core/relays/SceneRelays.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/relays/GameObjectFilter.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/progression/IProgressControllerFacade.h"

namespace velmora {

static const Installer installer("SceneRelays", [](Container&) {
    ComponentTypes::Add<GlobalCustomEvent, EventOnMouseDown, LevelReachedConditionalEvent>();
    ComponentTypes::Add<TriggerBody, OnTriggerEnterEvent, OnTriggerExitEvent, FilterChosenGameObjects>();
});

void GlobalCustomEvent::OnCreate() { Listen<&GlobalCustomEvent::OnEvent>(); }

void GlobalCustomEvent::OnEvent(const CustomEvent& event) {
    if (!eventId.empty() && event.id == eventId) Invoke(onCustomEvent, *node);
}

void LevelReachedConditionalEvent::OnCreate() { Listen<Level_Out, &LevelReachedConditionalEvent::Check>(); }

bool LevelReachedConditionalEvent::IsConditionSatisfied() const {
    return progress.CurrentProgress().CurrentLevelId().level >= minLevel - 1;
}

void LevelReachedConditionalEvent::Check() {
    bool isSatisfied = IsConditionSatisfied();
    if (std::exchange(wasConditionSatisfied, isSatisfied) == isSatisfied) return;
    Invoke(isSatisfied ? becameTrue : becameFalse, *node);
}

}
