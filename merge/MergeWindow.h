#pragma once
#include "merge/MergeModel.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// A window of the attic: it closes when that does.
class MergeWindow : public WindowController {
protected:
    void OnEnable() override {
        WindowController::OnEnable();
        Listen<&MergeWindow::OnAtticChanged>(attic.OnActiveChanged);
    }

private:
    void OnAtticChanged() {
        if (!attic.IsEventActive()) ForceHide();
    }
    MergeModel& attic = Inject();
};

}
