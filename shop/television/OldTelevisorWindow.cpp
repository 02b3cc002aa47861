/*
 * A window with two stages: first the button for the ad, then the button that takes the crystal
 * out. ShowAd asks for the ad, and the event of a rewarded ad turns the window to the second
 * stage. Taking the crystal lets it fly to the balance, after which the window offers another ad
 * or closes.
 */
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Layout.h"
#include "shop/ads/AdButtons.h"
#include "shop/ads/AdsController.h"
#include "shop/ads/AdsGiveRewardController.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/BalancePlates.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowController.h"

namespace velmora {
namespace {

/// The television of old days: one ad, one crystal, which the player takes out himself.
class OldTelevisorWindow : public WindowController {
public:
    void Describe(Fields& f) override {
        WindowController::Describe(f);
        f(FIELDS(firstStage, secondStage, flyingSource, adBtn, getRewardBtn, balanceWidget));
    }

protected:
    void OnEnable() override {
        Listen<&OldTelevisorWindow::ShowAd>(adBtn->OnClick);
        Listen<&OldTelevisorWindow::OnClickGetReward>(getRewardBtn->OnClick);
        Listen<&OldTelevisorWindow::OnAdShowed>();
        SetBtnsAd(true);
    }
    // Closed before the crystal was taken out, the window must not leave the balance plate holding
    // it back.
    void OnDisable() override { balanceWidget->ClearRetained(); }

private:
    void SetBtnsAd(bool isAd) {
        firstStage->SetActive(isAd);
        secondStage->SetActive(!isAd);
    }
    void ShowAd() { rewards.Televisor(); }

    /// It is paid in this frame, and counts when it has been taken out.
    void OnAdShowed(const Ads_RewardedEvent& event) {
        // Ads of other places fire the same event.
        if (event.Type != AdTypes::Televisor) return;
        balanceWidget->Retain(1);
        SetBtnsAd(false);
    }
    void OnClickGetReward() {
        if (secondStage->IsActiveSelf()) Run(GetReward());
    }
    Task<> GetReward() {
        // Hidden at once, so that a second press fails the test in OnClickGetReward and releases
        // nothing twice. Until the flight is over neither stage is on show.
        secondStage->SetActive(false);
        balanceWidget->Release(1);
        flying.Launch(ItemIds::Crystals, 1, Layout::OnScreen(*flyingSource).Centre());
        co_await RealSeconds(1.8);
        // Asked after the pause, as the next ad may have loaded meanwhile.
        if (ads.IsAdAvailableAndLoaded(AdTypes::Televisor)) SetBtnsAd(true);
        else Hide();
    }

    Ref<Node> firstStage, secondStage, flyingSource;
    Ref<AdButton> adBtn;
    Ref<Button> getRewardBtn;
    Ref<BalanceCrystalWidget> balanceWidget;
    AdsController& ads = Inject();
    AdsGiveRewardController& rewards = Inject();
    ResourceFlyingController& flying = Inject();
};
const WindowClass<OldTelevisorWindow> window;

}
}
