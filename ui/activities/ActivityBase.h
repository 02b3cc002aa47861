#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/IActivity.h"
#include <functional>

namespace velmora {

class WindowManager;

/// What most activities share: they look again at whether they want to show whenever a window has closed,
/// and begin only when no other is open. Their id is the name of their class.
///
/// A feature writes RunActivity, and says when it wants to show: in CanImmediateRun, or, where it would rather wait in
/// the queue than be left out, in UpdateShowStateActivity, which ends in UpdateShowState. In OnEnabledActivity it names its
/// own sources of change: `Watch(quests.OnRefresh);`. It is bound as a single service `.As<IActivity>()`.
class ActivityBase : public Object, public IActivity {
public:
    std::string ActivityId() const override { return std::string(ClassName(*this)); }
    void OnEnabledActivity() override;
    void OnDisabledActivity() override;
    void UpdateShowStateActivity() override { UpdateShowState(CanImmediateRun()); }
    bool CanImmediateRun() override;

protected:
    void UpdateShowState(bool isShow) { OnShowStateChangedEvent(this, isShow); }
    /// Until the lobby is left it looks again with each of these announcements, or does what the method does.
    template <auto Method = &ActivityBase::UpdateShowStateActivity, class... A> void Watch(CallbackList<A...>& list) {
        Listen<Method>(list);
        watched.emplace_back([this, &list] { Ignore<Method>(list); });
    }
    template <class Record> void Watch() { Watch(busOf<Record>); }

private:
    std::vector<std::function<void()>> watched;   // to end it
    WindowManager& windows = Inject();
};

}
