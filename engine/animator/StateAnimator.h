#pragma once
#include "engine/animator/Animator.h"

namespace velmora {

/// Shows one of several looks: the animator's states follow the number "state".
class StateAnimator : public Component {
public:
    void Describe(Fields& f) override;
    int GetState() const;
    void SetState(int value);

private:
    Ref<Animator> animator;
};

}
