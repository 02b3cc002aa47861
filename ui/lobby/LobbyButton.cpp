#include "ui/lobby/LobbyButton.h"
#include "engine/record/Fields.h"

namespace velmora {

void LobbyButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(dot));
}

void LobbyButton::OnCreate() { Listen<&LobbyButton::OnPressed>(OnClick); }

void LobbyButton::OnPressed() {
    if (answer.IsDone()) answer = AnswerPress();
}

Task<> LobbyButton::AnswerPress() {
    co_await Answer();
    if (IsRunning()) RefreshDot();
}

Task<> LobbyButton::WatchDot() {
    for (;; co_await RealSeconds(1)) RefreshDot();
}

}
