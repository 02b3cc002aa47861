#pragma once
#include "core/SceneSingleton.h"
#include "engine/draw/Size.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class FlyingAdController;
class Image;
class ResourceFlyingController;
class TutorScreen;
class WindowManager;
struct Ads_RewardedEvent;

/// Flies once through the points of its template, in a smooth curve, and carries a present.
class FlyingAdWidget : public Button {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void StartMove();
    bool IsFlying() const { return IsActive(); }
    bool IsBursting() const { return isBursting; }

protected:
    void OnCreate() override;
    void OnDisable() override;

private:
    Task<> Travel();
    void Fly();
    void OnCaught();
    void OnAdShowed(const bool& isPaid);
    void OnRewarded(const Ads_RewardedEvent& event);
    Task<> Burst();
    Vec2 PointAt(float way) const;

    std::vector<Size> waypoints;   // from the middle of the screen
    Ref<Node> widgetContent;
    Ref<Image> rewardImage;
    float flyingTime = 10;   // seconds
    float way = 0;           // of it, 0 to 1
    bool isBursting = false;
    Tween flight;
    FlyingAdController& flyingAd = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<TutorScreen> tutorial;
};

/// Where it flies. What it looks like is fetched first.
class FlyingAdLayer : public WidgetPreloaderBase {
public:
    Ref<FlyingAdWidget> Widget() const;

private:
    bool IsFeatureActive() const override;
    std::string CurrentSkinId() const override;
    Node& CreateInstance() override;
    void OnEnable() override;

    FlyingAdController& flyingAd = Inject();
};

}
