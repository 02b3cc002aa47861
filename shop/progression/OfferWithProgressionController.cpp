/*
 * Runs a scheduled composite offer that also gives bonuses along a track of marks. Unlock
 * conditions, looked up when the main menu opens, decide whether a schedule may begin. While an
 * offer runs, UpdateBonusRewardState turns the bonuses of its group into marks. NextBonus finds
 * the first mark that can be received, WaitingReward describes it for display, and RewardReceived
 * takes it.
 */
#include "shop/progression/OfferWithProgressionController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/RewardDisplayingModel.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include <algorithm>

namespace velmora {

OfferWithProgressionController::OfferWithProgressionController(ApplicationConfig<OfferWithProgressionDataSet>& config)
    : CompositeOffersController(OfferType::OfferWithProgression, "OfferWithProgressionRemoteConfig",
                                LiveopsConfig<OfferWithProgressionScheduleSet>(), config.DataSet(), SwitchState::Asleep),
      groups(config.DataSet().purchaseBonusGroups) {
    Listen<Game_MainMenuControllerEnabled, &OfferWithProgressionController::RefreshScheduleLaunchConditionsCache>();
    // The marks aren't saved but built anew, after loading and whenever the running offer changes.
    Listen<State_Loaded, &OfferWithProgressionController::UpdateBonusRewardState>();
    Listen<&OfferWithProgressionController::UpdateBonusRewardState>(OnRunningChanged);
}

state::offers::OfferWithProgressionState& OfferWithProgressionController::State() const {
    return state.State().offers.OrNew().offerWithProgression.OrNew();
}

// When it begins and ends

/// What he reaches in the lobby itself opens it at his next visit.
void OfferWithProgressionController::RefreshScheduleLaunchConditionsCache() {
    notForHim.clear();
    for (const LiveopsConfigData& date : Dates().schedules)
        if (!conditions.AreAllConditionsMet(date.unlockConditions)) notForHim.push_back(date.id);
}

std::vector<const CompositeOffer*> OfferWithProgressionController::FilterOffersAtStart(std::vector<const CompositeOffer*> offers) {
    // Leaves out the single offers whose own conditions he doesn't meet, apart from the schedule's
    // conditions that Begin looks at.
    std::erase_if(offers, [this](const CompositeOffer* offer) { return !conditions.AreAllConditionsMet(offer->Conditions); });
    return offers;
}

bool OfferWithProgressionController::Begin(const LiveopsConfigData& next) {
    // Goes by the list made at the last visit to the main menu and doesn't ask the conditions
    // again. A tester isn't held back by it.
    if (!isForTester && std::ranges::count(notForHim, next.id) > 0) return false;
    if (!CompositeOffersController::Begin(next)) return false;
    // Cleared only once the base has really begun, so a refused start leaves the saved progress as
    // it was. A new run must not inherit the bonuses given out in the last one.
    State().giveOutRewardsId.clear();
    State().lastDisplayBonusNumber = -1;
    return true;
}

void OfferWithProgressionController::End() {
    CompositeOffersController::End();
    State().giveOutRewardsId.clear();
    State().lastDisplayBonusNumber = -1;
}

void OfferWithProgressionController::FirePurchasedEvent(const CompositeOffer& offer) {
    EventManager::Fire(OfferWithProgressionPurchased{.Offer = offer});
}

// The bonuses

void OfferWithProgressionController::UpdateBonusRewardState() {
    std::vector<TrackMark> marks;
    // Emptied before anything is looked up, so with no running offer, or no group for it, both the
    // ids and the marks end up empty.
    bonusIds.clear();
    const auto* group = FindBy(groups, Current().groupId, &PurchaseBonuseGroup::GroupId);
    // No group is normal while nothing runs; it is an error only when there is a running offer.
    if (!Current().compositeId.empty() && !group) Log::Error("Bonus Group {0} not found", Current().groupId);
    if (!Current().compositeId.empty() && group)
        for (const PurchaseBonuse& bonus : group->PurchaseBonuses) {
            const CashData reward =
                randomRewards.UniversalReward(data.CompositeRewards.Get(bonus.RewardId), RandomRewardHolderId(),
                                              Format("Bonus_{0}_{1}", Current().compositeId, bonus.BonusId), bonus.RandomReward);
            chests.RegisterRandomInnerItemRewards(reward);
            // Bonus numbers count from 0 and targets from 1, so bonus 0 is reached at target 1,
            // and WaitingReward asks for the text "1_Slots_Reward".
            marks.push_back({bonus.BonusNumber + 1, reward});
            // Added together with the mark, so the same index finds a bonus in both lists.
            bonusIds.push_back(bonus.BonusId);
        }
    SetMarks(std::move(marks));
}

// Marks are tried in order, so of several that can be received the earliest in the group's list
// comes first; -1 means none is waiting.
int OfferWithProgressionController::NextBonus() const {
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (IsAvailableToReceive(mark)) return mark;
    return -1;
}

// Call it only while NextBonus finds one, because -1 is no index of a mark.
RewardDisplayingModel OfferWithProgressionController::WaitingReward() {
    return {.CashData = GetGroupReward(),
            .TitleLocalizeKey = "Monetization/ProgressionOffer/Reward/Title",
            .SubTitleKey = Format("Monetization/ProgressionOffer/Reward/{0}_Slots_Reward", Marks().at(NextBonus()).target),
            .AnalyticsSource = "OWP_bonuse_reward"};
}

void OfferWithProgressionController::RewardReceived() {
    // The index is remembered before Receive, since afterwards NextBonus would look for another
    // one. The chests inside are let go only if the reward was really received.
    const int mark = NextBonus();
    if (mark >= 0 && Receive(mark)) chests.UnRegisterRandomInnerItemsRewards(RewardOf(mark));
}

void OfferWithProgressionController::SetLastDisplayBonusNumber(int number) {
    State().lastDisplayBonusNumber = number;
    // The number is part of the saved state, so the change has to be announced after it is
    // written.
    StateChangedEvent::Fire();
}

}
