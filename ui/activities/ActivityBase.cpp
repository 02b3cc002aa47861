/*
 * Looks again at whether to show whenever a window has closed, from being enabled until being
 * disabled.
 */
#include "ui/activities/ActivityBase.h"
#include "core/events/WindowEvents.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

void ActivityBase::OnEnabledActivity() {
    Watch<Window_Hide>();
    UpdateShowStateActivity();
}

void ActivityBase::OnDisabledActivity() {
    // Emptied before the calls, so disabling twice ends nothing twice.
    for (const std::function<void()>& end : std::exchange(watched, {})) end();
}

bool ActivityBase::CanImmediateRun() { return windows.IsFree(); }

}
