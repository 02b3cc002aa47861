#include "shop/offerwall/OfferwallController.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/debug/TesterSetting.h"
#include "core/time/Ticker.h"
#include "engine/object/Container.h"
#include "shop/Audience.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/offerwall/OfferwallRewardWindow.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class ShopWindow;

static const Installer offerwallInstaller("OfferwallInstaller",
                                          [](Container& c) { c.Single<OfferwallControllerStub>().As<IOfferwallController>(); });

static const TesterSetting<bool> isOn("Offerwall", false);
static constexpr int crystalsForTesters = 5;
static constexpr int avgBillDays = 30;

bool OfferwallControllerStub::OfferwallIsOn() const {
    // All three must hold: the tester setting, the feature switch, and no level being played.
    return isOn.Get() && switchboard.IsFeatureAllowed("Offerwall") && !ticker.IsLevelPlayed();
}

/// From the bank it leads back to the lobby.
Task<> OfferwallControllerStub::ShowOfferWall(std::string source) {
    if (!OfferwallIsOn()) co_return;
    analytics.SendEvent("offerwall_opened", {{"source", source}});
    // Paid before the window opens, so the crystals don't depend on how or when that window
    // closes.
    wallet.Payroll({{ItemIds::Crystals, crystalsForTesters}}, {"offerwall", "offerwall"});
    // Taken before the reward window opens, since that one would be the current window afterwards.
    // A window other than ShopWindow is dropped here and so is not hidden at the end.
    Ref<WindowController> bank = windows->CurrentWindow();
    if (bank && !bank->Is<ShopWindow>()) bank = {};
    co_await windows->ShowWindowCoroutine<OfferwallRewardWindow>("offerwall", crystalsForTesters);
    if (bank) bank->ForceHide();
}

/// Who pays nothing may earn crystals there.
static bool IsForBankAds() {
    IOfferwallController& offerwall = Inject();
    OffersAvgBillCalculator& avgBill = Inject();
    return offerwall.OfferwallIsOn() && avgBill.GetAvgBill(avgBillDays) == 0;
}
static const FilterCondition bankAds("BankAds", &IsForBankAds);
// The exact opposite, so it also holds while the offerwall is off. Of two lots filtered by the
// pair, one fits at a time.
static const FilterCondition noBankAds("NoBankAds", [] { return !IsForBankAds(); });

}
