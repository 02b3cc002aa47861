#pragma once
#include "core/events/WindowEvents.h"
#include "core/kinds/WindowType.h"
#include "engine/object/Inject.h"
#include "engine/record/OrderedMap.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class WindowManager;

/// A generator that shows several windows, one after another in the order in which they were asked for.
class ShowWindowsActivityBase : public Object, public LegacyActivityBase {
public:
    ShowWindowsActivityBase();
    /// Nothing for one that waits already or that it can't show.
    void AddWindowToQueue(WindowType window);
    FocusActivity TryGetActivity() override;

protected:
    /// How it shows each of its windows.
    virtual OrderedMap<WindowType, FocusActivity> ActivityWindows() = 0;
    /// While one of these is open, it waits.
    virtual std::vector<WindowType> BlockedWindows() const { return {}; }
    virtual bool ReadyToShow() const { return !activityEvents.empty(); }

private:
    Task<> Activity();
    bool ShowingBlocked() const;
    void OnWindowShow(const Window_Show& event);

    WindowManager& windows = Inject();
    std::vector<WindowType> activityEvents;   // still to be shown
};

}
