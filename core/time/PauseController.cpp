#include "core/time/PauseController.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/time/Clock.h"

namespace velmora {

void PauseController::PauseBy(Object& holder) {
    holders.push_back(&holder);
    Clock::SetScale(0);
    if (holders.size() == 1) EventManager::Fire(Game_Paused{true});
}

void PauseController::UnpauseBy(Object& holder) {
    bool wasPaused = IsPaused();
    std::erase(holders, Ref<Object>(&holder));
    if (!IsPaused()) End(wasPaused);
}

void PauseController::UnpauseAll() {
    bool wasPaused = IsPaused();
    holders.clear();
    End(wasPaused);
}

void PauseController::End(bool wasPaused) {
    Clock::SetScale(1);
    if (wasPaused) EventManager::Fire(Game_Paused{false});
}

}
