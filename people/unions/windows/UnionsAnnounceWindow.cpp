/*
 * Tells the player about unions and the crystals paid for joining one, and on agreement closes
 * itself and opens the unions' main window in its place.
 */
#include "people/unions/windows/UnionsAnnounceWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "state/wallet/CashData.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<UnionsAnnounceWindow> announceWindow;
static const WindowClass<UnionsInfoWindow> rulesWindow;

void UnionsAnnounceWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(textWithValue));
}

void UnionsAnnounceWindow::Setup() {
    textWithValue->SetTerm("Clans/ClansAnounce/Preferences/Point_4",
                           {{"amount", unions.GetRewardByType(UnionRewardingType::JoiningRewarding).GetCrystals()}});
}

void UnionsAnnounceWindow::OnAgreeButtonClick() {
    Hide();
    // No tab is passed, so the main window's Setup falls back on its default, the Union tab.
    windows.ShowWindow<UnionsMainWindow>("announce");
}

}
