/*
 * Fills the tooltip holder of the closing page with the template of one provider. Providers are
 * registered in the container and ranked by the numbers in the component's settings; the one
 * defined here can be shown at any time, so it serves when no other is preferred.
 */
#include "level/secondchance/SecondChanceTooltips.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"

namespace velmora {

namespace {

/// What every level has to lose.
struct SecondChanceLoseRewardsTooltipProvider : ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "LoseRewards"; }
    bool IsCanShow() override { return true; }
    std::string Template() const override { return "widgets/TooltipLoseRewards"; }
};
const Installer secondChanceTooltipsInstaller("SecondChanceTooltipsInstaller", [](Container& c) {
    c.Single<SecondChanceLoseRewardsTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    ComponentTypes::Add<SecondChanceCloseWindowTooltipController>();
});
}

void SecondChanceCloseWindowTooltipController::Describe(Fields& f) { f(FIELDS(tooltipWidgetHolder, tooltipsSettings)); }

ISecondChanceCloseTooltipProvider* SecondChanceCloseWindowTooltipController::GetTooltipProvider() const {
    ISecondChanceCloseTooltipProvider* first = nullptr;
    int lowest = 0;
    for (ISecondChanceCloseTooltipProvider& provider : providers) {
        const int* priority = tooltipsSettings.Find(provider.SettingsKey());
        const int place = priority ? *priority : 0;
        // Of equal numbers the earlier provider stays. A provider missing from the settings has 0,
        // so it comes before one set to 5 and after one set to -1.
        if ((!first || place < lowest) && provider.IsCanShow()) first = &provider, lowest = place;
    }
    return first;
}

void SecondChanceCloseWindowTooltipController::OnEnable() {
    // The children are copied first, because destroying a node may change the list being walked.
    for (Node* old : std::vector(tooltipWidgetHolder->Children())) old->Destroy();
    if (ISecondChanceCloseTooltipProvider* provider = GetTooltipProvider()) Templates::Make(provider->Template(), *tooltipWidgetHolder);
}

}
