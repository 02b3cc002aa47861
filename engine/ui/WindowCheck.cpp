/*
 * Looks over the layout of a window and then tries its buttons, gathering each fault as a line
 * that ends with the path of the node. Look arranges the stage before LookAt walks down the tree,
 * as the places compared there come from that layout.
 */
#include "engine/ui/WindowCheck.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

namespace velmora {

static constexpr float tolerance = 1;
static constexpr float legibleFontSize = 30;   // what a phone still shows

WindowCheck::WindowCheck(Node& stage) : stage(stage) {
    if (stage.rect.w <= 0) stage.rect = {0, 0, 1920, 1080};
}

WindowCheck::Faults WindowCheck::Check(const std::function<Node&()>& open) {
    Faults faults = Look(open());
    const std::size_t count = open().FindAll<Button>(false).size();
    // A press may change or close the window, so each button gets a fresh one and is found again
    // by its index. With three buttons `open` runs five times: to look, to count, and for three
    // presses.
    for (std::size_t i = 0; i < count; ++i) {
        Node& view = open();
        std::vector<Ref<Button>> buttons = view.FindAll<Button>(false);
        if (i >= buttons.size() || !buttons[i]->IsInteractable()) continue;
        const std::string name = buttons[i]->node->Path();
        if (!TapButton(stage, *buttons[i])) faults.push_back("can't be pressed: " + name);
    }
    return faults;
}

WindowCheck::Faults WindowCheck::Look(Node& view) {
    Faults faults;
    Layout::Arrange(stage, stage.rect);
    LookAt(view, faults);
    return faults;
}

static bool TextFits(const Node& node) {
    const Box& box = node.box;
    // The padding comes off both sides: a content width of 200 with a pad of 10 leaves 200 - 20 +
    // 1 = 181.
    const Vec2 wanted = BoxContent::SizeOf(box, node.content.w - 2 * box.pad.x + tolerance);
    return wanted.x <= node.content.w + tolerance && wanted.y <= node.content.h + tolerance;
}

/// A picture larger than the screen, with nothing on it.
static bool IsScenery(const Node& node, Rect seen, Rect screen) {
    const bool isPlain = node.box.skin.empty() && node.box.text.empty() && node.Children().empty();
    return isPlain && (seen.w > screen.w || seen.h > screen.h);
}

void WindowCheck::LookAt(Node& node, Faults& faults) {
    // What is hidden hides its children too, so the walk stops here.
    if (!node.IsActiveSelf() || node.alpha <= 0) return;
    const bool isSeen = !node.box.text.empty() || !node.box.sprite.empty() || !node.Components().empty();
    // Has to come before the place is read, so that the node is judged where it was revealed.
    if (isSeen) Layout::Reveal(node, stage);
    const Rect seen = Layout::OnScreen(node);
    if (isSeen && !Layout::Holds(stage.rect, seen) && !IsScenery(node, seen, stage.rect)) faults.push_back("off screen: " + node.Path());
    if (!node.box.text.empty() && !TextFits(node)) faults.push_back("the text does not fit: " + node.Path());
    if (!node.box.text.empty() && node.box.fontSize < legibleFontSize) faults.push_back("the text is too small: " + node.Path());
    if (Ref<Button> button = node.Get<Button>()) {
        // What the pointer finds at the button's centre must be this very button.
        const bool isHit = Pointer::TargetAt(stage, seen.Centre()) == Ref<PointerTarget>(&*button);
        if (button->IsInteractable() && !isHit) faults.push_back("covered: " + node.Path());   // on a board the own row lies above others
        if (!button->HasAnswer()) faults.push_back("no answer: " + node.Path());
    }
    // Walks over a copy of the list, so a change among the children can't upset the loop.
    for (Node* child : std::vector(node.Children())) LookAt(*child, faults);
}

}
