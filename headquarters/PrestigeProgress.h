#pragma once
#include "meta/rewards/RewardTrack.h"

namespace velmora {

class Headquarters;
struct PrestigeMilestoneData;

/// The presents on the way to the next floor: always those of the last floor that is open. Its last one opens the next, and with that comes
/// the next way.
class PrestigeProgress : public RewardTrack {
public:
    explicit PrestigeProgress(Headquarters& house) : house(house) {}
    const std::string& FloorId() const { return floorId; }
    const std::vector<PrestigeMilestoneData>& Described() const;   // by their marks
    int MaxProgress() const { return Marks().empty() ? 0 : Marks().back().target; }
    bool IsFinalMilestone(int mark) const;   // of the whole house
    bool IsFinished() const;                 // and it is reached

    /// Testers may take points away: then those presents are to be reached again.
    void ForgetAbove(int points);

    int Score() const override;
    /// One that opens a floor was received when that is open.
    bool IsReceived(int mark) const override;

private:
    friend class Headquarters;
    void Follow();   // the floor that is the last one now
    void Forget() { floorId.clear(); }
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override;

    Headquarters& house;
    std::string floorId;
};

}
