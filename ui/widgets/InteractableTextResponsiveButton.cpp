/*
 * Shows by colour whether the button can be pressed: SetInteractable inks the texts, and OnDraw
 * tints the canvas.
 */
#include "ui/widgets/InteractableTextResponsiveButton.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"

namespace velmora {

template struct Components<InteractableTextResponsiveButton>;

void InteractableTextResponsiveButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(color));
}

void InteractableTextResponsiveButton::SetInteractable(bool interactable) {
    Button::SetInteractable(interactable);
    // Reaches only the texts that are there now; one added later waits for the next call.
    for (const Ref<Text>& text : node->FindAll<Text>()) text->SetInk(interactable ? Color{0, 0, 0, 0} : color);
}

void InteractableTextResponsiveButton::OnDraw(Canvas& canvas) {
    if (!IsInteractable()) canvas.Tint(color);
}

}
