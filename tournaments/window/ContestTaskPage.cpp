/*
 * Shows how many of the day's tasks are still available, counted anew at each Refresh.
 */
#include "tournaments/window/ContestTaskPage.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

// The comma makes the value true; what matters is that the type is added during static
// initialisation.
static const bool isKnown = (ComponentTypes::Add<ContestTaskPage>(), true);

void ContestTaskPage::Describe(Fields& f) { f(FIELDS(leftText)); }

void ContestTaskPage::Refresh() {
    TournamentQuestController& tasks = Window().tasks;
    leftText->SetTerm("Contests/Tasks/Left", {{"amount", int(tasks.GetAvailableQuestsConfigs().size())}});
}

}
