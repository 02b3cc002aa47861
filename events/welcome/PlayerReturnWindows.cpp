/*
 * Shows a return as windows over one PlayerReturnController: the welcome with its present, the
 * levels won so far and the end. The windows mostly read its state, but the first also confirms
 * the present and the second marks the wins as shown. In the lobby a widget place follows the
 * controller's refreshes, and its button opens the progress window.
 */
#include "events/welcome/PlayerReturnWindows.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PlayerReturnStartWindow> startWindow;
static const WindowClass<PlayerReturnProgressWindow> progressWindow;
static const WindowClass<PlayerReturnFinishWindow> finishWindow;
template struct Components<PlayerReturnWidget, PlayerReturnWidgetPlace>;

// With the TextName Ghost the start window gets "AB and PR/PlayerReturn/StartWindow/Ghost".
static std::string Term(const char* window, const PlayerReturnController& player) {
    return Format("AB and PR/PlayerReturn/{0}/{1}", window, player.TextName());
}

// Welcome

void PlayerReturnStartWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(message, promise, rewards, okButton));
}

void PlayerReturnStartWindow::Setup() {
    message->SetTerm(Term("StartWindow", playerReturn));
    promise->SetTerm(Term("ProgressWindow", playerReturn));
    rewards->SetReward(playerReturn.GetReward());
}

void PlayerReturnStartWindow::OnEnable() { Listen<&PlayerReturnStartWindow::Take>(okButton->OnClick); }

/// It flies to the plates of the lobby.
void PlayerReturnStartWindow::Take() {
    // Read before the confirmation, which sets the return in progress: a second press then finds
    // InProgress true, and nothing flies again.
    const CashData present = playerReturn.InProgress() ? CashData() : playerReturn.GetReward();
    playerReturn.OnRewardConfirmed(false);
    for (const auto& [item, count] : present.Items()) flying.Launch(item, count, Layout::OnScreen(*rewards->node).Centre());
    Hide();
}

// Three levels

void PlayerReturnProgressWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(message, wonLevels, okButton));
}

void PlayerReturnProgressWindow::Setup() {
    message->SetTerm(Term("ProgressWindow", playerReturn));
    // Lights only the marks shown on an earlier visit. With one shown and two won, the first is
    // lit here and HandleWindowShown pops the second.
    for (std::size_t i = 0; i < wonLevels.size(); ++i) wonLevels[i]->SetActive(int(i) < playerReturn.ShownWins());
}

void PlayerReturnProgressWindow::OnEnable() { Listen<&PlayerReturnProgressWindow::Close>(okButton->OnClick); }

void PlayerReturnProgressWindow::HandleWindowShown() {
    // Stops at the number of marks when there are more wins than that. SetWinsShown follows the
    // loop because the loop starts at ShownWins.
    for (int i = playerReturn.ShownWins(); i < std::min(playerReturn.Wins(), int(wonLevels.size())); ++i) {
        wonLevels[i]->SetActive(true);
        Tween::Punch(wonLevels[i], 0.6f, 0.5f).Play();
    }
    playerReturn.SetWinsShown();
}

void PlayerReturnFinishWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(message, okButton));
}

void PlayerReturnFinishWindow::Setup() { message->SetTerm(Term("FinishWindow", playerReturn)); }
void PlayerReturnFinishWindow::OnEnable() { Listen<&PlayerReturnFinishWindow::Close>(okButton->OnClick); }

// The lobby

void PlayerReturnWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(wins));
}

Task<> PlayerReturnWidget::Answer() { return windows.ShowWindowCoroutine<PlayerReturnProgressWindow>("lobby"); }

bool PlayerReturnWidget::HasPresent() {
    // The question about a present doubles as the moment when the counter is written.
    wins->SetText(Format("{0}/{1}", playerReturn.Wins(), PlayerReturnController::WinsForMainReward));
    return false;   // its present opens by itself
}

Node& PlayerReturnWidgetPlace::CreateInstance() { return *Templates::MakeView<PlayerReturnWidget>(*node).node; }

void PlayerReturnWidgetPlace::OnEnable() {
    Listen<&PlayerReturnWidgetPlace::CheckWidgetLoad>(playerReturn.StateRefreshed);
    // A refresh fired before the listening began is not heard, so the state is checked once right
    // away.
    CheckWidgetLoad();
}

}
