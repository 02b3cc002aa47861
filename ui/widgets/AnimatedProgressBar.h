#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Curve.h"
#include "engine/tween/Tween.h"
#include "engine/ui/OptionalParts.h"
#include <optional>

namespace velmora {

class Text;

/// A bar that grows from what it shows to a new value. Its node is filled, or its images are; a spark may run along with the end.
class AnimatedProgressBar : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    /// At once. The curve says by how much a value below the highest is shown larger or smaller.
    void Init(float currentValue, float maxValue, std::optional<Curve> fillCurve = {});
    /// Grows to it, and falls at once. Ends when it is there, or has something newer to show.
    Task<> InitAsync(float currentValue, float maxValue, float animDuration = -1);   // seconds; below 0: fillDuration
    void Copy(const AnimatedProgressBar& other) { Init(other.CurrentValue(), other.MaxValue()); }
    float CurrentValue() const { return shown; }
    float MaxValue() const { return maxValue; }

protected:
    void OnDisable() override;

private:
    float Respond(float value);
    void Show(float value);
    void UpdateText();

    std::vector<Ref<Node>> images;
    Ref<Node> vfx;   // in the middle of the bar, until it runs
    Ref<Text> progressText;
    float fillDuration = 0.5f;

    float shown = 0, maxValue = 1;
    float lastCurrentValue = 0, displayCurrentValue = 0;   // as it was told, and as the text says
    std::optional<Curve> progressFillAnimationCurve;
    Tween animation;
    int calls = 0;
};

}
