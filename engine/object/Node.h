#pragma once
#include "engine/draw/Box.h"
#include "engine/object/Object.h"
#include <string>
#include <vector>

namespace velmora {

class Component;
struct ComponentType;

/// A place in a scene: a box that shows something, holds others and carries components.
class Node final : public Object {
public:
    explicit Node(std::string name = "") : name(std::move(name)) {}
    ~Node() override;

    std::string name;
    Box box;
    Vec2 position;   // from where the layout puts it; in a free parent, from its middle
    Vec2 scale{1, 1};
    float turn = 0;               // degrees, clockwise
    float alpha = 1;              // of the node and all below it
    bool isInteractable = true;   // false: nothing below it hears the pointer
    Rect rect;                    // where the last layout put it, before position, scale and turn
    Rect content;                 // where its own sprite and text stand: before its children in a row or column, else behind them
    Vec2 scroll;                  // how far its children have moved up and left, within the range
    Vec2 scrollRange;             // how much more there is than its box shows

    Node* Parent() const { return parent; }
    const std::vector<Node*>& Children() const { return children; }
    const std::vector<Component*>& Components() const { return components; }

    Node& AddChild(std::string childName = "");
    /// Moves it below another node, as the last. Its hooks run when that makes it appear or vanish.
    void SetParent(Node& newParent);
    /// Among its siblings; later ones are drawn above.
    int Index() const;
    void SetIndex(int index);
    void BringToFront() { SetIndex(int(parent ? parent->children.size() : 0)); }

    void SetActive(bool active);
    bool IsActiveSelf() const { return isActiveSelf; }
    /// Itself and all above it, up to a scene that is shown.
    bool IsActive() const { return isActive; }
    /// Runs OnCreate of all that would appear with it, for a copy that is made ready while it is still hidden.
    void Prepare();
    /// Ends it at the end of the frame; at once for whoever asks a Ref after that.
    void Destroy();

    template <class T> T& Add();
    Component& Add(const ComponentType& type);
    template <class T> Ref<T> Get() const;
    template <class T> Ref<T> Find(bool inactiveToo = true) const;   // itself first, then down, depth first
    template <class T> std::vector<Ref<T>> FindAll(bool inactiveToo = true) const;
    template <class T> Ref<T> FindAbove() const;       // itself first, then up
    Ref<Node> FindNode(std::string_view path) const;   // by name anywhere below, or by "a/b"
    std::string Path() const;

private:
    friend class Component;
    friend class Layout;
    friend class NodeHooks;
    friend class Scenes;

    void Attach(Component* component);
    template <class T> void Collect(std::vector<Ref<T>>& found, bool inactiveToo) const;
    void SetShown(bool shown);
    void MarkShown(bool shown, std::vector<Ref<Component>>& changed);
    void LeaveParent();

    Vec2 wanted;   // by the layout
    Node* parent = nullptr;
    std::vector<Node*> children;
    std::vector<Component*> components;
    bool isActiveSelf = true, isActive = false, isRoot = false, isDestroying = false;
};

}
