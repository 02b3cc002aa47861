#include "ui/lobby/AdditionalWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<AdditionalWindow> additional(WindowType::AdditionalWindow);

static constexpr int crystals = GeneralConfigs::LivePrice * GeneralConfigs::LiveRestoreAmount;
static CashData Price() { return {{ItemIds::Crystals, crystals}}; }

void AdditionalWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(amountText, buyBtn));
}

void AdditionalWindow::OnEnable() {
    Listen<&AdditionalWindow::OnBuyButtonClick>(buyBtn->OnClick);
    amountText->SetText(Format("{0}", crystals));
    buyBtn->SetInteractable(wallet.CanAfford(Price()));
}

/// One may have come back by itself in the meantime: a full heart costs nothing.
void AdditionalWindow::OnBuyButtonClick() {
    if (!lives.IsMaxLives()) {
        if (!wallet.CanAfford(Price()) || !wallet.Debit(Price(), {"buy_life", "live"})) return;
        lives.AddLive();
    }
    ForceHide();
}

}
