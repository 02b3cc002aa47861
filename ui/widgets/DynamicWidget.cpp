/*
 * Calls the template's callbacks for Available, BecomeGained and Gained with the widget's node;
 * the other states have no effect here.
 */
#include "ui/widgets/DynamicWidget.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<DynamicWidgetWithEvents>;

void DynamicWidgetWithEvents::ChangeState(DynamicWidgetState newState) {
    if (newState == DynamicWidgetState::Available) Invoke(available, *node);
    if (newState == DynamicWidgetState::BecomeGained) Invoke(becomeGained, *node);
    if (newState == DynamicWidgetState::Gained) Invoke(gained, *node);
}

}
