/*
 * Shows what an upgrade costs when crystals stand in for missing coins, and pays that fare on the
 * button.
 */
#include "level/upgrades/ExchangeWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "level/upgrades/UpgradesController.h"
#include "ui/IBankUIProvider.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExchangeWindow> exchange;

void ExchangeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(coinsLackLabel, fareCoinsLabel, fareCrystLabel, buyBtn));
}

void ExchangeWindow::Setup(std::string id, int coinsPrice, int coinsLack, int crystals) {
    upgradeId = std::move(id);
    // The coins that are not lacking are still part of the fare: a price of 500 with 120 lacking
    // leaves 380. With all 500 lacking it is 0 and the label is hidden.
    fareCoins = coinsPrice - coinsLack;
    fareCryst = crystals;
    coinsLackLabel->SetTerm("Windows/ExchangeWindow/Text", {{"COINS", coinsLack}});
    fareCoinsLabel->SetText(Format("{0}", fareCoins));
    fareCoinsLabel->SetActive(fareCoins > 0);
    fareCrystLabel->SetText(Format("{0}", crystals));
}

void ExchangeWindow::OnEnable() { Listen<&ExchangeWindow::BuyThing>(buyBtn->OnClick); }

void ExchangeWindow::BuyThing() {
    // Too few crystals lead to the bank and the window stays open, as it does when
    // RaiseTierForHard returns false.
    if (upgrades.Crystals() < fareCryst) return IBankUIProvider::ShowBank("upgrade_coins_exchange");
    if (upgrades.RaiseTierForHard(upgradeId, fareCoins, fareCryst)) ForceHide();
}

}
