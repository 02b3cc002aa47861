#pragma once
#include "ui/tooltips/TooltipContent.h"

namespace velmora {

class Pointer;
class Scenes;

/// The side of its target on which a tooltip stands.
ENUM(TooltipAnchor, Top, Bottom, Left, Right);

/// Whether a press there is for something in this node, such as a button.
bool HearsPress(Node& stage, const Node& inside, Vec2 at);

struct TooltipOptions {
    std::string contentPrefab;   // a template, in place of that of its kind
    float autoHideDelay = 0;     // seconds; 0: until something closes it
    TooltipAnchor defaultAnchor = TooltipAnchor::Top;
};

/// A bubble above all windows that explains something on the screen and points at it. It ends with the next tap, with any window that
/// opens, and with what it explains.
class TooltipBase : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Ref<Node>& target, const TooltipContentData& data, const TooltipOptions& options = {});
    void Hide();
    CallbackList<> OnHide;   // it has faded

    TooltipAnchor Anchor() const { return anchor; }
    Ref<TooltipContent> Content() const { return content; }
    /// For a place of the target, and a body of this size.
    static TooltipAnchor GetAnchor(Rect target, Vec2 size, Vec2 screen, TooltipAnchor wanted);

protected:
    void OnEnable() override;

private:
    void OnUpdate() override;
    Task<> Present(TooltipOptions options);
    void Place();
    void OnDown(Vec2 at);

    Ref<Node> body, arrow, angleArrow;
    bool hideByClickEnabled = true, hideByClickEnd = false;   // with the finger's coming, with its going

    Pointer& pointer = Inject();
    Scenes& scenes = Inject();
    Ref<Node> target;
    Ref<TooltipContent> content;
    TooltipAnchor anchor{};
    double hidesAt = 0;
    bool isHiding = false, wasDown = false;
};

}
