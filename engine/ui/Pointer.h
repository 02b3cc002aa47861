#pragma once
#include "engine/Loop.h"
#include "engine/object/Node.h"

namespace velmora {

class Button;
class PointerTarget;

/// Touch, mouse and keys on their way to what the player sees. The frame loop calls it, or a test.
class Pointer : public Object, public ITickable {
public:
    Pointer();   // of the game's stage
    explicit Pointer(Node& stage) : stage(&stage) {}

    void Down(Vec2 at);
    void Move(Vec2 at);
    void Up(Vec2 at);
    void Wheel(float steps);             // positive: away from the player
    void Pinch(Vec2 at, float factor);   // two fingers: above 1 they move apart
    void Type(std::string_view text);
    void Erase();
    void Enter();
    void BackKey();
    void Tick() override;   // what was thrown scrolls on

    /// Any press, whatever it meets, also while locked.
    CallbackList<Vec2> OnDown;
    CallbackList<> OnBackKey;

    bool IsDown() const { return isDown; }
    Vec2 Place() const { return place; }
    /// Without it two fingers do nothing.
    bool isMultiTouchEnabled = true;
    /// While locked the player's input reaches no node.
    void SetLocked(bool locked) { stage->isInteractable = !locked; }
    bool IsLocked() const { return !stage->isInteractable; }

    /// The topmost node there that stops the pointer: it has a skin, or a component that hears the pointer.
    static Ref<Node> NodeAt(Node& root, Vec2 at);
    /// It and those that it covers, from the top down.
    static std::vector<Node*> NodesAt(Node& root, Vec2 at);
    /// Who hears the pointer there; none in a group that can't be used.
    static Ref<PointerTarget> TargetAt(Node& root, Vec2 at);
    /// The same for a press now, unless it may have meant what was there before and would cost something.
    Ref<PointerTarget> MeantAt(Vec2 at) const;
    /// Whether the node's picture shows something there, and not only the empty space around it.
    static bool IsSeenAt(const Node& node, Vec2 at);

private:
    void BeginDrag(Vec2 by);
    void Scroll(Vec2 by);
    void LetGo();
    bool IsTappingOnAt(Vec2 at) const;
    bool IsAnother(Button& button) const;
    void NoteTap(Vec2 at, const Ref<PointerTarget>& meant);

    Ref<Node> stage;
    Vec2 place, start, speed, heardPlace;
    double movedAt = 0, heardAt = -1;   // of the last press that was not held back
    /// Taps that follow each other at one place.
    struct Row {
        Vec2 place;
        double lastAt = -10, heldBackAt = 0;
        Ref<PointerTarget> met;        // by the last one that was heard, or by the first
        std::vector<double> prices;    // on it, if it costs something
        Ref<PointerTarget> heldBack;   // what has not heard him since then
    };
    Row row;
    bool isDown = false;
    Ref<Node> hit;   // where the press began
    Ref<PointerTarget> pressed, dragged;
    Vec2 grip;   // the point of what is pressed that lay below the finger
    Ref<Node> scrolled;
};

/// The game's own finger taps the topmost button whose node or part has the name, else another thing that is called so, as soon as a player
/// could: it is on screen, or can be scrolled there or taken out of a Hideaway, uncovered and interactable. False when it can't be tapped
/// yet.
bool TapByName(Node& stage, std::string_view name);
bool TapButton(Node& stage, Button& button);
/// Any node that hears the pointer.
bool TapNode(Node& stage, Node& node);
/// The names of those that could be tapped now.
std::string ButtonsToTap(Node& stage);

}
