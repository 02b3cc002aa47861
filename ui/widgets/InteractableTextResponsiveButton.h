#pragma once
#include "engine/ui/Button.h"

namespace velmora {

/// A button whose labels and pictures, which stand below it, lose their colour with it while it can't be pressed.
class InteractableTextResponsiveButton : public Button {
public:
    void Describe(Fields& f) override;
    void SetInteractable(bool interactable) override;

private:
    void OnDraw(Canvas& canvas) override;

    Color color{160, 160, 160};
};

}
