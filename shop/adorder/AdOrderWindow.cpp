/*
 * Runs the ad order in the lobby, from the bubble over a character to the window with spinning
 * reels. The generator at the end decides when the bubble comes and goes, and a tap on the shown
 * view opens the window. There Setup gathers the pictures and fills the reels, OnEnable sets them
 * spinning, and the button hands over to AdsOrderController. Its Rewarded callback closes the
 * window and also lets the camera visit the character again next time.
 */
#include "shop/adorder/AdOrderWindow.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/PurchaseEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "shop/adorder/AdsOrderController.h"
#include "shop/ads/AdButtons.h"
#include "ui/activities/LobbyStep.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<AdOrderWindow> window;
template struct Components<AdsOrderView>;

void AdOrderWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(showAdButton, slotItemPrototype, slots));
}

static constexpr int shownPictures = 3;   // on a reel

void AdOrderWindow::Setup() {
    UICashDataProvider& visuals = Inject();
    // Setup may run again: the pictures are gathered anew, while the reels below are only filled
    // up to three children. Rewards without visuals are left out, so the list can stay empty.
    pictures.clear();
    for (const CashData& reward : order.AdsOrderRewards())
        if (const auto items = visuals.GetItemsVisualData(reward); !items.empty()) pictures.push_back(items[0].SpriteBig);
    slotItemPrototype->SetActive(false);
    for (const Ref<Node>& slot : slots)
        while (int(slot->Children().size()) < shownPictures) Templates::Copy(*slotItemPrototype, *slot).SetActive(true);
}

void AdOrderWindow::OnEnable() {
    Listen<&AdOrderWindow::ShowAd>(showAdButton->OnClick);
    Listen<&AdOrderWindow::OnRewarded>(order.Rewarded);
    AnimationSlots();
}

void AdOrderWindow::OnDisable() {
    // The tweens call back into this window, so they are killed when it is disabled. The exchange
    // leaves an empty list for the next OnEnable.
    for (Tween& spinning : std::exchange(sequences, {})) spinning.Kill();
}

/// Each reel begins at another picture, and is a little later at full speed.
void AdOrderWindow::AnimationSlots() {
    // Without pictures nothing may spin, since Turn takes a remainder by their number.
    for (int i = 0; !pictures.empty() && i < int(slots.size()); ++i) {
        const auto turn = [this, i](float way) { Turn(*slots[i], way); };
        // With 4 pictures, reel 0 goes from 0 to 4 in 1.5 seconds and reel 1 from 2.3 to 6.3 in
        // 1.8. After that each moves on by 10000 pictures in 1800 seconds, about 5.6 a second.
        const float begin = 2.3f * float(i), fast = begin + float(pictures.size());
        sequences.push_back(Sequence()
                                .Append(Tween::Value(begin, fast, 1.5f + 0.3f * float(i), turn).Ease(Ease::InSine))
                                .Append(Tween::Value(fast, fast + 10000, 1800, turn).Ease(Ease::Linear)));
        sequences.back().Play();
    }
}

// The whole part of `way` picks the pictures, the fraction shifts the reel. At 2.3 of 4 pictures
// the children show 2, 3 and 0, and the reel stands at -0.3 of a picture's height. At 3.0 the
// pictures move on by one and the shift is back at 0, so three children are enough for an endless
// reel.
void AdOrderWindow::Turn(Node& reel, float way) const {
    const int first = int(way);
    for (int i = 0; i < shownPictures; ++i) reel.Children()[i]->box.sprite = pictures[(first + i) % pictures.size()];
    reel.position.y = (float(first) - way) * slotItemPrototype->node->box.size.y;
}

void AdOrderWindow::ShowAd() { order.ShowAd(); }

void AdsOrderView::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(bubble, character));
}

void AdsOrderView::OnCreate() {
    Hide();
    Listen<&AdsOrderView::OpenWindow>(OnClick);
}

void AdsOrderView::Show() {
    bubble->SetActive(true);
    node->isInteractable = true;
    // Held until Hide resets it.
    silence.emplace(character->name);
    Tween::Punch(bubble, 0.3f, 0.5f).Play();
}

void AdsOrderView::Hide() {
    bubble->SetActive(false);
    node->isInteractable = false;   // taps reach himself
    silence.reset();
}

void AdsOrderView::Win() {
    if (const Ref<Animator> animator = character->Find<Animator>()) animator->SetTrigger("Win");
}

void AdsOrderView::OpenWindow() { windows.ShowWindow<AdOrderWindow>("lobby"); }

namespace {

/// Shows the bubble when there is a film, and takes it away when there is none. The first time the camera looks at him.
class AdsOrderActivityGenerator : public LobbyStep {
public:
    AdsOrderActivityGenerator() {
        Listen<&AdsOrderActivityGenerator::OnTimerStatus>();
        Listen<&AdsOrderActivityGenerator::OnRewarded>(order.Rewarded);
    }
    // A shown bubble needs this step only to be taken away, a hidden one only to appear. Appearing
    // takes a loaded ad, but staying does not, so the bubble does not vanish while the next ad
    // loads.
    bool IsWanted() const override { return riruzo && (riruzo->IsShown() ? !order.IsWanted() : order.IsAvailable()); }
    Task<> Show() override {
        if (riruzo->IsShown()) co_return riruzo->Hide();
        // The flag is set even when there is no camera, and the visit is then skipped.
        const bool isNew = !std::exchange(isShownAnimation, true) && camera;
        if (isNew) {
            camera->AutoZoom(camera->Surroundings(*riruzo->node), 1, true);
            co_await RealSeconds(1);
            if (riruzo) riruzo->Win();
        }
        // The scene may have gone during the wait, so the singletons are asked again after each
        // one.
        if (riruzo) riruzo->Show();
        if (isNew) co_await RealSeconds(1.6);
        // A camera that something else is moving by now is left alone.
        if (isNew && camera && !camera->IsCameraMoving()) camera->AutoZoom(camera->LobbyBoundsSampled(), 0.7f, true);
        // Sent with the first bubble, then once more after each time the ad's timer has gone back
        // to None.
        if (std::exchange(isNeedSendAnalyticShow, false)) analytics.SendEvent("ad_placement_available", {{"type", "ad_order"}});
    }

private:
    void OnTimerStatus(const Ads_TimerStatusChanged& event) {
        isNeedSendAnalyticShow |= event.Type == AdTypes::AdsOrder && event.TimerStatus == AdTimerStatus::None;
    }
    void OnRewarded() { isShownAnimation = false; }

    static inline bool isShownAnimation = false, isNeedSendAnalyticShow = true;   // lobbies come and go
    SceneSingleton<AdsOrderView> riruzo;
    SceneSingleton<BoundedCamera> camera;
    AdsOrderController& order = Inject();
    AnalyticsController& analytics = Inject();
};
const LobbySteps<AdsOrderActivityGenerator> generator;

}

}
