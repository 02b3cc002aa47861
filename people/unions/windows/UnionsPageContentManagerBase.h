#pragma once
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "ui/widgets/ServerPress.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// A page of the unions' window. It begins when its tab is opened (OnEnable); what changes in the player's union only draws it again.
class UnionsPageContentManagerBase : public Component {
protected:
    void OnEnable() override {
        Listen<&UnionsPageContentManagerBase::UnionStateUpdateHandler>(unions.OnUnionStateUpdated);
        UnionStateUpdateHandler();
        Run(RequestUpdateAsync());
    }
    virtual void UnionStateUpdateHandler() = 0;
    /// What it asks the server at its beginning.
    virtual Task<> RequestUpdateAsync() { return {}; }

    /// `auto moving = Window().Hold();`: it can't be closed, nor another page opened.
    UnionsMainWindow& Window() const { return *node->FindAbove<UnionsMainWindow>(); }

    ServerPress press;
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

}
