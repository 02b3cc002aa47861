#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Node.h"
#include "engine/task/Task.h"

namespace velmora {

class Canvas;
class Fields;

/// A kind of component as data names it.
struct ComponentType {
    std::string_view name;
    Component* (*make)();
};
template <class T> const ComponentType& TypeOf();

/// What a member of type Ref<T> may be filled with: a component of that kind, or any node.
struct PartKind {
    const ComponentType* type;                // none: the node itself
    void (*fill)(void* ref, Node& node);      // with what the node has of it
    void (*append)(void* list, Node& node);   // to a vector of them
};
template <class T> const PartKind& PartKindOf();

/// What a node can do. It names what it needs as members; a template fills the parts that Describe names.
///
/// OnCreate runs once, at the first activation; then OnEnable, OnStart before its first frame, OnUpdate, OnDisable, OnDestroy.
class Component : public Object {
public:
    virtual void Describe(Fields&) {}

    Ref<Node> node;

    void SetEnabled(bool enabled);
    bool IsEnabled() const { return isEnabled; }
    /// Enabled, and its node stands active in the scene.
    bool IsRunning() const { return isRunning; }
    void SetActive(bool active) { node->SetActive(active); }
    bool IsActive() const { return node && node->IsActive(); }

protected:
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    /// Ends the task when the component is disabled; other tasks go on.
    void Run(AnyTask task);

private:
    friend class Node;
    friend class NodeHooks;
    friend class Painter;

    // Not to be called by those who override them: the first call of these tells that nobody did.
    virtual void OnUpdate();
    virtual void OnLateUpdate();
    virtual void OnDraw(Canvas&) {}

    void Create();
    void Enable();
    void Disable();

    std::vector<AnyTask> runningTasks;
    int updateSlot = -1, lateUpdateSlot = -1;
    bool isEnabled = true, isRunning = false, isCreated = false, isStarted = false;
    bool hasUpdate = true, hasLateUpdate = true;
};

template <class T> const ComponentType& TypeOf() {
    static constexpr ComponentType type{TypeName<T>(), []() -> Component* {
                                            if constexpr (std::is_abstract_v<T>) return nullptr;
                                            else return new T;
                                        }};
    return type;
}

template <class T> const PartKind& PartKindOf() {
    if constexpr (std::is_same_v<T, Node>) {
        static constexpr PartKind kind{nullptr, [](void* ref, Node& node) { *static_cast<Ref<Node>*>(ref) = &node; },
                                       [](void* list, Node& node) { static_cast<std::vector<Ref<Node>>*>(list)->push_back(&node); }};
        return kind;
    } else {
        static constexpr PartKind kind{&TypeOf<T>(), [](void* ref, Node& node) { *static_cast<Ref<T>*>(ref) = node.Get<T>(); },
                                       [](void* list, Node& node) { static_cast<std::vector<Ref<T>>*>(list)->push_back(node.Get<T>()); }};
        return kind;
    }
}

template <class T> T& Node::Add() {
    T* made = new T;
    Attach(made);
    return *made;
}

template <class T> Ref<T> Node::Get() const {
    for (Component* component : components)
        if (auto* found = dynamic_cast<T*>(component)) return found;
    return {};
}

template <class T> Ref<T> Node::Find(bool inactiveToo) const {
    if (Ref<T> own = Get<T>()) return own;
    for (Node* child : children)
        if (inactiveToo || child->isActiveSelf)
            if (Ref<T> found = child->Find<T>(inactiveToo)) return found;
    return {};
}

template <class T> std::vector<Ref<T>> Node::FindAll(bool inactiveToo) const {
    std::vector<Ref<T>> found;
    Collect(found, inactiveToo);
    return found;
}

template <class T> void Node::Collect(std::vector<Ref<T>>& found, bool inactiveToo) const {
    for (Component* component : components)
        if (auto* one = dynamic_cast<T*>(component)) found.push_back(one);
    for (Node* child : children)
        if (inactiveToo || child->isActiveSelf) child->Collect(found, inactiveToo);
}

template <class T> Ref<T> Node::FindAbove() const {
    for (const Node* at = this; at; at = at->parent)
        if (Ref<T> found = at->Get<T>()) return found;
    return {};
}

}
