/*
 * Registers five small windows and gives three of them their behaviour: ConnectionWindow leaves by
 * itself, NewUpdateWindow leads to the store, and QuitGameWindow ends the game or returns to it.
 */
#include "ui/windows/Prompts.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/asset/Texts.h"
#include "engine/net/Browser.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<NoInternetWindow> noInternet;
static const WindowClass<AdErrorWindow> adError;
static const WindowClass<ConnectionWindow> connection;
static const WindowClass<NewUpdateWindow> newUpdate;
static const WindowClass<QuitGameWindow> quitGame;

static constexpr double longestConnection = 40;   // seconds

void ConnectionWindow::OnEnable() {
    // Two ways to leave: the appearance of another window hides this one, and if none comes,
    // HideInTime does so after 40 real seconds. Its own appearance is ignored.
    Listen<&ConnectionWindow::OnWindowAppear>();
    Run(HideInTime());
}

Task<> ConnectionWindow::HideInTime() {
    co_await RealSeconds(longestConnection);
    Hide();
}

void NewUpdateWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(updateButton));
}

void NewUpdateWindow::OnEnable() { Listen<&NewUpdateWindow::OnClick>(updateButton->OnClick); }

void NewUpdateWindow::OnClick() {
    // The address is kept among the texts, so it is looked up by a key like any term.
    OpenInBrowser(texts.Get("Links/Store"));
    Hide();
}

void QuitGameWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(quitButton, returnButton));
}

void QuitGameWindow::OnEnable() {
    Listen<&QuitGameWindow::Quit>(quitButton->OnClick);
    Listen<&QuitGameWindow::Return>(returnButton->OnClick);
}

void QuitGameWindow::Quit() { application.Quit(); }

}
