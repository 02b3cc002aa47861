#pragma once
#include "engine/object/Component.h"
#include <functional>
#include <map>

namespace velmora {

class ObjectPool;

/// Marks a node that belongs to a pool.
class PooledObject : public Component {
public:
    Ref<ObjectPool> Pool() const { return pool; }
    /// Back into its pool; when that is gone, it goes too.
    void ReturnToPool();

protected:
    void OnDestroy() override;

private:
    friend class ObjectPool;
    Ref<ObjectPool> pool;
};

/// Copies of one sample that come and go. Who is done with one gives it back instead of destroying it.
class ObjectPool : public Component {
public:
    using Prepare = std::function<void(Node&)>;

    Ref<Node> sample;
    void Describe(Fields& f) override;

    /// An inactive one below the parent, or below the pool. `initNewObject` gets only those that had to be made.
    Node& Get() { return Get(*node); }
    Node& Get(Node& parent, const Prepare& initNewObject = {});
    /// Makes some in advance.
    void InstantiateSample(int count, const Prepare& initObject = {});
    void ReturnAll();
    /// Destroys them all.
    void Clear();

    const std::vector<Ref<PooledObject>>& AllObjects() const { return allObjects; }
    int AllObjectsCount() const { return int(allObjects.size()); }

protected:
    void OnCreate() override;

private:
    friend class PooledObject;
    PooledObject& Make(Node& parent);
    PooledObject& AddToPool(Node& object);
    void MakeInactive(PooledObject& member);
    void Forget(const PooledObject& member);
    void AddStartingObjectsOnce();

    std::vector<Ref<Node>> startingObjects;   // placed by hand; they join at the first Get
    bool isResetTransformOnInstance = false;
    bool wasStartingObjectAddedToPool = false;
    std::vector<Ref<PooledObject>> allObjects, inactiveObjects;
};

/// One pool for each sample, made when first needed.
class MultiObjectPool : public Component {
public:
    Node& Get(Node& sample, Node& parent);
    void ReturnAll();

protected:
    ObjectPool& CreatePool(Node& sample);

private:
    std::vector<Ref<ObjectPool>> objectPools;
};

/// Gives back a node that came from a pool; with `includeChildren` also those below it, the innermost first.
void ReturnToPool(Node& target, bool includeChildren = false, bool includeInactiveChildren = false);

}
