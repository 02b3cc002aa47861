#pragma once
#include "engine/object/Component.h"
#include "engine/task/Semaphore.h"
#include "expedition/IslandMap.h"

namespace velmora {

class CashData;
class Island;
class IslandBits;
class IslandThings;
class IslandWalker;
class ResourceFlyingController;

/// She goes where she is sent and works there, one thing after another, in the order of the taps. What comes out hops onto the ground and
/// flies into the bag.
class IslandDigger : public Component {
public:
    void Describe(Fields& f) override;
    void Show(Ref<Island> shown);

    /// The work on a thing, which is paid. Unless it is done, the price comes back.
    void Begin(const Thing& thing);
    bool IsAwaited(const Thing& thing) const { return awaited.contains(thing.id); }
    bool IsBusy() const { return jobs > 0; }
    CallbackList<> OnDone;   // one of them

    Task<bool> Go(Cell cell);   // when it is its turn
    /// To a place that was tapped, unless she has to work.
    void Stroll(Cell cell);
    void Drop(CashData found, Vec2 from);
    Ref<IslandWalker> walker;

protected:
    void OnEnable() override;

private:
    Task<> Work(std::uint64_t id);
    Task<bool> Approach(std::vector<Cell> path);
    Task<> Wander(Cell cell);
    Task<> Hop(std::string item, int count, Vec2 from, Vec2 to);
    Task<> Bloom(std::string picture, Rect place, float order);
    void OnStruck();

    Ref<IslandThings> things;
    Ref<IslandBits> bits;
    Ref<Node> goal;   // the mark where she goes
    Ref<Island> island;
    std::set<std::uint64_t> awaited;
    std::uint64_t worked = 0;   // which thing, just now
    int jobs = 0;
    Semaphore turns;
    AnyTask strolling;
    ResourceFlyingController& flying = Inject();
};

}
