/*
 * Holds a queue of window kinds and offers an activity for the one in front. Running that activity
 * doesn't shorten the queue; the show event of a window of the front kind does. An entry whose
 * window never showed is therefore offered again.
 */
#include "ui/activities/ShowWindowsActivityBase.h"
#include "core/utils/EnumerableExtensions.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

ShowWindowsActivityBase::ShowWindowsActivityBase() { Listen<&ShowWindowsActivityBase::OnWindowShow>(); }

void ShowWindowsActivityBase::AddWindowToQueue(WindowType window) {
    if (ActivityWindows().Has(window) && !Contains(activityEvents, window)) activityEvents.push_back(window);
}

bool ShowWindowsActivityBase::ShowingBlocked() const {
    if (!ReadyToShow() || windows.IsBusy()) return true;
    Ref<WindowController> current = windows.CurrentWindow();
    return current && Contains(BlockedWindows(), current->Kind());
}

FocusActivity ShowWindowsActivityBase::TryGetActivity() {
    // Asked apart from ReadyToShow, since an override may say yes while nothing waits.
    if (ShowingBlocked() || activityEvents.empty()) return {};
    return [this] { return Activity(); };
}

/// The first window may be another one than when this was offered.
Task<> ShowWindowsActivityBase::Activity() {
    if (!activityEvents.empty()) co_await ActivityWindows().Get(activityEvents.front())();
}

/// However it was opened.
void ShowWindowsActivityBase::OnWindowShow(const Window_Show& event) {
    // Just the front is compared: with A and B waiting, a B that opens early stays queued and gets
    // its turn later.
    if (!activityEvents.empty() && event.Window->Kind() == activityEvents.front()) activityEvents.erase(activityEvents.begin());
}

}
