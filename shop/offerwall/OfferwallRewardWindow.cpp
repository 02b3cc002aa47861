/*
 * Displays crystals that are already in the wallet and lets them fly to the balance at a press.
 * Setup holds the amount back on the crystal plate, the press hands it over to the flight, and the
 * window hides when the flight time is over. Nothing here changes the wallet.
 */
#include "shop/offerwall/OfferwallRewardWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<OfferwallRewardWindow> window;

static constexpr double flightTime = 1.5;

void OfferwallRewardWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(counter, icon, button, crystalWidget));
}

void OfferwallRewardWindow::Setup(int crystalAmount) {
    crystals = crystalAmount;
    // A window that is set up again must take a press again.
    isPressed = false;
    counter->SetText(Format("{0}", crystals));
    crystalWidget->ClearRetained();
    crystalWidget->Retain(crystals);
}

void OfferwallRewardWindow::OnEnable() { Listen<&OfferwallRewardWindow::OnButtonClick>(button->OnClick); }

void OfferwallRewardWindow::OnButtonClick() {
    // The exchange lets the first press through; later ones would launch a second flight.
    if (!std::exchange(isPressed, true)) Run(FlyAndHide());
}

Task<> OfferwallRewardWindow::FlyAndHide() {
    crystalWidget->ClearRetained();   // the flight holds them back itself
    flying.Launch(ItemIds::Crystals, crystals, Layout::OnScreen(*icon).Centre());
    co_await RealSeconds(flightTime);
    Hide();
}

}
