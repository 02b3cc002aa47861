/*
 * Shows the constraints of a level, each only where its objective is active. Every Level_Prepare
 * decides that anew and hides the icon, which Level_Started or a call of ShowIcon brings back.
 * Subclasses only name their objective.
 */
#include "level/hud/ObjWidget.h"
#include "core/events/LevelEvents.h"
#include "engine/ui/ComponentTypes.h"
#include "level/goals/ObjectivesController.h"
#include "level/hud/ObjectiveIcon.h"

namespace velmora {

template struct Components<NoBanishedObjWidget, NoExpiredObjWidget, NoTrashObjWidget>;

Ref<ObjectiveIcon> ObjWidget::GetIcon() const { return node->Find<ObjectiveIcon>(); }

void ObjWidget::ShowIcon() {
    if (Ref<ObjectiveIcon> icon = GetIcon()) icon->SetActive(true);
}

void ConstraintObjWidget::OnCreate() {
    Listen<Level_Prepare, &ConstraintObjWidget::OnPrepare>();
    Listen<Level_Started, &ConstraintObjWidget::ShowIcon>();
    // Sets the first state at once, without waiting for the next Level_Prepare.
    OnPrepare();
}

void ConstraintObjWidget::OnPrepare() {
    SetActive(Objective().IsActive());
    if (Ref<ObjectiveIcon> icon = GetIcon()) icon->SetActive(false);
}

const ILevelObjective& NoBanishedObjWidget::Objective() const { return objectives.NoBanished; }
const ILevelObjective& NoExpiredObjWidget::Objective() const { return objectives.NoExpired; }
const ILevelObjective& NoTrashObjWidget::Objective() const { return objectives.NoTrash; }

}
