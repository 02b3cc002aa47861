#pragma once
#include "core/SceneSingleton.h"
#include "core/relays/SceneCallbacks.h"
#include "core/utils/Inplaceable.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class Animator;
class Image;

/// Burns for a while once it is lit, and warms whoever waits beside it. It is enabled as long as it burns.
class Fireplace : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    bool IsWarm() const { return IsEnabled(); }
    /// Lights it. Its time begins anew when it burns already.
    void EnableWarm();
    void DisableWarm();
    SceneEvent onEnableWarm, onDisableWarm;

protected:
    void OnEnable() override;
    void OnStart() override { SetEnabled(false); }   // each hotel begins cold

private:
    /// Shows how long it will still burn.
    struct Timer {
        Ref<velmora::Animator> animator;
        Ref<Image> fillImage;
        void Describe(Fields& f);
        void SetEnabled(bool enabled) const;
        void SetFillAmount(float share) const;
    };

    void OnUpdate() override;
    void UpdateTimerFill() const { timer.SetFillAmount(1 - warmProcess); }

    InplaceableFloat WarmDuration = 15;   // seconds
    Ref<velmora::Animator> Animator;
    Timer timer;
    float warmProcess = 0;   // the share of its time that is over
};

/// Tells things elsewhere in the scene when the fire begins and ends to burn.
class FireplaceEventRelay : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnStart() override;

private:
    void OnEnableWarm() { Invoke(onEnableWarm, *node); }
    void OnDisableWarm() { Invoke(onDisableWarm, *node); }

    bool invokeAppropriateEventOnEnable = false;
    SceneCallbacks onEnableWarm, onDisableWarm;
    SceneSingleton<Fireplace> firePlace;
};

}
