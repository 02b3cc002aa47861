/*
 * Ties a shared table of tags to the activities that wait for them. A changed tag raises an event,
 * and each enabled wrapper with that tag works out anew whether it may show. Running the activity
 * lowers the tag at the end, which sends the same event round again.
 */
#include "ui/activities/RequirableActivity.h"
#include "engine/AtEnd.h"

namespace velmora {

void RequiredActivityModel::SetRequiredState(const std::string& requirableTag, bool isRequired) {
    // A tag that was never set counts as not required, so lowering it raises no event either.
    if (GetRequiredState(requirableTag) == isRequired) return;
    states[requirableTag] = isRequired;
    OnRequiredStateChangedEvent(requirableTag, isRequired);
}

void RequirableActivity::OnEnabledActivity() {
    Listen<&RequirableActivity::OnRequiredStateChanged>(model.OnRequiredStateChangedEvent);
    ActivityWrapper::OnEnabledActivity();
}

void RequirableActivity::OnDisabledActivity() {
    Ignore<&RequirableActivity::OnRequiredStateChanged>(model.OnRequiredStateChangedEvent);
    ActivityWrapper::OnDisabledActivity();
}

void RequirableActivity::OnRequiredStateChanged(const std::string& changedTag, bool) {
    if (changedTag == requirableTag) UpdateShowStateActivity();
}

void RequirableActivity::UpdateShowStateActivity() {
    OnShowStateChangedEvent(this, isActivityShowState && showAfterResetTag && IsRequired());
}

Task<> RequirableActivity::RunActivity() {
    // Lives as long as the coroutine: the tag stays raised while the activity runs, and is lowered
    // however the run ends.
    AtEnd answered([this] { model.SetRequiredState(requirableTag, false); });
    co_await activity->RunActivity();
}

}
