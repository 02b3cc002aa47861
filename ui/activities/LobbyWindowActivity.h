#pragma once
#include "ui/activities/LegacyActivity.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The usual generator: as long as something is wanted it shows that, when no window is in the way.
class LobbyWindowActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!windows.IsFree() || !IsWanted()) return {};
        return [this] { return Show(); };
    }

protected:
    virtual bool IsWanted() const = 0;   // changes nothing
    virtual Task<> Show() = 0;

    WindowManager& windows = Inject();
};

}
