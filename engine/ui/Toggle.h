#pragma once
#include "engine/ui/Button.h"

namespace velmora {

/// On or off. A click turns it over; the nodes `on` and `off` show how it stands.
class Toggle : public Button {
public:
    static constexpr PartLook look = PartLook::Toggle;
    void Describe(Fields& f) override;

    CallbackList<bool> OnChange;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    void Click() override;
    bool HasAnswer() const override { return !OnChange.IsEmpty() || Button::HasAnswer(); }

protected:
    void OnCreate() override { Show(); }

private:
    void Show();

    bool isOn = false;
    Ref<Node> on, off;
};

}
