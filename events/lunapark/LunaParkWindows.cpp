/*
 * Registers the park's four windows by static objects, and gives the announcement its countdown
 * and its way into the lobby. The other three need no code of their own here.
 */
#include "events/lunapark/LunaParkWindows.h"
#include "engine/record/Fields.h"
#include "events/lunapark/LunaParkModel.h"
#include "ui/lobby/EventLobby.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<LunaParkAnnouncementWindow> announcement;
static const WindowClass<LunaParkEndWinWindow> win;
static const WindowClass<LunaParkEndLoseWindow> lose;
static const WindowClass<LunaParkRulesWindow> rules;

void LunaParkAnnouncementWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(timer));
}

void LunaParkAnnouncementWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // When the time runs out the window goes, so its button can't lead to a park that is over.
    Listen<&LunaParkAnnouncementWindow::ForceHide>(park.OnTimeOver);
    timer->CountDown([this] { return park.EventEndTimeSpan(); });
}

void LunaParkAnnouncementWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    eventLobby.Enter(MainMenuType::LunaPark);
}

}
