#pragma once
#include "engine/object/Component.h"
#include <functional>

namespace velmora {

class ObjectPool;

/// Marks a node that belongs to a pool. A state of its animator gives it back with `"hooks": [{"type": "ReturnToPool", "onExit": true}]`.
class PooledObject : public Component {
public:
    /// When the pool is gone, the node goes too.
    void ReturnToPool();
    Ref<ObjectPool> Pool() const { return pool; }

private:
    friend class ObjectPool;
    Ref<ObjectPool> pool;
};

/// Copies of one sample that come and go. Who is done with one gives it back instead of destroying it.
class ObjectPool : public Component {
public:
    using Prepare = std::function<void(Node&)>;

    void Describe(Fields& f) override;
    Ref<Node> sample;

    /// An inactive one below the parent, or below the pool. `initNewObject` sees it only if it had to be made.
    Node& Get() { return Get(*node); }
    Node& Get(Node& parent, const Prepare& initNewObject = {});
    /// Makes some in advance.
    void InstantiateSample(int count, const Prepare& initObject = {});
    void ReturnAll();
    /// Destroys them all.
    void Clear();

    const std::vector<Ref<PooledObject>>& AllObjects();
    int AllObjectsCount() { return int(AllObjects().size()); }

protected:
    void OnCreate() override;

private:
    friend class PooledObject;
    Ref<PooledObject> Make(Node& parent);
    Ref<PooledObject> AddToPool(Node& object);
    void MakeInactive(const Ref<PooledObject>& member);

    std::vector<Ref<Node>> startingObjects;   // placed by hand; they join at the first Get
    bool isResetTransformOnInstance = false;
    std::vector<Ref<PooledObject>> allObjects, inactiveObjects;
};

/// Gives back a node that came from a pool; with `includeChildren` also those below it, the innermost first.
void ReturnToPool(Node& target, bool includeChildren = false, bool includeInactiveChildren = false);

}
