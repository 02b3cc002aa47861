#pragma once
#include "engine/object/Component.h"
#include <functional>

namespace velmora {

class ApplicationDisabler;
class Button;
class Pointer;
class Text;
class Texts;

/// The rules that a player agrees to before anything else begins. It stands alone in the first scene, without a window manager:
/// `Templates::MakeView<AgreementWindow>(parent).Show([this] { ... }, isUpdate, date);`
class AgreementWindow : public Component {
public:
    void Describe(Fields& f) override;

    /// `onAccepted` is called once. `updateUnixTime`: since when the rules hold, 0 when nobody knows.
    void Show(std::function<void()> onAccepted, bool asUpdate = false, std::int64_t updateUnixTime = 0);
    void Hide() { SetActive(false); }

protected:
    void OnEnable() override;

private:
    void OnOkButton();
    void OnTermButtonClick();
    void OnPrivacyButton();
    void Quit();

    Ref<Button> okButton, termsButton, privacyButton;
    Ref<Text> text;
    std::function<void()> act;
    Pointer& pointer = Inject();
    ApplicationDisabler& application = Inject();
    Texts& texts = Inject();
};

}
