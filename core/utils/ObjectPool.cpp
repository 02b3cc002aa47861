/*
 * Keeps copies of a sample node for reuse. Get takes a hidden member from inactiveObjects, or
 * makes one if there is none, and hands it out still hidden: the caller activates it.
 * ReturnToPool, called directly or by an animator state, ends in MakeInactive, which hides the
 * node and puts it below the pool again. allObjects lists members in use as well as idle ones,
 * while inactiveObjects has only the idle.
 */
#include "core/utils/ObjectPool.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include <ranges>

namespace velmora {

namespace {

/// Gives the animated node back when its state begins or, with `onExit`, ends.
struct ReturnToPool : StateHook {
    bool onExit = false;
    void Describe(Fields& f) override { f(FIELDS(onExit)); }
    void OnEnter(Animator& animator) override { Return(animator, false); }
    void OnExit(Animator& animator) override { Return(animator, true); }
    void Return(Animator& animator, bool isExit) const {
        // An animated node that is no pool member is left alone.
        if (Ref<PooledObject> member = animator.node->Get<PooledObject>(); member && onExit == isExit) member->ReturnToPool();
    }
};

}

// Registers the types before main, so that data can name them. `struct` is needed because a
// function has the same name.
static const bool isKnownToData = (ComponentTypes::Add<ObjectPool>(), StateHooks::Add<struct ReturnToPool>(), true);

void PooledObject::ReturnToPool() {
    if (pool) pool->MakeInactive(this);
    else node->Destroy();
}

void ObjectPool::Describe(Fields& f) { f(FIELDS(sample, startingObjects, isResetTransformOnInstance)); }

void ObjectPool::OnCreate() {
    for (const Ref<Node>& object : startingObjects) object->SetActive(false);
}

Node& ObjectPool::Get(Node& parent, const Prepare& initNewObject) {
    // The exchange empties the list, so the nodes placed by hand join only once.
    for (const Ref<Node>& object : std::exchange(startingObjects, {}))
        if (object) AddToPool(*object);
    // A node destroyed while idle leaves an empty reference, which must not be handed out below.
    std::erase_if(inactiveObjects, [](const auto& member) { return !member; });
    if (inactiveObjects.empty()) {
        // Make also puts the new member into inactiveObjects, so it is the back() taken below.
        Ref<PooledObject> made = Make(parent);
        if (initNewObject) initNewObject(*made->node);
    }
    Ref<PooledObject> member = inactiveObjects.back();
    inactiveObjects.pop_back();
    member->node->SetParent(parent);
    if (isResetTransformOnInstance) member->node->scale = {1, 1};
    return *member->node;
}

void ObjectPool::InstantiateSample(int count, const Prepare& initObject) {
    for (int i = 0; i < count; ++i) {
        Ref<PooledObject> made = Make(*node);
        if (initObject) initObject(*made->node);
    }
}

void ObjectPool::ReturnAll() {
    // Goes over a copy, so that the loop holds even if hiding a node changes allObjects.
    for (const Ref<PooledObject>& member : std::vector(AllObjects())) MakeInactive(member);
}

void ObjectPool::Clear() {
    for (const Ref<PooledObject>& member : AllObjects()) member->node->Destroy();
    allObjects.clear();
    inactiveObjects.clear();
}

/// Those that someone has destroyed are no members any more.
const std::vector<Ref<PooledObject>>& ObjectPool::AllObjects() {
    std::erase_if(allObjects, [](const auto& member) { return !member; });
    return allObjects;
}

Ref<PooledObject> ObjectPool::Make(Node& parent) {
    Node& made = Templates::Copy(*sample, parent);
    // Gets the components ready although the copy is about to be hidden; callers may use them
    // before they activate it.
    made.Prepare();
    return AddToPool(made);
}

Ref<PooledObject> ObjectPool::AddToPool(Node& object) {
    Ref<PooledObject> member = object.Get<PooledObject>();
    if (!member) member = &object.Add<PooledObject>();
    if (member->pool == Ref<ObjectPool>(this)) Log::Error("[{0}] - is already a member of pool - [{1}]", node->name, object.name);
    else allObjects.push_back(member);
    member->pool = this;
    MakeInactive(member);
    return member;
}

void ObjectPool::MakeInactive(const Ref<PooledObject>& member) {
    member->node->SetActive(false);
    member->node->SetParent(*node);
    // A member given back twice is listed once; otherwise two calls of Get would hand out the same
    // node.
    if (!Contains(inactiveObjects, member)) inactiveObjects.push_back(member);
}

void ReturnToPool(Node& target, bool includeChildren, bool includeInactiveChildren) {
    // Here the target itself must have a PooledObject.
    if (!includeChildren) return target.Get<PooledObject>()->ReturnToPool();
    // In reverse, so that inner members move to their own pools before the node around them is put
    // away.
    for (const Ref<PooledObject>& member : target.FindAll<PooledObject>(includeInactiveChildren) | std::views::reverse)
        member->ReturnToPool();
}

}
