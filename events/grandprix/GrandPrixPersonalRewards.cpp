/*
 * Fits the general personal rewards to the Grand Prix: it supplies the race's dates, its saved
 * record and the choice between plain and richer presents. Changes of the race's data lead to
 * Refresh. FinishRace lets the event go once time is over, nothing waits and no level of it is
 * being played. Presents still waiting by then are handed out by the owed reward at the end, which
 * then calls FinishRace itself.
 */
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "core/time/Ticker.h"
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "messages/GrandPrixData.h"
#include "meta/track/TrackEvent.h"

namespace velmora {

GrandPrixPersonalRewardsModel::GrandPrixPersonalRewardsModel(ApplicationConfig<GrandPrixConfigDataSet>& settings)
    : GrandPrixPersonalRewardsModel(settings.DataSet()) {}

// The base is built before packs, so its constructor may keep the reference but must not use what
// is behind it yet.
GrandPrixPersonalRewardsModel::GrandPrixPersonalRewardsModel(const GrandPrixConfigDataSet& settings)
    : PersonalRewardsModel(packs, settings.Mania()), packs(settings.tutorWinsRewardPack, settings.winsRewardsPackVariants) {
    Ticker& ticker = Inject();
    Listen<&GrandPrixPersonalRewardsModel::OnRaceChanged>(race.OnDataUpdated);
    Listen<&GrandPrixPersonalRewardsModel::FinishRace>(race.OnTimeOver);
    // OnTimeOver may come while a level is still running or presents wait, and then FinishRace
    // does nothing. The ticks try again.
    Listen<&GrandPrixPersonalRewardsModel::FinishRace>(ticker.OnOneSecondTickOnlyLobby);
    Refresh();
}

PersonalTournament GrandPrixPersonalRewardsModel::Tournament() const { return race.OfPresents(); }
PersonalRewardsModel::Record& GrandPrixPersonalRewardsModel::Saved() const { return race.Saved().activeTournamentWinsData.OrNew(); }

RewardManiaProfile GrandPrixPersonalRewardsModel::SavedMania() const {
    auto& saved = race.Saved();
    // The unlocking lies in the record of the presents and goes when ForgetEvents drops that. The
    // other two values lie beside it in the race's data and stay.
    return {saved.isRewardManiaActive, Saved().rewardManiaUnlocked, saved.rewardManiaCooldownStartUnixSeconds};
}

CashData GrandPrixPersonalRewardsModel::GetPersonalReward(const PersonalRewardConfig& reward) const {
    // With the last star reached the richer present counts, but a reward that has none set falls
    // back to its main one.
    return stars->MaximalMilestoneReached() && !reward.maxUpgradeMainReward.IsEmpty() ? reward.maxUpgradeMainReward : reward.mainReward;
}

CashData GrandPrixPersonalRewardsModel::GetRewardManiaReward(const PersonalRewardConfig& reward) const {
    const bool isRicher = stars->MaximalMilestoneReached() && !reward.maxUpgradeRewardManiaReward.IsEmpty();
    return isRicher ? reward.maxUpgradeRewardManiaReward : reward.rewardManiaReward;
}

void GrandPrixPersonalRewardsModel::OnRaceChanged() { Refresh(); }

/// The last evening may end after the race.
void GrandPrixPersonalRewardsModel::FinishRace() {
    const bool isPlaying = played.IsPlaying() && played.Line() == "GrandPrix";
    // A level of another line does not hold the race back.
    if (race.IsActive() && race.IsTimeOver() && !isPlaying && Waiting().IsEmpty()) race.NotifyCanFinishEvent();
}

/// What was earned is handed out when the race is over.
static const OwedRewards grandPrixPresents("GrandPrixPresents", []() -> std::optional<OwedReward> {
    DependenciesOfOptionalFeatures& needed = Inject();
    // The models are fetched after this check, so that asking too early does not call for them
    // before they are ready.
    if (!needed.AreReady()) return {};
    GrandPrixServerDataModel& race = Inject();
    GrandPrixPersonalRewardsModel& presents = Inject();
    // IsInProgress is also false for a race that is not known yet. Without the first check such a
    // race would pass for one that is over.
    if (!race.IsKnown() || race.IsInProgress()) return {};
    CashData waiting = presents.Waiting();
    if (waiting.IsEmpty()) return {};
    waiting.CashId = "grandprix_private_goals";
    return OwedReward{RewardDisplayingModel{.CashData = waiting, .ComesByItself = true}, [&presents] {
                          // Receiving comes first, because FinishRace does nothing while presents
                          // are waiting.
                          presents.ReceiveAll();
                          presents.FinishRace();
                      }};
});

}
