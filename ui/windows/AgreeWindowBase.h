#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

/// Tells something, and closes when the player agrees with any of its buttons.
class AgreeWindowBase : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    virtual void OnAgreeButtonClick();

    std::vector<Ref<Button>> agreeButtons;
};

}
