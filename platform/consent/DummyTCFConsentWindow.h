#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class TcfConsentChoice;

/// In the settings the player changes his mind about advertisements.
class DummyTCFConsentWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Submit();

    Ref<TcfConsentChoice> choice;
    Ref<Button> submitButton;
};

}
