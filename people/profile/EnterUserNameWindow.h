#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class AntimatFilter;
class InputField;
class ProfileController;

/// Takes another name. A rude one is refused while it is being written.
class EnterUserNameWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ValidateInRealTime(const std::string& name);
    void TrySaveNewUserName();

    Ref<Button> saveButton;
    Ref<InputField> inputField;
    Ref<Node> antimatTooltip;
    AntimatFilter& filter = Inject();
    ProfileController& profile = Inject();
};

}
