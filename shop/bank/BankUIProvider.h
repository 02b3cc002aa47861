/*
 * Declares the service through which the game opens the bank and asks about its state. The public
 * calls return at once; opening may go on in a task while content is loaded. The questions about
 * sale, news and availability depend on isStarted, which Init sets.
 */
#pragma once
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "ui/IBankUIProvider.h"

namespace velmora {

class BankCrystalSaleFacade;
class CyclicOffersController;
class IRemoteSettingsProvider;
class PurchasesController;
class ShopController;
class WindowManager;

/// The one way into the bank, and what the player sees of a purchase's end.
class BankUIProvider : public StateControllerBase, public IBankUIProvider {
public:
    void Init() override;
    /// The remote setting "NewBank" says {"Enabled": true}.
    bool NewBankIsEnabled() const { return isNewBank; }

    void TryShowBankWindow(std::string source, bool bigWithoutAnimation = false) override;

    void TryShowFailedWindow() override;
    bool IsBankAvailable() const override;
    bool HasCrystalSale() const override;
    bool HasNews() const override;

private:
    Task<> InitRemoteSettingsData();
    // A method of its own, so that Init can bind it as the listener for three different events.
    void TellAvailable() { OnBankAvailableChanged(); }
    Task<> ShowBankWindowWhenReady(std::string source, bool bigWithoutAnimation);

    // isNewBank stays false until the remote answer has come, so a purchase that fails earlier
    // shows the old window.
    bool isStarted = false, isNewBank = false;
    ShopController& shop = Inject();
    Lazy<PurchasesController> purchases = Inject();
    Lazy<BankCrystalSaleFacade> crystalSale = Inject();
    Lazy<CyclicOffersController> ownOffers = Inject();
    WindowManager& windows = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
};

}
