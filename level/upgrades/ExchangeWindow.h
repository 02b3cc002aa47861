/*
 * Keeps one offer, the upgrade and its fare in coins and crystals, from Setup until the button
 * pays it.
 */
#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;
class UpgradesController;

/// Offers crystals for the coins that an upgrade lacks.
class ExchangeWindow : public WindowController {
public:
    void Setup(std::string upgradeId, int coinsPrice, int coinsLack, int crystals);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void BuyThing();

    UpgradesController& upgrades = Inject();
    std::string upgradeId;
    // Both come from Setup; fareCoins is the price less what is lacking.
    int fareCoins = 0, fareCryst = 0;
    Ref<Text> coinsLackLabel, fareCoinsLabel, fareCrystLabel;
    Ref<Button> buyBtn;
};

}
