/*
 * Four components that a scene uses to dress up super-hard levels. The switcher and the preloader
 * follow the controller: both listen to its Changed and Skipped and ask IsOnSuperHardLevel again,
 * so neither keeps a copy of the answer. The two tooltip widgets don't ask the controller at all;
 * they hide their tooltip when enabled, and one shows it after a delay, the other at a click on
 * its button.
 */
#include "level/superhard/SuperHardWidgets.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/tooltips/ShowableTooltipWidget.h"

namespace velmora {

template struct Components<SuperHardLevelObjectSwitcher, SuperHardLevelCommonUiPreloader, SuperHardLevelBoosterTooltip,
                           SuperHardLevelX2LiveOpsRewardsButtonWidget>;

void SuperHardLevelObjectSwitcher::Describe(Fields& f) { f(FIELDS(targets)); }

void SuperHardLevelObjectSwitcher::OnEnable() {
    Listen<&SuperHardLevelObjectSwitcher::Refresh>(superHardLevelController.Changed);
    Listen<&SuperHardLevelObjectSwitcher::Refresh>(superHardLevelController.Skipped);
    // The signals only tell of later changes, so the targets have to be set once for the state
    // that holds now.
    Refresh();
}

void SuperHardLevelObjectSwitcher::Refresh() {
    const bool isOn = superHardLevelController.IsOnSuperHardLevel();
    for (const Ref<Node>& target : targets)
        if (target) target->SetActive(isOn);
}

void SuperHardLevelCommonUiPreloader::Describe(Fields& f) { f(FIELDS(sample)); }

void SuperHardLevelCommonUiPreloader::OnEnable() {
    Listen<&WidgetPreloaderBase::CheckWidgetLoad>(superHardLevelController.Changed);
    Listen<&WidgetPreloaderBase::CheckWidgetLoad>(superHardLevelController.Skipped);
    WidgetPreloaderBase::OnEnable();
}

// Asked for the current state and not for a stored one, so a skipped level counts as soon as the
// controller says so.
bool SuperHardLevelCommonUiPreloader::IsFeatureActive() const { return superHardLevelController.IsOnSuperHardLevel(); }
Node& SuperHardLevelCommonUiPreloader::CreateInstance() { return Templates::Make(sample, *node); }

void SuperHardLevelBoosterTooltip::Describe(Fields& f) { f(FIELDS(showableTooltip, startingDelay)); }

void SuperHardLevelBoosterTooltip::OnEnable() {
    // Hidden before the wait begins, or a tooltip left visible in the scene would be seen during
    // the delay.
    showableTooltip->FastHide();
    Run(ShowLater());
}

Task<> SuperHardLevelBoosterTooltip::ShowLater() {
    co_await RealSeconds(startingDelay);
    showableTooltip->Show(0);
}

void SuperHardLevelX2LiveOpsRewardsButtonWidget::Describe(Fields& f) { f(FIELDS(button, showableWidget)); }

void SuperHardLevelX2LiveOpsRewardsButtonWidget::OnEnable() {
    showableWidget->FastHide();
    Listen<&SuperHardLevelX2LiveOpsRewardsButtonWidget::Toggle>(button->OnClick);
}

void SuperHardLevelX2LiveOpsRewardsButtonWidget::Toggle() { showableWidget->Toggle(4); }

}
