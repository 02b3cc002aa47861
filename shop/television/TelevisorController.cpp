/*
 * Runs rows of presents that ads open, one row for each of two televisions that differ in ad type,
 * data and saved state. ShowRow matches the saved places with the configured row and makes the
 * marks from them. A watched ad goes through OpenNextPresent, which opens the place at Score();
 * Receive pays it out, and taking the last place begins a new row. Listeners of StateRefreshed
 * hear of changes after the state is complete.
 */
#include "shop/television/TelevisorController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "core/utils/ItemDeck.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/TelevisorMilestoneInfo.h"
#include "messages/TelevisorState.h"
#include "state/configs/ApplicationConfig.h"
#include <algorithm>

namespace velmora {

static const Installer televisor("TelevisorController",
                                 [](Container& c) { c.Single<TelevisorController>().As<IStateControllerInterface>(); });
static const Installer uniqueHotelTV("UniqueHotelTVInstaller",
                                     [](Container& c) { c.Single<UniqueHotelTVController>().As<IStateControllerInterface>(); });

// The base keeps references to both lists, so the data set has to outlive the controller.
TelevisorController::TelevisorController(ApplicationConfig<AdInfoDataSet>& config)
    : TelevisorControllerBase(AdTypes::Televisor, "Televisor", config.DataSet().tvMilestones, config.DataSet().tvRewards) {}
TelevisorState& TelevisorController::Saved() const { return state.State().televisorState.OrNew(); }

UniqueHotelTVController::UniqueHotelTVController(ApplicationConfig<AdInfoDataSet>& config)
    : TelevisorControllerBase(AdTypes::UniqueHotelTv, "UniqueHotelTV", config.DataSet().uniqueHotelTVMilestones,
                              config.DataSet().uniqueHotelTVRewards) {}
TelevisorState& UniqueHotelTVController::Saved() const { return state.State().uniqueHotelTVState.OrNew(); }

void TelevisorControllerBase::PostLoad() {
    remote.Ask();
    ShowRow();
}

/// What the save lacks is drawn now: a longer row, or a present that is no more.
void TelevisorControllerBase::ShowRow() {
    std::vector<TrackMark> marks;
    for (int i = 0; i < int(row.size()); ++i) {
        List<TelevisorMilestoneInfo>& places = Saved().milestones;
        // One new place is enough, since i grows by one and the places before it exist by now.
        // Score() and IsReceived() rely on the save being at least as long as the row.
        if (i >= int(places.size())) places.Add().index = i;
        auto reward = std::ranges::find(rewards, places[i].rewardId, &CashData::CashId);
        if (reward == rewards.end()) {
            places[i].rewardId = DrawNext(row[i].AvailableRewards, places[i].usedRewards);
            reward = std::ranges::find(rewards, places[i].rewardId, &CashData::CashId);
        }
        // The target is the score that opens the mark: place 0 needs 1.
        marks.push_back({.target = i + 1, .reward = *reward, .milestone = i});
    }
    SetMarks(std::move(marks));
}

// Clears the reward ids so that ShowRow draws afresh. usedRewards stays, which lets the draws go
// on from row to row.
void TelevisorControllerBase::BeginRow() {
    for (TelevisorMilestoneInfo& place : Saved().milestones) {
        place.rewardAvailable = place.rewardReceived = false;
        place.rewardId.clear();
    }
    ShowRow();
    StateChangedEvent::Fire();
}

// Counts from the front and stops at the first closed place: open, open, closed gives 2. So the
// score is also the index of the next place to open.
int TelevisorControllerBase::Score() const {
    int open = 0;
    while (open < MilestonesCount() && Saved().milestones[open].rewardAvailable) ++open;
    return open;
}

bool TelevisorControllerBase::IsReceived(int mark) const { return Saved().milestones[mark].rewardReceived; }
void TelevisorControllerBase::SetReceived(int mark) { Saved().milestones[mark].rewardReceived = true; }

bool TelevisorControllerBase::Receive(int mark) {
    // For the last mark, those before it are paid first, provided the chest itself can be had; for
    // others the loop doesn't run. In a row of 3, Receive(2) tries 0 and 1. The base method is
    // called directly, so listeners aren't told for each.
    for (int earlier = 0; IsLast(mark) && earlier < mark; ++earlier)
        if (IsAvailableToReceive(mark) && IsAvailableToReceive(earlier)) RewardTrack::Receive(earlier);
    if (!RewardTrack::Receive(mark)) return false;
    // Only after the payment, because a new row replaces the reward of this mark.
    if (IsLast(mark)) BeginRow();
    StateRefreshed();
    return true;
}

Task<> TelevisorControllerBase::ShowMilestoneAd() {
    if (GetAdStatus() == FeatureAdStatus::Available) analytics.SendEvent("AdButtonClicked", {{"type", ToText(type)}});
    // An ad that wasn't seen through to its reward opens nothing.
    if (co_await ads.Watch(type)) OpenNextPresent();
}

/// A full row is taken first, so that no ad was watched in vain.
void TelevisorControllerBase::OpenNextPresent() {
    // In a full row of 3 the chest is 2 and the score 3. An untaken chest is received, which
    // begins the new row by itself; one already taken, or one that can't be, needs BeginRow here.
    // Either way Score() is a valid index below.
    if (const int chest = MilestonesCount() - 1; Score() > chest && (IsReceived(chest) || !Receive(chest))) BeginRow();
    Saved().milestones[Score()].rewardAvailable = true;
    StateChangedEvent::Fire();
    StateRefreshed();
}

void TelevisorControllerBase::DebugSetMilestone(int mark) {
    ads.StopAdTimer(type);
    ads.SetAdCount(type, mark);
    for (int i = 0; i < MilestonesCount(); ++i) Saved().milestones[i].rewardAvailable = Saved().milestones[i].rewardReceived = i < mark;
    StateRefreshed();
}

// Opens a present as an ad would, with the cooldown started but no film shown.
void TelevisorControllerBase::DebugCompleteMilestone() {
    ads.StopAdTimer(type);
    ads.DebugStartAdCooldown(type);
    OpenNextPresent();
}

}
