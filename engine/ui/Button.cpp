/*
 * Plays the push of a button frame by frame, swaps its skin while it can't be pressed, and tells
 * the listeners of any button before its own.
 */
#include "engine/ui/Button.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include <algorithm>

namespace velmora {

static constexpr float pushSeconds = 0.07f, smallest = 0.93f;

void Button::Describe(Fields& f) { f("interactable, skinWhilePressable, costs", isInteractable, skin, costs); }

void Button::SetInteractable(bool interactable) {
    // A node without a skin is left alone; otherwise the real skin waits in the field while "off"
    // shows.
    if (std::exchange(isInteractable, interactable) == interactable || node->box.skin.empty()) return;
    if (!interactable) skin = std::exchange(node->box.skin, "off");
    else node->box.skin = std::exchange(skin, "");
}

void Button::SetSkin(std::string newSkin) { (skin.empty() ? node->box.skin : skin) = std::move(newSkin); }
void Button::SetSprite(std::string sprite) { node->box.sprite = std::move(sprite); }

void Button::Click() {
    if (!isInteractable) return;
    OnAnyClick(Ref<Button>(this));
    OnClick();
}

void Button::OnUpdate() {
    float goal = isPressed ? 1.f : 0.f;
    if (depth == goal) return;
    float step = Clock::UnscaledDelta() / pushSeconds, before = 1 - depth * (1 - smallest);
    depth = std::clamp(goal, depth - step, depth + step);
    // Only the change since the last frame is multiplied in, so a scale set elsewhere survives: a
    // full push turns 2 into 1.86.
    node->scale = node->scale * ((1 - depth * (1 - smallest)) / before);
}

}
