#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/ClassName.h"
#include "engine/task/Task.h"
#include <memory>

namespace velmora {

/// One step that the lobby may run when the player enters it: a window, a tutorial, an offer, an animation, a reward.
class IActivity {
public:
    virtual ~IActivity() = default;
    /// By this the configuration, the limits and the log know it.
    virtual std::string ActivityId() const = 0;
    virtual std::string_view GetActivityType() const { return ClassName(*this); }

    virtual void OnEnabledActivity() = 0;    // belongs to the current lobby from now on, and says whether it wants to show
    virtual void OnDisabledActivity() = 0;   // the lobby is left for another one
    virtual void UpdateShowStateActivity() {}
    /// Wants to show now, or no longer.
    CallbackList<IActivity*, bool> OnShowStateChangedEvent;

    virtual bool CanImmediateRun() = 0;
    virtual Task<> RunActivity() = 0;
    virtual void OnForceStopActivity() {}   // what ran was cut off
};

/// Shares an activity that was made for the occasion, or points to a service.
using ActivityRef = std::shared_ptr<IActivity>;
inline ActivityRef RefTo(IActivity& service) { return ActivityRef(ActivityRef(), &service); }

}
