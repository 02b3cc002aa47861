#include "ui/lobby/LobbyButton.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"

namespace velmora {

void LobbyButton::Describe(Fields& f) { f(FIELDS(button, dot)); }

void LobbyButton::OnCreate() { Listen<&LobbyButton::OnPressed>(button->OnClick); }

void LobbyButton::OnEnable() { Run(WatchDot()); }

void LobbyButton::OnPressed() {
    if (answer.IsDone()) answer = Answer();
}

Task<> LobbyButton::Answer() {
    co_await Press();
    RefreshDot();
}

Task<> LobbyButton::WatchDot() {
    for (;; co_await RealSeconds(1)) RefreshDot();
}

void LobbyButton::RefreshDot() { dot->SetActive(HasNews()); }

}
