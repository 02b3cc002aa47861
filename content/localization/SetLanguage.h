#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class LocalizationController;
class Text;
class Texts;
struct UpdateLanguageStateChanged;

/// A button for one language. All of them rest while a change is on its way, and always the one of the current language.
class SetLanguage : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;

    void Choose(std::string newLanguage);

protected:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }

private:
    void OnClick() { ApplyLanguageAsync(); }
    void OnStateChanged(const UpdateLanguageStateChanged& event);
    void Refresh();
    Task<> ApplyLanguageAsync();

    std::string language = "English";
    Ref<Button> button;
    Ref<Text> label;
    Ref<Node> currentMark;
    bool isChanging = false;
    LocalizationController& localization = Inject();
    Texts& texts = Inject();
};

}
