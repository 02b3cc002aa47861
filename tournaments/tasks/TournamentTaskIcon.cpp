/*
 * Draws the picture of the task given last. It asks for the icon both on Show and once the content
 * has loaded, so the two may come in either order.
 */
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "engine/ui/ComponentTypes.h"
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

template struct Components<TournamentTaskIcon>;

void TournamentTaskIcon::OnEnable() {
    Listen<&TournamentTaskIcon::Refresh>(content.OnContentLoaded);
    content.LoadContent();
    Refresh();
}

void TournamentTaskIcon::Show(const QuestData& quest) {
    iconId = quest.iconId;
    Refresh();
}

void TournamentTaskIcon::Refresh() { node->box.sprite = content.GetIcon(iconId); }

}
