/*
 * Switches a marker between its free and its refused look, and passes a tap on to onSelected while
 * it is free.
 */
#include "level/stations/Selector.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<Selector>;

void Selector::Describe(Fields& f) { f(FIELDS(greenSelector, redSelector, highlighters, availableColor, unavailableColor)); }

void Selector::SetSelectable(bool selectable) {
    // Set first, since AppropriateColor reads it for the highlighters below.
    isSelectable = selectable;
    node->isInteractable = selectable;   // else the tap is meant for what lies below: the guest, or his dirty bed
    if (greenSelector) greenSelector->SetActive(selectable);
    if (redSelector) redSelector->SetActive(!selectable);
    for (const Ref<Node>& each : highlighters)
        if (each) each->box.ink = AppropriateColor();
}

void Selector::Press(Vec2) {
    // Without a listener there is no sound either.
    if (!isSelectable || !onSelected) return;
    Sound::Play(AudioEvent::CommonButtonTap);
    onSelected();
}

}
