#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class LocalizationController;
struct UpdateLanguageStateChanged;

/// A button for one language. All of them rest while a change is on its way.
class SetLanguage : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void OnClick() { ApplyLanguageAsync(); }
    void OnStateChanged(const UpdateLanguageStateChanged& event);
    Task<> ApplyLanguageAsync();

    std::string language = "English";
    Ref<Button> button;
    LocalizationController& localization = Inject();
};

}
