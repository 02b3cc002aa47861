/*
 * Offers a way out of the ads: a window whose button leads to the bank, and a lobby step that
 * opens it once InterstitialAdsController wants it.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// Who buys anything is rid of ads that come by themselves: the way into the bank.
class InterstitialNoAdsWindowView : public WindowController {
public:
    void Describe(Fields& f) override {
        WindowController::Describe(f);
        // OnEnable uses the button without a check, so it must be listed here under the name it
        // has in the window.
        f(FIELDS(openBankBtn));
    }

protected:
    void OnEnable() override { Listen<&InterstitialNoAdsWindowView::OpenBank>(openBankBtn->OnClick); }

private:
    void OpenBank() {
        Hide();
        IBankUIProvider::ShowBank("no_ads");
    }
    Ref<Button> openBankBtn;
};
const WindowClass<InterstitialNoAdsWindowView> window;

class InterstitialWindowsActivity : public LobbyStep {
    bool IsWanted() const override { return interstitials.IsNoAdsWindowWanted(); }
    Task<> Show() override {
        // Taken back before the wait, so the step isn't wanted again while its window is open or
        // after it closes.
        interstitials.OnNoAdsWindowShown();
        co_await windows.ShowWindowCoroutine<InterstitialNoAdsWindowView>("lobby");
    }
    InterstitialAdsController& interstitials = Inject();
};
const Installer activity("InterstitialWindowsActivity", [](Container& c) { c.Single<InterstitialWindowsActivity>().As<LobbyStep>(); });

}
}
