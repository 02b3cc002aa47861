#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

class Animator;

/// Any pet, as high as its node: `view->Show("PetCat");` At a tap it is happy.
class PetView : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void Show(std::string newPet);   // without a name: none
    void PlayTapAnim();
    void PlayRunAnim();
    void PlayIdleAnim();
    void Click() override { PlayTapAnim(); }

protected:
    void OnCreate() override;

private:
    std::string pet;
    Ref<Animator> animator;
};

}
