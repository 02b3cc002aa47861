#pragma once
#include "core/Installer.h"
#include "engine/object/Owned.h"
#include "ui/activities/IActivity.h"

namespace velmora {

/// Stands before an activity and says when it may show.
class ActivityWrapper : public Object, public IActivity {
public:
    explicit ActivityWrapper(ActivityRef activity) : activity(std::move(activity)) {}

    std::string ActivityId() const override { return activity->ActivityId(); }
    std::string_view GetActivityType() const override { return activity->GetActivityType(); }
    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
    Task<> RunActivity() override { return activity->RunActivity(); }

protected:
    const ActivityRef activity;
    bool isActivityShowState = false;   // what the activity itself wants

private:
    void OnShowStateChanged(IActivity*, bool canShow);
};

/// A further condition, which tells with CheckShowActivity when it may have changed.
class ActivityConditionBase : public ActivityWrapper {
public:
    using ActivityWrapper::ActivityWrapper;
    bool CanImmediateRun() override { return CanRunningByCondition() && activity->CanImmediateRun(); }
    void UpdateShowStateActivity() override { CheckShowActivity(); }

protected:
    virtual bool CanRunningByCondition() = 0;
    void CheckShowActivity();
};

/// The configuration puts a condition on an activity by its id ("AddConditionId"):
/// `static const ActivityCondition offers("ExpeditionOfferUnlocked", &ActivityCondition::Make<ExpeditionOfferUnlocked>);`
class ActivityCondition : Named<Owned<ActivityConditionBase> (*)(ActivityRef)> {
public:
    using Named::Named;
    template <class T> static Owned<ActivityConditionBase> Make(ActivityRef activity) {
        return Owned<ActivityConditionBase>(new T(std::move(activity)));
    }
    /// None when no condition has the id, in whatever case.
    static Owned<ActivityConditionBase> Create(std::string_view id, ActivityRef activity);
};

}
