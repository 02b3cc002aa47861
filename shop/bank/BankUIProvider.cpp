/*
 * Opens the shop window once its content is on the device, and answers whether the bank can be
 * used. Init subscribes to the store, the crystal sale and the personal offers, and passes their
 * changes on as one event. The way to the window leads through a waiting window if content is
 * missing, and ends there if the player leaves or the wait fails. A remote setting picks the look
 * of the window for a failed purchase.
 */
#include "shop/bank/BankUIProvider.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "shop/bank/PurchaseFailedWindow.h"
#include "shop/bank/ShopController.h"
#include "shop/bank/ShopWindow.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/personal/CyclicOffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer bankUIProviderInstaller("BankUIProvider", [](Container& c) {
    c.Single<BankUIProvider>().As<IBankUIProvider, IStateControllerInterface>();
});

static constexpr double longestWait = 5;   // seconds for the content

struct NewBankConfigResponse {
    bool Enabled = false;
    void Describe(Fields& f) { f(FIELDS(Enabled)); }
};

void BankUIProvider::Init() {
    Listen<&BankUIProvider::TellAvailable>(purchases->DataUpdated);
    Listen<&BankUIProvider::TellAvailable>(crystalSale->OnRunningChanged);
    Listen<&BankUIProvider::TellAvailable>(ownOffers->OnRunningChanged);
    isStarted = true;
    InitRemoteSettingsData();
}

// isStarted is asked first, so before Init these three answer false without touching the lazy
// services.
bool BankUIProvider::IsBankAvailable() const { return isStarted && purchases->StoreIsReady(); }
bool BankUIProvider::HasCrystalSale() const { return isStarted && crystalSale->HasActiveSale(); }
bool BankUIProvider::HasNews() const { return isStarted && ownOffers->IsNew(); }

Task<> BankUIProvider::InitRemoteSettingsData() {
    NewBankConfigResponse response;
    // The result of TryParse is not looked at: if nothing is read, Enabled keeps its false and the
    // old look stays.
    TryParse(co_await remoteSettings.GetStringAsync("NewBank"), response);
    isNewBank = response.Enabled;
}

// A shop window in front shakes its balance instead of opening again. One that is open but not in
// front is left as it is, and nothing happens.
void BankUIProvider::TryShowBankWindow(std::string source, bool bigWithoutAnimation) {
    if (const Ref<ShopWindow> open = windows.CurrentWindow<ShopWindow>()) open->AskForCrystals();
    else if (!windows.IsWindowOpened<ShopWindow>()) ShowBankWindowWhenReady(std::move(source), bigWithoutAnimation);
}

Task<> BankUIProvider::ShowBankWindowWhenReady(std::string source, bool bigWithoutAnimation) {
    if (!shop.IsContentReady()) {
        windows.ShowWindow<ConnectionWindow>(source);
        // The outcome of the wait is dropped, because IsContentReady is asked again below and also
        // covers a load that failed before the five seconds were over.
        co_await InTime(shop.EnsureContentLoadedAsync(), longestWait);
        if (!windows.TryForceHideWindow<ConnectionWindow>()) co_return;   // the player has gone elsewhere
        if (!shop.IsContentReady()) co_return windows.ShowWindow<NoInternetWindow>(source);
    }
    if (IsBankAvailable()) crystalSale->TryActivateScheduleSale();   // nobody pays more because he hasn't pressed its tile
    windows.ShowWindow<ShopWindow>(source, source, bigWithoutAnimation);
    // Seen is noted before the event goes out, so listeners that ask HasNews again get the new
    // answer.
    ownOffers->NoteSeen();
    TellAvailable();
}

void BankUIProvider::TryShowFailedWindow() {
    if (isNewBank) windows.ShowWindow<PurchaseFailedNewWindow>("purchase");
    else windows.ShowWindow<PurchaseFailedWindow>("purchase");
}

}
