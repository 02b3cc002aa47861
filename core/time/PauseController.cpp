/*
 * Holds the clock at scale 0 as long as its list of holders has entries. Game_Paused is fired only
 * when the list stops or starts being empty, not for each holder. A watching task ends the pause
 * if the holders that remain have all been destroyed.
 */
#include "core/time/PauseController.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/time/Clock.h"
#include <algorithm>

namespace velmora {

void PauseController::PauseBy(Object& holder) {
    holders.push_back(&holder);
    Clock::SetScale(0);
    // One task watches for all holders, so another is started only when the last has finished.
    if (watching.IsDone()) watching = EndWithHolders();
    if (holders.size() == 1) EventManager::Fire(Game_Paused{true});
}

/// Who was destroyed can't let go any more.
Task<> PauseController::EndWithHolders() {
    co_await Until([this] { return std::ranges::none_of(holders, &Ref<Object>::operator bool); });
    // The wait also ends when the list is empty, and then the pause is over already.
    if (IsPaused()) UnpauseAll();
}

void PauseController::UnpauseBy(Object& holder) {
    bool wasPaused = IsPaused();
    // Removes each entry of this holder, and those of destroyed ones, which would otherwise keep
    // the pause going.
    std::erase_if(holders, [&](const Ref<Object>& other) { return !other || &*other == &holder; });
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
