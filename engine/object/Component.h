#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Node.h"
#include "engine/task/Task.h"
#include <cstddef>
#include <cstdint>
#include <vector>

namespace velmora {

class Canvas;
class Fields;

/// What an automatic template shows for a part. A class may say it: `static constexpr PartLook look = PartLook::Button;`
enum class PartLook { Widget, Button, Toggle, Text, Image, Node };

/// A kind of component as data names it.
struct ComponentType {
    std::string_view name;
    Component* (*make)();   // none: abstract
    PartLook look;
    std::size_t number = count++;   // of all kinds that were met

private:
    static inline std::size_t count = 0;
};
template <class T> const ComponentType& TypeOf();

/// What a member of type Ref<T> may be filled with: a component of that kind, or any node.
struct PartKind {
    const ComponentType* type;                // none: the node itself
    bool (*fill)(void* ref, Node& node);      // with what the node has of it; false when it has none
    bool (*append)(void* list, Node& node);   // the same, to a vector of them
    Node* (*nodeOf)(const void* ref);
    const void* (*item)(const void* list, std::size_t index);   // none: past the end
};
template <class T> const PartKind& PartKindOf();

/// What a node can do. It names what it needs as members; a template fills the parts that Describe names.
///
/// OnCreate runs once, at the first activation; then OnEnable, OnStart before its first frame, OnUpdate, OnDisable, OnDestroy.
class Component : public Object {
public:
    virtual void Describe(Fields&) {}

    Ref<Node> node;
    /// As which class it was made.
    const ComponentType& Type() const { return *type; }

    void SetEnabled(bool enabled);
    bool IsEnabled() const { return isEnabled; }
    /// Enabled, and its node stands active in the scene.
    bool IsRunning() const { return isRunning; }
    void SetActive(bool active) { node->SetActive(active); }
    bool IsActive() const { return node && node->IsActive(); }
    /// Ends it at the end of the frame. Its node stays, with all else.
    void Remove();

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

    const ComponentType* type = nullptr;
    std::vector<AnyTask> runningTasks;
    int updateSlot = -1, lateUpdateSlot = -1;
    bool isEnabled = true, isRunning = false, isCreated = false, isStarted = false;
    bool hasUpdate = true, hasLateUpdate = true;
    bool hasUpdateFailed = false, hasLateUpdateFailed = false;   // in the last frame
};

template <class T> constexpr PartLook LookOf() {
    if constexpr (requires { T::look; }) return T::look;
    else return PartLook::Widget;
}

template <class T> Component* MakeComponent() { return new T; }

template <class T> const ComponentType& TypeOf() {
    if constexpr (std::is_abstract_v<T> || !std::is_base_of_v<Component, T>) {
        static const ComponentType type{TypeName<T>(), nullptr, LookOf<T>()};
        return type;
    } else {
        static const ComponentType type{TypeName<T>(), &MakeComponent<T>, LookOf<T>()};
        return type;
    }
}

/// How a part of one kind is found on a node, and its node from it.
template <class T> struct PartAccess {
    static Ref<T> In(Node& node) {
        if constexpr (std::is_same_v<T, Node>) return &node;
        else return node.Get<T>();
    }
    static bool Fill(void* ref, Node& node) {
        Ref<T> found = In(node);
        if (found) *static_cast<Ref<T>*>(ref) = found;
        return bool(found);
    }
    static bool Append(void* list, Node& node) {
        Ref<T> found = In(node);
        if (found) static_cast<std::vector<Ref<T>>*>(list)->push_back(found);
        return bool(found);
    }
    static Node* NodeOf(const void* part) {
        const Ref<T>& ref = *static_cast<const Ref<T>*>(part);
        if (!ref) return nullptr;
        if constexpr (std::is_same_v<T, Node>) return &*ref;
        else return &*dynamic_cast<Component&>(*ref).node;
    }
    static const void* Item(const void* part, std::size_t index) {
        const auto& list = *static_cast<const std::vector<Ref<T>>*>(part);
        return index < list.size() ? &list[index] : nullptr;
    }
};

template <class T> const PartKind& PartKindOf() {
    using Access = PartAccess<T>;
    static const PartKind kind{std::is_same_v<T, Node> ? nullptr : &TypeOf<T>(), &Access::Fill, &Access::Append, &Access::NodeOf,
                               &Access::Item};
    return kind;
}

template <class T> T& Node::Add() {
    T* made = new T;
    made->type = &TypeOf<T>();
    Attach(made);
    return *made;
}

/// The component as a T; null when it is none. Scenes ask this all the time, so a cast looks only once into each class.
template <class T> T* As(Component& component) {
    static constexpr std::ptrdiff_t None = PTRDIFF_MIN, Unknown = None + 1;
    static std::vector<std::ptrdiff_t> places;   // of the T in components of a class, by its number
    const std::size_t number = component.Type().number;
    if (number >= places.size()) places.resize(number + 1, Unknown);
    std::ptrdiff_t& place = places[number];
    char* const begin = reinterpret_cast<char*>(&component);
    if (place == Unknown) {
        T* found = dynamic_cast<T*>(&component);
        place = found ? reinterpret_cast<char*>(found) - begin : None;
    }
    return place == None ? nullptr : reinterpret_cast<T*>(begin + place);
}

template <class T> Ref<T> Node::Get() const {
    for (Component* component : components)
        if (T* found = As<T>(*component)) return found;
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
        if (T* one = As<T>(*component)) found.push_back(one);
    for (Node* child : children)
        if (inactiveToo || child->isActiveSelf) child->Collect(found, inactiveToo);
}

template <class T> Ref<T> Node::FindAbove() const {
    for (const Node* at = this; at; at = at->parent)
        if (Ref<T> found = at->Get<T>()) return found;
    return {};
}

}
