#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Curve.h"
#include "engine/tween/Tween.h"
#include "level/Enlisted.h"

namespace velmora {

/// Colours whoever stands on its node as the cold does. The colour gives way to his own as the factor goes from 0 to 1.
class FreezeController : public Component {
public:
    void Describe(Fields& f) override;

    Color InitialTintColor() const { return FreezedMaterial; }
    bool IsFrozen() const { return isFrozen; }
    /// He is frozen through.
    void SetFreezedMaterial();
    /// At factor 1 he is warm again, which counts when he was frozen.
    void SetTintColor(Color color, float factor);
    void UpdateTintColor(Color color, float factor);

protected:
    void OnDisable() override;

private:
    void OnDraw(Canvas& canvas) override;

    Color FreezedMaterial{140, 200, 255};
    Color tint;
    bool isFrozen = false;
};

/// Lets the cold come and go on somebody, wave after wave.
class FreezingPulse : public Component {
public:
    void Describe(Fields& f) override;
    void PrepareFreezeMaterial();
    void Freeze();
    void Unfreeze();
    void KillSequence() { mainSequence.Kill(); }
    void SetTint(float position);

protected:
    void OnDisable() override { KillSequence(); }

private:
    Gradient gradient;
    Curve colorFactor;
    float duration = 1;
    int loops = Tween::Endless;
    bool isBackAndForth = false;   // each second wave ebbs away
    Tween mainSequence;
};

/// A guest of a snowy hotel, who may come in frozen.
class AlpsGuest : public Component {
public:
    static int EnabledFrozenCount();

    bool IsFrozen() const;
    /// He thaws while his animator plays "Warm".
    void WarmGuest();
    void FreezeGuest();

protected:
    void OnEnable() override { Enlisted<AlpsGuest>::Join(*this); }
    void OnDisable() override;

private:
    void Show(bool isCold);
};

}
