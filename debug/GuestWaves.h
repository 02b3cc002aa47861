#pragma once
#include "engine/object/Object.h"
#include "engine/tree/BehaviorTree.h"

namespace velmora {

struct Game_SpawnGuest;

/// For testers: gives each guest of a level the number of the wave in which he comes.
class GuestWaveController : public Object {
public:
    GuestWaveController();
    /// The wave of each guest: the first one comes alone, then as many as each spawner lets in; who is left belongs to the last.
    static std::vector<int> GuestWaveQueue(const std::vector<int>& spawned, int directedGuests);

private:
    void OnPrepare();
    void OnSpawn(const Game_SpawnGuest& e);
    std::vector<int> guestWaveQueue;
};

/// For testers: how long the level's tree still waits before it lets somebody in, or gives an order.
class GuestWaiterObserver {
public:
    std::string DirectedGuestWaveNumber() const;
    int DirectedGuestLeftTime() const;
    /// Of the waits that are named so; none when the tree has no such.
    std::optional<int> LeftTimeOf(std::string_view variable) const;
};

}
