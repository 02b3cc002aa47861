/*
 * Turns the meter's milestones into rewards for the current level. A level's start clears what was
 * earned and goes back to the first pack; each milestone event then pays what is new and, at the
 * top, moves on to the next pack.
 */
#include "level/combo/ComboLevelController.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "level/combo/ComboHotelController.h"
#include "level/combo/ComboMeter.h"

namespace velmora {

ComboLevelController::ComboLevelController() {
    Listen<Level_Prepare, &ComboLevelController::OnLevelPrepare>();
    Listen<Game_MainMenuControllerEnabled, &ComboLevelController::RenewMeter>();
    Listen<&ComboLevelController::OnMilestoneChanged>();
}

void ComboLevelController::OnLevelPrepare() {
    earnedRewards.clear();
    // Must come before RenewMeter, which picks its thresholds by the pack index.
    currentReachedMilestoneInLevel = currentLevelComboPackIndex = 0;
    RenewMeter();
}

void ComboLevelController::RenewMeter() {
    if (comboHotelController.ComboEnabled()) comboMeter.Renew(CurrentComboPack().thresholds);
}

/// A level without packs has a meter that can't rise.
ComboPack ComboLevelController::CurrentComboPack() const {
    const std::vector<ComboPack> packs = comboHotelController.CurrentComboPacks();
    // The index may run past the end: with two packs, index 5 still gives the second.
    return packs.empty() ? ComboPack{{0}, {}} : packs[std::min(std::size_t(currentLevelComboPackIndex), packs.size() - 1)];
}

Opt<CashData> ComboLevelController::GetUnearnedCashAtMilestone(int milestone) const {
    const ComboPack pack = CurrentComboPack();
    if (milestone <= currentReachedMilestoneInLevel || milestone >= int(pack.cashes.size())) return {};
    return pack.cashes[std::size_t(milestone)];
}

void ComboLevelController::OnMilestoneChanged(const ComboMeter_MilestoneChanged& e) {
    const int reached = e.Current;
    if (reached <= e.Previous || reached <= currentReachedMilestoneInLevel) return;
    // A jump from 0 to 2 pays milestones 1 and 2. The starting one is filtered out as already
    // reached.
    for (int milestone = std::max(0, e.Previous); milestone <= reached; ++milestone)
        if (const Opt<CashData> reward = GetUnearnedCashAtMilestone(milestone)) {
            earnedRewards.push_back(*reward);
            EventManager::Fire(ComboMeter_RewardEarned{*reward});
        }
    // Set after the loop, because GetUnearnedCashAtMilestone compares with the old value.
    currentReachedMilestoneInLevel = reached;
    if (!comboMeter.Milestones.MaximalMilestoneReached()) return;
    currentReachedMilestoneInLevel = 0;
    ++currentLevelComboPackIndex;
    RenewMeter();
}

}
