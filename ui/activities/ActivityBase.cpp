#include "ui/activities/ActivityBase.h"
#include "core/events/WindowEvents.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

void ActivityBase::OnEnabledActivity() {
    Listen<Window_Hide, &ActivityBase::OnWindowHide>();
    UpdateShowStateActivity();
}

void ActivityBase::OnDisabledActivity() { Ignore<Window_Hide, &ActivityBase::OnWindowHide>(); }

bool ActivityBase::CanImmediateRun() { return windows.IsFree(); }

}
