#pragma once
#include "engine/draw/Geometry.h"
#include "engine/ui/PointerTarget.h"
#include "level/tutorial/TutorScreen.h"

namespace velmora {

/// A hole in the dark over something that the player shall tap. It hands him the tap.
class TutorHighlightView : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void Init(const HoleTarget& hole, const TutorScreenArgs& step);
    void HideView();
    Rect OnScreen() const;

    bool IsInteractable() const override { return !isPassed; }
    void Press(Vec2 at) override;
    void Click() override;

private:
    Ref<Node> finger, outline, target;
    bool needClickOnTarget = false, isPassed = false;
    Vec2 pressedAt;
};

}
