#pragma once
#include "engine/object/Component.h"

namespace velmora {

class BoostersController;
class Image;

/// A bar over a place or person of the level. It fills in the game's time, then leaves by itself.
class Timer : public Component {
public:
    void Describe(Fields& f) override;

    void Show(const Ref<Node>& point, float time) { ShowFrom(point, 0, time); }
    /// Goes on from where it was.
    void ShowFrom(const Ref<Node>& point, float startTime, float time);
    void Hide() const;

    float Duration() const { return duration; }
    /// Begins anew.
    void SetDuration(float seconds);

private:
    void OnUpdate() override;
    void Fill();

    Ref<Image> bar;
    Ref<Node> diCog;   // while a booster makes it quick
    Lazy<BoostersController> boosters = Inject();
    float duration = 1, passed = 0;
};

/// A bar over a place of the level, filled by its owner.
class TimeSlider : public Component {
public:
    void Describe(Fields& f) override;

    float Progress() const { return progress; }
    void SetProgress(float share);   // 0 to 1
    void Show(const Ref<Node>& point);
    void Hide() const;

private:
    Ref<Image> Bar;
    float progress = 0;
};

}
