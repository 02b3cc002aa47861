#pragma once
#include "core/SceneSingleton.h"
#include "engine/record/Enum.h"
#include "engine/record/OrderedMap.h"
#include "engine/tween/Curve.h"
#include "engine/ui/OptionalParts.h"
#include <optional>

namespace velmora {

class ObjectivesController;

/// LevelTimer: evening falls as the level's time runs out. ManualGlobal: the scene goes on with the light in which the last one
/// ended. ManualLocal: it has a light of its own.
ENUM(DayNightControlMode, LevelTimer, ManualGlobal, ManualLocal);

/// Shows a second picture over that of its node, by the share that it is told.
class SpriteSwapperBlock : public Component {
public:
    void Describe(Fields& f) override;
    std::string sprite;   // of the night
    void Sample(float share) { swapAlpha = share; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnDraw(Canvas& canvas) override;
    float swapAlpha = 0;
};

/// Darkens a hotel towards night: lamps light up, people stand in their light, and pictures of the day become those of the night.
class DayNightCycler : public Component, public OptionalParts {
public:
    using ControlMode = DayNightControlMode;
    static constexpr float NightStart = 0.63f, NightEnd = 0.8f;   // shares of the level's time

    /// Things that change their colour alike. A colour's alpha is how much of them shows.
    struct TintGroup {
        std::string tag;                   // also all nodes of that name below the swapRoot
        std::vector<Ref<Node>> sprites;    // one without a picture of its own colours all that is below it
        Color day, night;
        Curve tintCurve;
        float randomOffsetRange = 0;       // each is up to so much earlier or later than the others
        std::vector<float> randomator;

        void Describe(Fields& f);
        void Sample(float dayNight) const;
    };

    void Describe(Fields& f) override;
    /// 0 is day, 1 is night.
    float DayNight() const { return dayNight; }
    /// It becomes as dark as that, and stays so until it is let go.
    void Hold(float share) { held = share; }
    void LetGo() { held = {}; }

protected:
    void OnStart() override;

private:
    void OnUpdate() override;
    float Wanted() const;

    static inline float prevDelta = -1;   // what the last one showed

    ControlMode mode = ControlMode::LevelTimer;
    float dayNight = 0;
    float own = 0;   // what it shows in a manual mode
    std::vector<TintGroup> tintGroups;
    OrderedMap<std::string, std::string> spriteSwaps;   // the picture of the night for that of the day
    Ref<Node> spriteSwapRoot;                           // none: the whole scene
    std::optional<float> held;
    ObjectivesController& objectives = Inject();
};

/// As long as it is there, it is night.
class NightTime : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    float dayNight = 1;
    SceneSingleton<DayNightCycler> cycler;
};

}
