/*
 * Compares, in each late update, the bodies that touch the volume's box with those of the update
 * before, and tells the differences, leavers first.
 */
#include "core/relays/TriggerVolume.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/time/Clock.h"
#include "engine/ui/Layout.h"

namespace velmora {

Rect TriggerBody::OnScreen() {
    if (std::exchange(placeFrame, Clock::Frame()) != Clock::Frame()) place = Layout::OnScreen(*node);
    return place;
}

void TriggerVolume::OnLateUpdate() {
    const Rect place = Layout::OnScreen(*node);
    std::vector<Ref<TriggerBody>> touching;
    for (TriggerBody* body : TriggerBody::running)
        if (!(body->node == node) && body->OnScreen().Touches(place)) touching.push_back(body);

    auto tell = [this](const auto& bodies, const auto& others, void (TriggerVolume::*what)(Node&)) {
        for (const Ref<TriggerBody>& body : bodies)
            if (body && !Contains(others, body)) (this->*what)(*body->node);
    };
    // The new list is stored before anyone is told, so if an Enter or Exit disables the volume,
    // the list stays cleared. The loops run over local copies and skip bodies destroyed meanwhile.
    std::vector<Ref<TriggerBody>> before = std::exchange(inside, touching);
    std::erase_if(before, [](const Ref<TriggerBody>& body) { return !body; });
    tell(before, touching, &TriggerVolume::Exit);
    tell(touching, before, &TriggerVolume::Enter);
}

}
