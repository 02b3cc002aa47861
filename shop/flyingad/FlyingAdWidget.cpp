/*
 * Moves the present along its curve, reacts to the catch and fits both into the steps of the
 * lobby. StartMove resets the look and runs Travel, which frame by frame starts or stops the tween
 * while `way` keeps the place reached. A catch stops the flight and asks the controller for the
 * ad; its answer leads either to Burst or back to flying. The layer provides the widget, one lobby
 * step starts it, and another holds the lobby while it bursts.
 */
#include "shop/flyingad/FlyingAdWidget.h"
#include "core/debug/TesterSetting.h"
#include "core/events/PurchaseEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "meta/lessons/TutorScreen.h"
#include "shop/flyingad/FlyingAdController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<FlyingAdLayer, FlyingAdWidget>;
static const TesterSetting<bool> pauseOnTutors("FlyingAd_PauseOnTutors", false), ignoreTimeScale("FlyingAd_IgnoreTimeScale", false);

void FlyingAdWidget::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(waypoints, widgetContent, rewardImage, flyingTime));
}

void FlyingAdWidget::OnCreate() {
    Listen<&FlyingAdWidget::OnCaught>(OnClick);
    Listen<&FlyingAdWidget::OnAdShowed>(flyingAd.OnFlyingAdShowed);
    Listen<&FlyingAdWidget::OnRewarded>();
}

/// A level has begun, or the lobby was left.
void FlyingAdWidget::OnDisable() {
    // `isBursting` is cleared here and not in Burst, so an interrupted burst cannot hold up
    // FlyingAdRewardActivity. Switching itself off keeps the widget from returning half way when
    // its parent is enabled again.
    flight.Kill();
    isBursting = false;
    SetActive(false);
}

void FlyingAdWidget::StartMove() {
    UICashDataProvider& visuals = Inject();
    // The reward must not be null. ShowFlyingAdWidgetActivity sees to that by asking
    // CanShowAdWidget first.
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(*flyingAd.FlyingAdReward());
    if (!items.empty()) rewardImage->SetSprite(items[0].SpriteBig);
    // The same widget flies again and again, so this undoes what the last flight left: the place,
    // the size and transparency from Burst, and the lock from OnCaught.
    way = 0;
    widgetContent->scale = {1, 1};
    widgetContent->alpha = 1;
    SetInteractable(true);
    SetActive(true);
    flyingAd.OnShown();
    Run(Travel());
}

/// Behind a window it waits.
Task<> FlyingAdWidget::Travel() {
    // Killing the tween loses nothing, as Fly goes on from `way`. After a catch the widget is not
    // interactable, so no new tween starts while the ad or the burst lasts.
    for (;; co_await NextFrame())
        if (windows.IsBusy() || (pauseOnTutors.Get() && tutorial && tutorial->IsShown())) flight.Kill();
        else if (IsInteractable() && !flight.IsActive()) Fly();
}

void FlyingAdWidget::Fly() {
    // The time is that of the remaining way: with 10 seconds and `way` at 0.4 it takes 6. Together
    // with the linear ease this keeps the speed the same however often the flight is interrupted.
    flight.Replace(Tween::Value(way, 1, flyingTime * (1 - way),
                                [this](float now) {
                                    way = now;
                                    widgetContent->position = PointAt(way);
                                })
                       .Ease(Ease::Linear)
                       .For(this)
                       .OnComplete([this] { SetActive(false); }));
    if (!ignoreTimeScale.Get()) flight.Scaled();
}

/// Between two points the curve heads from the one before to the one after.
Vec2 FlyingAdWidget::PointAt(float share) const {
    // With five points `last` is 4, so a share of 0.6 gives place 2.4: the piece from point 2 to
    // point 3, with `t` at 0.4.
    const int last = int(waypoints.size()) - 1;
    const float place = std::clamp(share, 0.f, 1.f) * float(last);
    // At share 1 the place is `last` itself, where no piece begins. The limit keeps the last
    // piece, and `t` becomes 1.
    const int from = std::min(int(place), last - 1);
    const float t = place - float(from);
    // Beyond either end the end point is taken again, so the first and last pieces also have their
    // four points.
    auto point = [&](int i) { return waypoints[std::clamp(i, 0, last)]; };
    const Size a = point(from - 1), b = point(from), c = point(from + 1), d = point(from + 2);
    // A Catmull-Rom curve: `t` 0 gives b, `t` 1 gives c, and so it passes through the waypoints
    // themselves. For 0, 0, 10, 20 the middle is 4.375.
    auto blend = [t](float a, float b, float c, float d) {
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    };
    return {blend(a.x, b.x, c.x, d.x), blend(a.y, b.y, c.y, d.y)};
}

void FlyingAdWidget::OnCaught() {
    flight.Kill();
    // Keeps a second tap from asking for a second ad, and keeps Travel from flying on behind the
    // first.
    SetInteractable(false);
    flyingAd.ShowAd();
}

/// Without an ad it flies on, and can be caught again.
void FlyingAdWidget::OnAdShowed(const bool& isPaid) {
    // The controller reports to its listeners whether or not they fly, so a widget that has gone
    // meanwhile must not burst.
    if (!IsActive()) return;
    SetInteractable(!isPaid);
    if (isPaid) Run(Burst());
}

/// Who has just seen another ad is left in peace.
void FlyingAdWidget::OnRewarded(const Ads_RewardedEvent& event) {
    // Its own ad is left out, or the widget would vanish before the burst.
    if (event.Type != AdTypes::FlyingAd) SetActive(false);
}

Task<> FlyingAdWidget::Burst() {
    isBursting = true;
    // The wallet was paid before this; here the goods are shown flying off from the picture.
    flying.Collect(*flyingAd.FlyingAdReward(), rewardImage->node);
    Tween::Scale(widgetContent, 1.5f, 0.25f).Play();
    Tween::Fade(widgetContent, 0, 0.25f).Play();
    // Longer than the two tweens of 0.25 seconds. `isBursting` stays set for the whole second, and
    // SetActive then leads to OnDisable, which clears it.
    co_await RealSeconds(1);
    SetActive(false);
}

Ref<FlyingAdWidget> FlyingAdLayer::Widget() const { return WidgetObject() ? WidgetObject()->Find<FlyingAdWidget>(true) : nullptr; }
bool FlyingAdLayer::IsFeatureActive() const { return flyingAd.IsFeatureEnabled(); }
std::string FlyingAdLayer::CurrentSkinId() const { return flyingAd.SkinId(); }
Node& FlyingAdLayer::CreateInstance() { return Templates::Make("widgets/FlyingAdWidget", *node); }

void FlyingAdLayer::OnEnable() {
    Listen<Ads_AvailabilityChanged, &FlyingAdLayer::CheckWidgetLoad>();
    // Checked once right away too, since availability may have been settled before this began to
    // listen.
    CheckWidgetLoad();
}

namespace {

class ShowFlyingAdWidgetActivity : public LobbyStep {
    Ref<FlyingAdWidget> Widget() const { return layer ? layer->Widget() : nullptr; }
    // A flight under way must not be started afresh, even if another level has been won meanwhile.
    bool IsWanted() const override { return Widget() && !Widget()->IsFlying() && flyingAd.CanShowAdWidget(); }
    Task<> Show() override {
        Widget()->StartMove();
        // Done as soon as the flight has begun, so the lobby's other steps do not wait for it to
        // end.
        return {};
    }
    SceneSingleton<FlyingAdLayer> layer;
    FlyingAdController& flyingAd = Inject();
};
const LobbySteps<ShowFlyingAdWidgetActivity> show;

/// Nothing else pops up while it bursts.
class FlyingAdRewardActivity : public LobbyStep {
    bool IsWanted() const override { return layer && layer->Widget() && layer->Widget()->IsBursting(); }
    Task<> Show() override {
        // Also ends when the layer or its widget is gone, because IsWanted is then false.
        co_await Until([this] { return !IsWanted(); });
    }
    SceneSingleton<FlyingAdLayer> layer;
};
const LobbySteps<FlyingAdRewardActivity> reward;

}

}
