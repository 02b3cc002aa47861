#pragma once
#include "engine/object/ClassName.h"
#include "ui/activities/IActivity.h"
#include <functional>

namespace velmora {

/// What a generator hands out when it has something to show: the step that shows it, to its end.
using FocusActivity = std::function<Task<>()>;

/// The older kind of activity, a generator: the lobby asks it again and again whether it has something to show.
///
/// The answer must change nothing, for it is asked several times before the step runs. What keeps a window from coming again
/// is recorded by the step. Its class is an Object too.
class LegacyActivityBase {
public:
    virtual ~LegacyActivityBase() = default;
    virtual std::string ActivityId() const { return std::string(ClassName(*this)); }

    /// Empty when there is nothing to show now.
    virtual FocusActivity TryGetActivity() = 0;
    virtual bool CanRunningActivityNow() { return bool(TryGetActivity()); }
    virtual bool IsValidActivity() { return bool(TryGetActivity()); }   // false: it leaves the queue

    virtual void Interrupt() {}             // the lobby is left: stop waiting, forget what was only for now
    virtual void OnForceStopActivity() {}   // its step was cut off
};

/// What a generator offered, on its way into the queue.
struct LegacyActivityModel {
    Ref<LegacyActivityBase> LegacyActivity;
    velmora::FocusActivity FocusActivity;
    std::string ActivityId;
};

/// Lets the queue treat what a generator offered like any other activity.
class LegacyActivityAdapter : public Object, public IActivity {
public:
    explicit LegacyActivityAdapter(LegacyActivityModel model) : model(std::move(model)) {}

    std::string ActivityId() const override { return model.ActivityId; }
    std::string_view GetActivityType() const override { return ClassName(*model.LegacyActivity); }
    void OnEnabledActivity() override {}
    void OnDisabledActivity() override {}
    bool IsValidActivity() const { return model.LegacyActivity->IsValidActivity(); }
    bool CanImmediateRun() override { return model.LegacyActivity->CanRunningActivityNow(); }
    Task<> RunActivity() override { return model.FocusActivity(); }
    void OnForceStopActivity() override {
        if (model.LegacyActivity) model.LegacyActivity->OnForceStopActivity();
    }

private:
    const LegacyActivityModel model;
};

/// A generator that shows its thing only when someone asked for it.
class RequirableActivityGenerator : public Object, public LegacyActivityBase {
public:
    /// At the next look of the lobby. `cancelOnTried`: it is answered as soon as the step begins, not only when it has ended.
    void Require(bool cancelOnTried);
    void Cancel() { isRequired = false; }
    bool IsRequired() const { return isRequired; }

    FocusActivity TryGetActivity() override;
    void OnForceStopActivity() override { Cancel(); }

protected:
    virtual Task<> Activity() = 0;

private:
    Task<> StartActivityInner();
    bool isRequired = false, cancelOnTried = false;
};

}
