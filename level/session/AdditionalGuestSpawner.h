#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Guest;
class GuestsAssetsList;
class ObjectPool;

/// Brings more guests into a running level than it has: the hotel's scene says who comes, where, and what he does.
class AdditionalGuestSpawner : public Component {
public:
    void Describe(Fields& f) override;
    bool IsAvailable() const { return !guestAsset.empty() && !guestLogic.empty() && !spawnWayPointKey.empty(); }

    void Spawn() { LetIn(guestAsset, guestLogic); }
    /// Somebody else, who follows that tree. Nobody comes when the level lets no more guests in.
    Ref<Guest> LetIn(const std::string& who, const std::string& logic);
    /// One after the other. Who has not come when the level ends stays away.
    Task<> Spawn(int count, float delay);

private:
    std::string spawnWayPointKey, guestAsset, guestLogic;
    Ref<ObjectPool> pool;
    GuestsAssetsList& guests = Inject();
};

}
