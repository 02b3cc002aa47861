/*
 * Looks through the lessons below its node and plays those that can be shown, one after the other.
 * A round starts when the component is enabled and at each TutorialEnd, unless one is running or
 * the tutor screen is in use.
 */
#include "meta/lessons/PlayWindowExternalTutorial.h"
#include "core/events/TutorialEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

template struct Components<PlayWindowExternalTutorialController>;

void PlayWindowExternalTutorialController::OnEnable() {
    Listen<TutorialEnd, &PlayWindowExternalTutorialController::TutorialEndHandler>();
    Run(TryPlayTutorials());
}

Task<> PlayWindowExternalTutorialController::TryPlayTutorials() {
    if (tutorialInProgress || !screen || screen->IsShown()) co_return;
    tutorialInProgress = true;
    // Frees the next round however this one ends. Until then a TutorialEnd fired by one of these
    // lessons starts no second round.
    AtEnd ended([this] { tutorialInProgress = false; });
    for (const Ref<PlayWindowExternalTutorialBase>& tutorial : node->FindAll<PlayWindowExternalTutorialBase>()) try {
            if (tutorial && tutorial->CheckCanBeShowed()) co_await tutorial->Play();
        } catch (const std::exception&) { Log::Exception(); }   // the others have their turn
}

}
