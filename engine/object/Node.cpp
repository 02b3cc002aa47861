/*
 * Keeps the tree of nodes and leads each component through its life: created and started once,
 * enabled and disabled as it appears and vanishes, updated in between, destroyed at the end.
 * Showing or hiding a node first marks the tree below it and only then calls hooks, so they meet
 * the new state and may change it again. Enabling enters a component in the update lists,
 * disabling takes it out. Starts, removals and destructions wait in queues of Refs until the
 * NodeHooks functions work them off; what has ended meanwhile is skipped.
 */
#include "engine/object/Node.h"
#include "engine/Log.h"
#include "engine/object/Component.h"
#include "engine/object/NodeHooks.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

/// Components that run in each frame, in the order in which they were enabled. Whoever leaves during a walk leaves a gap.
struct NodeHooks::Running {
    // Pointers to members let one struct serve both kinds of update. A component's slot is its
    // index in all, negative once it has left.
    int Component::* slot;
    bool Component::* isWanted;
    bool Component::* hasFailed;
    void (Component::*run)();
    std::vector<Component*> all;
    std::size_t gaps = 0;

    void Add(Component& component) {
        if (!(component.*isWanted)) return;
        component.*slot = int(all.size());
        all.push_back(&component);
    }
    void Remove(Component& component) {
        if (component.*slot < 0) return;
        // Only blanked: erasing would shift the others while Run may be walking over them.
        all[std::size_t(component.*slot)] = nullptr;
        component.*slot = -1;
        ++gaps;
    }
    void Run() {
        // The end is fixed beforehand, so what is enabled during the walk first runs in the next.
        // An index outlives the vector's growth.
        for (std::size_t i = 0, end = all.size(); i < end; ++i) {
            if (!all[i]) continue;
            try {
                (all[i]->*run)();
                if (all[i]) all[i]->*hasFailed = false;
            } catch (const std::exception&) {
                // What fails in every frame stands in the log once.
                if (!all[i] || !std::exchange(all[i]->*hasFailed, true)) Log::Exception();
            }
            if (all[i] && !(all[i]->*isWanted)) Remove(*all[i]);
        }
        // With 8 places, 2 gaps stay (8 > 8 is false) and a third closes them all (12 > 8). Not
        // before the walk is over, since slots change.
        if (gaps * 4 > all.size()) Close();
    }
    void Close() {
        std::erase(all, nullptr);
        for (std::size_t i = 0; i < all.size(); ++i) all[i]->*slot = int(i);
        gaps = 0;
    }
};

NodeHooks::Running NodeHooks::updating{
    &Component::updateSlot, &Component::hasUpdate, &Component::hasUpdateFailed, &Component::OnUpdate, {}, 0};
NodeHooks::Running NodeHooks::lateUpdating{
    &Component::lateUpdateSlot, &Component::hasLateUpdate, &Component::hasLateUpdateFailed, &Component::OnLateUpdate, {}, 0};
static std::vector<Ref<Component>> starting;
static std::vector<Ref<Node>> destroying;
static std::vector<Ref<Component>> removing;

Node::~Node() {
    SetShown(false);
    for (Node* child : std::exchange(children, {})) {
        // Its destructor must not search this node's list, and if a task keeps its memory, no
        // pointer to a dead parent may stay.
        child->parent = nullptr;
        Object::Destroy(child);
    }
    for (Component* component : std::exchange(components, {})) Object::Destroy(component);
    LeaveParent();
}

Node& Node::AddChild(std::string childName) {
    Node* child = new Node(std::move(childName));
    child->parent = this;
    children.push_back(child);
    child->isActive = isActive;
    return *child;
}

void Node::LeaveParent() {
    if (parent) std::erase(parent->children, this);
    parent = nullptr;
}

void Node::SetParent(Node& newParent) {
    // Starts at the new parent itself, so a node can't become its own parent either; a ring would
    // make Path and this loop endless.
    for (Node* at = &newParent; at; at = at->parent)
        if (at == this) throw std::logic_error(name + " can't stand below itself");
    LeaveParent();
    parent = &newParent;
    newParent.children.push_back(this);
    SetShown(isActiveSelf && newParent.isActive);
}

int Node::Index() const {
    return parent ? int(std::find(parent->children.begin(), parent->children.end(), this) - parent->children.begin()) : 0;
}

void Node::SetIndex(int index) {
    if (!parent) return;
    std::vector<Node*>& siblings = parent->children;
    std::erase(siblings, this);
    // The clamp sees the list without this node: for the first of 3, BringToFront passes 3, which
    // becomes 2, the last place.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

void Node::SetActive(bool active) {
    if (std::exchange(isActiveSelf, active) == active) return;
    SetShown(active && (isRoot || (parent && parent->isActive)));
}

void Node::SetShown(bool shown) {
    if (isActive == shown) return;
    std::vector<Ref<Component>> changed;
    MarkShown(shown, changed);
    if (!shown) {
        for (const Ref<Component>& component : changed)
            if (component && !component->IsActive()) component->Disable();
        return;
    }
    // All are created before the first is enabled, so OnEnable finds its neighbours ready. Each is
    // asked again, as an earlier hook may have hidden or destroyed it.
    for (const Ref<Component>& component : changed)
        if (component && component->IsActive()) component->Create();
    for (const Ref<Component>& component : changed)
        if (component && component->IsActive()) component->Enable();
}

void Node::MarkShown(bool shown, std::vector<Ref<Component>>& changed) {
    isActive = shown;
    for (Component* component : components) changed.push_back(component);
    for (Node* child : children)
        if (child->isActiveSelf && child->isActive != shown) child->MarkShown(shown, changed);
}

Component& Node::Add(const ComponentType& type) {
    if (!type.make) throw std::logic_error(std::string(type.name) + " is abstract");
    Component* made = type.make();
    made->type = &type;
    Attach(made);
    return *made;
}

void Node::Attach(Component* component) {
    component->node = this;
    components.push_back(component);
    if (!isActive) return;
    Ref<Component> made = component;
    component->Create();
    if (made && made->IsActive()) made->Enable();
}

void Node::Prepare() {
    for (const Ref<Component>& component : FindAll<Component>(false))
        if (component) component->Create();
}

void Node::Destroy() {
    if (std::exchange(isDestroying, true)) return;
    destroying.push_back(this);
}

Ref<Node> Node::FindNode(std::string_view path) const {
    std::string_view first = path.substr(0, path.find('/'));
    std::string_view rest = first.size() < path.size() ? path.substr(first.size() + 1) : "";
    // For "a/b" first is "a" and rest is "b", which may stand anywhere below a. If one a has no b,
    // the next child of that name is tried.
    for (Node* child : children)
        if (child->name == first) {
            if (rest.empty()) return child;
            if (Ref<Node> found = child->FindNode(rest)) return found;
        }
    for (Node* child : children)
        if (Ref<Node> found = child->FindNode(path)) return found;
    return {};
}

std::string Node::Path() const { return (parent ? parent->Path() + "/" : "") + name; }

void Component::SetEnabled(bool enabled) {
    if (std::exchange(isEnabled, enabled) == enabled || !IsActive()) return;
    if (enabled) Enable();
    else Disable();
}

void Component::Create() {
    if (std::exchange(isCreated, true)) return;
    Log::Guarded([this] { OnCreate(); });
}

void Component::Enable() {
    if (!isEnabled || std::exchange(isRunning, true)) return;
    NodeHooks::updating.Add(*this);
    NodeHooks::lateUpdating.Add(*this);
    if (!isStarted) starting.push_back(this);
    // Listen reads this: what is heard in OnEnable ends with Disable.
    objectLinks.isEnabling = true;
    Log::Guarded([this] { OnEnable(); });
    objectLinks.isEnabling = false;
}

void Component::Disable() {
    if (!std::exchange(isRunning, false)) return;
    NodeHooks::updating.Remove(*this);
    NodeHooks::lateUpdating.Remove(*this);
    objectLinks.IgnoreSinceEnabled();
    for (AnyTask& task : std::exchange(runningTasks, {})) task.Stop();
    Log::Guarded([this] { OnDisable(); });
}

void Component::Remove() { removing.push_back(this); }

// An override that called this would end its own updates: Run drops the component afterwards, and
// Add refuses it from then on.
void Component::OnUpdate() { hasUpdate = false; }
void Component::OnLateUpdate() { hasLateUpdate = false; }

void Component::Run(AnyTask task) {
    std::erase_if(runningTasks, [](const AnyTask& t) { return t.IsDone(); });
    if (isRunning) runningTasks.push_back(std::move(task));
    else task.Stop();
}

void NodeHooks::Start() {
    for (std::size_t i = 0; i < starting.size(); ++i) {   // hooks may add more, which start in this frame too
        Ref<Component> component = starting[i];
        // One disabled before its start leaves the queue unstarted, and its next Enable queues it
        // again. Queued twice, it still starts once.
        if (!component || !component->isRunning || std::exchange(component->isStarted, true)) continue;
        Log::Guarded([&] { component->OnStart(); });
    }
    starting.clear();
}

void NodeHooks::Update() { updating.Run(); }
void NodeHooks::LateUpdate() { lateUpdating.Run(); }

void NodeHooks::Destroy() {
    for (std::size_t i = 0; i < removing.size(); ++i) {
        Ref<Component> component = removing[i];
        if (!component) continue;
        component->Disable();
        Log::Guarded([&] { component->OnDestroy(); });
        // Otherwise the node would go on holding, and later destroy, a component that has ended.
        std::erase(component->node->components, &*component);
        Object::Destroy(&*component);
    }
    removing.clear();
    for (std::size_t i = 0; i < destroying.size(); ++i) {
        Ref<Node> node = destroying[i];
        if (!node) continue;
        // Brings every OnDisable below the node before the first OnDestroy.
        node->SetShown(false);
        for (const Ref<Component>& component : node->FindAll<Component>())
            if (component) Log::Guarded([&] { component->OnDestroy(); });
        if (node) Object::Destroy(&*node);
    }
    destroying.clear();
}

}
