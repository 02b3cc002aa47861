#pragma once
#include "engine/object/Component.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

class Animator;

/// One of the places where the hotel's raccoon hides. He looks out of the one that was tapped last.
class EnotScript : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    static Ref<EnotScript> Enot();   // where he is now
    void Show();
    /// Sends him back to where he was before.
    void Hide();
    void Tap();
    void Click() override { Tap(); }

protected:
    void OnStart() override;

private:
    Ref<Animator> animator;
    bool isShownFirst = false;
};

}
