/*
 * Runs the event's three windows: the invitation with its countdown, the exchange of leftover
 * currency for coins, and the flags for a row of wins. The end window keeps its coins off the
 * plates from Setup until the player collects them or the window closes. Setup has to come before
 * the click, as it fills in the coins that fly.
 */
#include "events/dodoz/DodozWindows.h"
#include "core/ISceneLoader.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/dodoz/DodozSkinInfo.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<DodozStartWindow> startWindow;
static const WindowClass<DodozEndWindow> endWindow;
static const WindowClass<DodozMultInfoWindow> multiplierWindow;

void DodozStartWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(buttonTootip, buttonOpen, textTimer, bubblePrefab));
}

void DodozStartWindow::OnEnable() {
    Listen<&DodozStartWindow::ToggleTooltip>(buttonTootip->OnClick);
    Listen<&DodozStartWindow::OnOpenClick>(buttonOpen->OnClick);
    Listen<&DodozStartWindow::ForceHide>(dodoz.OnTimeOver);
    bubblePrefab->FastHide();
    textTimer->CountDown([&dodoz = dodoz] { return dodoz.EventEndTimeSpan(); });
}

void DodozStartWindow::ToggleTooltip() {
    const DodozMap map = dodoz.Map();
    // Shows the reward of the last bowl on the path; with an empty path there is none to show.
    if (map.pathLength > 0) bubblePrefab->Toggle(dodoz.RewardOf(map[map.pathLength - 1]), 3);
}

void DodozStartWindow::OnOpenClick() {
    Hide();
    dodoz.LoadScene();
}

// The end

void DodozEndWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(imageCoins, buttonOpen, textMessage, textCurrency, textCoins));
}

void DodozEndWindow::Setup(DodozController::Exchange end) {
    const DataFile<DodozSkinInfo> skin = end.skinId;
    const DodozSkinInfo usual;
    // Refers to one of the two locals above, so both must live until the texts are set.
    const DodozSkinInfo& words = skin ? *skin : usual;
    textMessage->SetTerm(end.isPathCompleted ? words.ExchangeWindowWinText : words.ExchangeWindowLoseText);
    textCurrency->SetText(std::to_string(end.currency));
    textCoins->SetText(std::to_string(end.coins));
    // Kept in the member too, because OnOpenClick needs the same amount later.
    unseen.Hold(coins = {{ItemIds::Coins, end.coins}});
}

void DodozEndWindow::OnEnable() { Listen<&DodozEndWindow::OnOpenClick>(buttonOpen->OnClick); }

void DodozEndWindow::OnDisable() {
    // After a click on the button this is the second release; closed in another way, it is the
    // only one.
    unseen.Release();   // however it was closed
    WindowController::OnDisable();
}

void DodozEndWindow::OnOpenClick() {
    // Released before the coins fly, so that the plates can count them.
    unseen.Release();
    flying.Collect(coins, imageCoins);
    Hide();
}

// A row of wins

void DodozMultInfoWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(flags));
}

void DodozMultInfoWindow::Setup() {
    const DodozCurrencyChangeInfo next = dodoz.NextIncome();
    // Flag i stands for multiplier i + 2, so a Mult of 3 turns the second flag red. Away from the
    // last location all stay blue.
    for (int i = 0; i < int(flags.size()); ++i) flags[i]->box.skin = next.IsOnLastLocation && next.Mult == i + 2 ? "red" : "blue";
}

}
