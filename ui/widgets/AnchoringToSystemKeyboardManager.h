#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

/// The keyboard that a device without keys shows as long as somebody writes.
class SystemKeyboard : public Object {
public:
    float Covered = 0;   // of the screen's foot while it is there, in canvas units; 0 where there are keys, or nobody knows

    bool IsVisible() const;
    float Height() const { return IsVisible() ? Covered : 0; }
};

/// Keeps something just above that keyboard. Its own node fills the screen.
class AnchoringToSystemKeyboardManager : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Follow(); }

private:
    void OnLateUpdate() override { Follow(); }
    void Follow();

    Ref<Node> movedUI;
    float yOffset = 0;                             // between the two
    bool isDisabledWhenDontShowKeyboard = false;   // it shows only while somebody writes
    SystemKeyboard& keyboard = Inject();
};

}
