#pragma once
#include "core/utils/Inplaceable.h"
#include "engine/draw/Size.h"
#include "engine/tween/Tween.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class Animator;
struct Game_Paused;

/// Lets a row of pictures fade one after the other, all of them in that time.
class GradualFadeAnimation : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    void Begin();
    void ForceStop();

private:
    InplaceableFloat duration = 10;
    float fadeDefault = 0, fadeFrom = 1, fadeTo = 0;
    Ease ease = Ease::InExpo;
    std::vector<Ref<Node>> sprites;
    Tween mainSequence;
};

/// Hangs upright from whatever moves it, and sways in the wind.
class Balloon : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnStart() override;

private:
    /// Turns and stretches one part by chance, without end.
    struct Scalotator {
        Ref<Node> target;
        float rotDelta = 0;   // degrees
        Size scaleDelta;
        float speed = 3;   // seconds for the whole way
        float centerRot = 0;
        Vec2 centerScale;
        void Describe(Fields& f) { f(FIELDS(target, rotDelta, scaleDelta, speed)); }
    };
    void OnLateUpdate() override;
    void SwayNext(Scalotator& part);
    void StretchNext(Scalotator& part);

    Scalotator rope, loon;
};

/// Is busy as long as there is room for more: its animator's "IsOpen" is true while one of the slots shows nothing.
class SouvenirFeeder : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    void UpdateState();

protected:
    void OnStart() override { UpdateState(); }

private:
    std::vector<Ref<Node>> slots;
    Ref<Animator> animator;   // else its own
};

/// Its animator goes on where it was when its node comes back.
class KeepAnimatorDefaults : public Component {
protected:
    void OnCreate() override;
};

/// Its animator rests while the game is paused.
class SkeletonPauser : public Component {
protected:
    void OnCreate() override;

private:
    void OnPaused(const Game_Paused& e);
};

}
