#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/IActivity.h"

namespace velmora {

class WindowManager;

/// What most activities share: they look again at whether they want to show whenever a window has closed,
/// and begin only when no other is open. Their id is the name of their class.
///
/// A feature writes RunActivity, and says when it wants to show: in CanImmediateRun, or, where it would rather wait in
/// the queue than be left out, in UpdateShowStateActivity, which ends in UpdateShowState. It listens to its own sources
/// of change from OnEnabledActivity to OnDisabledActivity. It is bound as a single service `.As<IActivity>()`.
class ActivityBase : public Object, public IActivity {
public:
    std::string ActivityId() const override { return std::string(ClassName(*this)); }
    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
    void UpdateShowStateActivity() override { UpdateShowState(CanImmediateRun()); }
    bool CanImmediateRun() override;

protected:
    void UpdateShowState(bool isShow) { OnShowStateChangedEvent(this, isShow); }

private:
    void OnWindowHide() { UpdateShowStateActivity(); }

    WindowManager& windows = Inject();
};

}
