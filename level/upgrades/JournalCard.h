/*
 * Declares the card that shows one upgrade of the journal. Its owner picks the upgrade with
 * SetCard; the details are then read anew from the injected shop and controllers, so the card
 * itself remembers only the id.
 */
#pragma once
#include "engine/object/Component.h"
#include "level/upgrades/UpgradeShop.h"

namespace velmora {

class AdvertisingButton;
class AnimatedProgressBar;
class Button;
class HotelLocationInfosFacade;
class Image;
class JournalUpgradeBar;
class PrettyTimer;
class Text;
class Texts;
class UpgradesController;
class WalletController;
class WindowManager;

/// The thing that is chosen in the journal: what its next tier looks like, does and costs, or how long it is on its way.
class JournalCard : public Component {
public:
    void Describe(Fields& f) override;
    void SetCard(const std::string& id);
    // Changes nothing when the shop does not know the id or has no saved state for it.
    void Refresh();

protected:
    void OnEnable() override;

private:
    void ShowSpecs(const UpgradeShop::Item& item);
    void ShowPrice(const UpgradeShop::Item& item);
    void ShowDelivery(const UpgradeState& upgrade);
    void OnUpgrade();
    void OnPayoff();
    void OnAdButton();
    void OfferExchange(const UpgradeShop::Item& item);

    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
    Texts& texts = Inject();
    ProgressControllerFacade& progress = Inject();

    // What Refresh reads and the buttons act on.
    std::string upgradeId;
    Ref<AdvertisingButton> adButton;
    Ref<Text> adText;
    Ref<Text> title, description, upgradeCostCoins, upgradeCostCryst, deliveryLabel, planeDeliveryLabel, payoffBtnText, lockedCardText,
        maxRate;
    Ref<Image> art;
    Ref<AnimatedProgressBar> journalTimerBar;
    Ref<PrettyTimer> timer;
    Ref<Button> upgradeButton, payoffBtn;
    Ref<Node> upgradeRoot, deliveryRoot, specLayout, allDone;
    // A fixed set of bars: surplus ones are hidden, and specs beyond their number are not shown.
    std::vector<Ref<JournalUpgradeBar>> upgradeBars;
};

}
