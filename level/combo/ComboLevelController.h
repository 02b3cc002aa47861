#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/objectives/ComboHotelData.h"

namespace velmora {

class ComboHotelController;
class ComboMeter;
struct ComboMeter_MilestoneChanged;

/// What the meter earns in a level: each milestone of a pack once. After the last one comes the next pack.
class ComboLevelController : public Object {
public:
    ComboLevelController();

    const std::vector<CashData>& EarnedRewardsInLevel() const { return earnedRewards; }
    /// None for one that earns nothing, or nothing any more.
    Opt<CashData> GetUnearnedCashAtMilestone(int milestone) const;

private:
    void OnLevelPrepare();
    void OnMilestoneChanged(const ComboMeter_MilestoneChanged& e);
    void RenewMeter();
    /// The last one repeats.
    ComboPack CurrentComboPack() const;

    ComboMeter& comboMeter = Inject();
    ComboHotelController& comboHotelController = Inject();
    int currentReachedMilestoneInLevel = 0, currentLevelComboPackIndex = 0;
    std::vector<CashData> earnedRewards;
};

}
