/*
 * Joins an activity's own wish to show with a further condition. The wrapper listens from enabling
 * until disabling and keeps the latest wish, so that a change of the condition alone can be
 * announced too.
 */
#include "ui/activities/ActivityWrapper.h"
#include "engine/Format.h"

namespace velmora {

void ActivityWrapper::OnEnabledActivity() {
    // Listening comes first, because the activity may already tell its wish while it is being
    // enabled.
    Listen<&ActivityWrapper::OnShowStateChanged>(activity->OnShowStateChangedEvent);
    activity->OnEnabledActivity();
}

void ActivityWrapper::OnDisabledActivity() {
    Ignore<&ActivityWrapper::OnShowStateChanged>(activity->OnShowStateChangedEvent);
    activity->OnDisabledActivity();
}

void ActivityWrapper::OnShowStateChanged(IActivity*, bool canShow) {
    isActivityShowState = canShow;
    UpdateShowStateActivity();
}

/// Speaks in the name of the activity: that is what will be queued.
void ActivityConditionBase::CheckShowActivity() { OnShowStateChangedEvent(activity.get(), CanRunningByCondition() && isActivityShowState); }

Owned<ActivityConditionBase> ActivityCondition::Create(std::string_view id, ActivityRef activity) {
    for (const Entry& entry : All())
        if (ToLower(entry.name) == ToLower(id)) return entry.offer(activity);
    return {};
}

}
