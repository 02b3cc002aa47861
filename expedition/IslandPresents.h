/*
 * Declares the reward track of an island's event. Its overrides answer from the save of the island
 * it refers to, so it must not be used after that island is gone.
 */
#pragma once
#include "meta/rewards/RewardTrack.h"

namespace velmora {

class Island;
class RandomRewardProvider;

/// Presents on the way of the event's points.
class IslandPresents : public RewardTrack {
public:
    explicit IslandPresents(Island& island);
    int Score() const override;
    void AddEventPoints(int amount, const std::string& source);
    CallbackList<int, std::string> OnPointsAdded;   // so many, from where
    bool IsReceived(int mark) const override;

private:
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override { return {"milestone", std::to_string(mark)}; }

    Island& island;
    RandomRewardProvider& random = Inject();
};

}
