#pragma once
#include "events/cruise/WorldCruiseDataSet.h"
#include "meta/rewards/Pass.h"

namespace velmora {

class AdsController;
class WorldCruiseFacade;
namespace state::world_cruise {
struct WorldCruiseBlockData;
}

/// One sea of a cruise, with its row of buoys: free presents, those that its ticket brings, and some that cost an ad without it.
///
/// Points of levels count at once; Shown() is where the ship has come.
class WorldCruiseBlock : public Pass {
public:
    WorldCruiseBlock(WorldCruiseFacade& cruise, std::string eventId, int number)
        : cruise(cruise), eventId(std::move(eventId)), number(number) {}

    const std::string& EventId() const { return eventId; }
    int Number() const { return number; }
    std::string ReportId() const;                    // in the statistics
    const WorldCruiseEventBlockData* Data() const;   // none: the configuration has forgotten it
    int MarksCount() const;
    bool IsFull() const;               // levels bring nothing more
    bool AreAllRewardsTaken() const;   // of those that the player can have without a ticket, or with it
    int ReceivedFreeCount() const;

    int Score() const override;
    bool HasTicket() const override;
    PassMark Mark(int index) const override;
    bool IsTaken(int index, PassLine line) const override;
    PassSeen Shown() const override;
    void SetShown(PassSeen seen) override;

    void AddScore(int points);
    void SetHasTicket(bool has);
    bool Flag(const std::string& name) const;
    void SetFlag(const std::string& name, bool value = true);

    static constexpr const char *BlockShown = "BlockShown", *ShownEndWindow = "ShownEndWindow",
                                *ShownUnlockPaidRewards = "ShownUnlockPaidRewards";

private:
    state::world_cruise::WorldCruiseBlockData* Find() const;
    state::world_cruise::WorldCruiseBlockData& Saved() const;
    const WorldCruiseBlockRewardData* Present(int index, PassLine line) const;
    PassReward RewardOf(int index, PassLine line) const;

    void SetTaken(int index, PassLine line) override;
    bool IsOffered(int index, PassLine line) const override;
    WalletFlowMessage RewardSource(int index, PassLine line) const override;

    WorldCruiseFacade& cruise;
    const std::string eventId;
    const int number;
    Lazy<AdsController> ads = Inject();
};

}
