/*
 * Shows the window about overdue upgrades and, when its button is clicked, records that it was
 * shown and closes it.
 */
#include "level/upgrades/CriticalRecommendationJournalInfoWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "level/upgrades/RecommendationController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<CriticalRecommendationJournalInfoWindow> info;

void CriticalRecommendationJournalInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(acceptButton));
}

void CriticalRecommendationJournalInfoWindow::OnEnable() {
    Listen<&CriticalRecommendationJournalInfoWindow::Accept>(acceptButton->OnClick);
}

void CriticalRecommendationJournalInfoWindow::Accept() {
    // Only this button records it; hiding the window in another way does not pass through here.
    recommendations.SetCriticalRecommendationWindowShown();
    Hide();
}

}
