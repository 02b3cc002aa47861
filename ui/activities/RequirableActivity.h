#pragma once
#include "engine/record/OrderedMap.h"
#include "ui/activities/ActivityWrapper.h"

namespace velmora {

/// Tags that something in the lobby has called for.
class RequiredActivityModel {
public:
    bool GetRequiredState(std::string_view requirableTag) const { return states.Get(requirableTag, false); }
    void SetRequiredState(const std::string& requirableTag, bool isRequired);
    CallbackList<std::string, bool> OnRequiredStateChangedEvent;

private:
    OrderedMap<std::string, bool> states;
};

/// Shows its activity only after its tag was called for, and answers one call only: the first that has run takes the tag back.
class RequirableActivity : public ActivityWrapper {
public:
    RequirableActivity(RequiredActivityModel& model, ActivityRef activity, std::string requirableTag, bool showAfterResetTag)
        : ActivityWrapper(std::move(activity)),
          model(model),
          requirableTag(std::move(requirableTag)),
          showAfterResetTag(showAfterResetTag) {}

    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
    void UpdateShowStateActivity() override;
    bool CanImmediateRun() override { return IsRequired() && activity->CanImmediateRun(); }
    Task<> RunActivity() override;
    void OnForceStopActivity() override { model.SetRequiredState(requirableTag, false); }

private:
    void OnRequiredStateChanged(const std::string& changedTag, bool isRequired);
    bool IsRequired() const { return model.GetRequiredState(requirableTag); }

    RequiredActivityModel& model;
    const std::string requirableTag;
    const bool showAfterResetTag;
};

}
