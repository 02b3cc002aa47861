/*
 * Lifts a node above the on-screen keyboard while an input field has the focus, and can hide it at
 * other times. Follow works this out anew on enabling and in every late update, so it keeps no
 * state between frames.
 */
#include "ui/widgets/AnchoringToSystemKeyboardManager.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/InputField.h"

namespace velmora {

static const Installer keyboard("SystemKeyboard", [](Container& c) { c.Single<SystemKeyboard>(); });
template struct Components<AnchoringToSystemKeyboardManager>;

bool SystemKeyboard::IsVisible() const { return bool(InputField::Focused()); }

void AnchoringToSystemKeyboardManager::Describe(Fields& f) { f(FIELDS(movedUI, yOffset, isDisabledWhenDontShowKeyboard)); }

/// Without a keyboard it stands where the layout has put it.
void AnchoringToSystemKeyboardManager::Follow() {
    if (!movedUI) return;
    if (isDisabledWhenDontShowKeyboard) movedUI->SetActive(keyboard.IsVisible());
    const Rect screen = node->rect, place = movedUI->rect;
    const float height = keyboard.Height();
    // With a screen of 1080, a keyboard of 600, an offset of 40 and a foot at 1040 this gives 1080
    // - 600 - 40 - 1040 = -600.
    movedUI->position.y = height > 0 ? screen.y + screen.h - height - yOffset - (place.y + place.h) : 0;
}

}
