#pragma once
#include "engine/ui/Button.h"

namespace velmora {

/// Shows a developer whether errors are reported: the fifth press fails.
class TestExceptionButton : public Button {
protected:
    void OnCreate() override;

private:
    void OnPressed();
    int clicks = 0;
};

}
