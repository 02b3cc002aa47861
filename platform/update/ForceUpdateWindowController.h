#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;
class Texts;

ENUM(ForceUpdateWindowController_Mode, Soft, Hard);

/// A new version is there. The player may fetch it from the store; in the hard mode he must, and nothing else closes this window.
class ForceUpdateWindowController : public WindowController {
public:
    using Mode = ForceUpdateWindowController_Mode;
    void Setup(Mode mode = Mode::Soft);
    Mode CurrentMode() const { return currentMode; }
    std::function<void()> CreateCommand() override;
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnUpdateClick();
    void OnCancelClick();

    Ref<Button> updateButton, cancelButton;
    Ref<Text> label;
    Mode currentMode{};
    Texts& texts = Inject();
};

}
