/*
 * Answers a tap on the lobby's achievements button by opening them, and polls every half second
 * whether that button should be visible.
 */
#include "people/achievements/AchievementsWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/ShowAchievements.h"

namespace velmora {

template struct Components<AchievementsWidgetController>;

Task<> AchievementsWidgetView::Answer() { return show.Open("lobby"); }
bool AchievementsWidgetView::HasPresent() { return achievements.HasAvailableReward(); }

void AchievementsWidgetController::Describe(Fields& f) { f(FIELDS(onlyWithNews, widgetView)); }

Task<> AchievementsWidgetController::Watch() {
    // The wait stands in the loop's step, so the first check runs at once when the component is
    // enabled.
    for (;; co_await RealSeconds(0.5)) {
        const bool hasNews = achievements.HasAvailableReward() || achievements.HasNotShownAchievementStages();
        widgetView->SetActive(achievements.IsReadyToPresentUI() && (hasNews || !onlyWithNews));
    }
}

}
