#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;

/// A row that is longer than its place: a button at each side moves it, as long as there is more on that side.
class HorizontalRewardScroller : public Component {
public:
    void Describe(Fields& f) override;
    /// What scrolls.
    Node& Row() const { return *scrollRect; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnLateUpdate() override;
    void ScrollLeft() { Scroll(-scrollStep); }
    void ScrollRight() { Scroll(scrollStep); }
    void Scroll(float share);

    Ref<Node> scrollRect;
    Ref<Button> leftButton, rightButton;
    float scrollStep = 0.2f;   // of all that can't be seen at once
    float animationDuration = 0.3f;
};

}
