/*
 * Counts a hotel's upgrade tiers as progress, divides the goal into milestones that count as
 * stars, and at the goal opens the next hotel or pays a reward instead. IsActive guards this and
 * needs Init to have found the switch on and loaded the bundle. What must last, such as
 * completion, the star count and the received reward, is saved per hotel. HotelToUnlock decides
 * between the two outcomes: a reward is pending only when it names no hotel.
 */
#include "hotels/access/HotelAccessFacade.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/ProgressEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "hotels/access/HotelAccessDataSet.h"
#include "hotels/map/HotelMapsContentController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LocationDataProvider.h"
#include "state/wallet/WalletController.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const SettingsEntry<HotelAccessDataSet> settings("HotelAccessSettings");
static const Installer hotelAccessInstaller("HotelAccessInstaller", [](Container& c) {
    c.Single<HotelAccessSaveProvider>();
    c.Single<HotelAccessFacade>();
});

HotelAccessFacade::HotelAccessFacade() {
    Listen<Upgrades_UpgradeTierChange, &HotelAccessFacade::OnTierChange>();
    Init();
}

Task<> HotelAccessFacade::Init() {
    // With any other answer isContentLoaded is not set, and IsActive stays false without it.
    if (co_await remote.Ask() != SwitchState::On) co_return;
    co_await bundles.StubbornLoadBundleAsync("hotel_access");
    // Set before DataChanged, so that whoever then asks IsActive gets the new state.
    isContentLoaded = true;
    DataChanged();
}

// Gives null for a hotel without an entry, which callers have to check.
const HotelAccessConfigData* HotelAccessFacade::FindConfig(const std::string& hotel) const {
    const auto& list = config->DataSet().dataList;
    return FindBy(list, hotel, &HotelAccessConfigData::hotelName);
}

std::vector<std::string> HotelAccessFacade::ActiveHotels() const {
    std::vector<std::string> hotels;
    for (const HotelAccessConfigData& each : config->DataSet().dataList)
        if (each.isActive) hotels.push_back(each.hotelName);
    return hotels;
}

// Readiness is tested before any level is asked for. The unlocking level is looked up in the core
// branch, whichever hotel is given.
bool HotelAccessFacade::IsActive(const std::string& hotel) const {
    if (!IsFeatureEnabled() || !isContentLoaded || !progress->IsReady()) return false;
    const HotelAccessConfigData* found = FindConfig(hotel);
    return found && found->isActive && map.IsContentLoaded() &&
           progress->IsLevelReached(LevelId::TryLoadFromString(config->DataSet().unlockLevelId), HotelsId::CoreHotelId);
}

int HotelAccessFacade::GetCurrentProgress(const std::string& hotel) const {
    const std::string branch = locations->TryGetLocationProgressBranch(hotel);
    LocationInfoRef info = locations->TryGetLocationInfo(hotel, branch);
    const auto* upgrades = info ? (*progress)[branch]->GetUpgrades(info->Main.RegionIndex, info->Main.LocationIndex) : nullptr;
    // This comes before the saved record, so even a completed hotel counts 0 while its upgrades
    // are not known.
    if (!upgrades || upgrades->empty()) return 0;
    const HotelAccessHotelData* record = saved.Find(hotel);
    // Once completed or rewarded, a hotel shows the full goal, even if the goal has since become
    // higher than its tiers.
    if (record && (record->completed || record->hotelRewardReceived)) return GetMaxProgress(hotel);
    int tiers = 0;
    // A tier below zero counts as none: 2, -1 and 3 make 5.
    for (auto [id, upgrade] : *upgrades) tiers += std::max(0, upgrade.tier);
    return tiers;
}

int HotelAccessFacade::GetMaxProgress(const std::string& hotel) const {
    LocationInfoRef info = locations->TryGetLocationInfo(hotel, locations->TryGetLocationProgressBranch(hotel));
    if (!info) return 0;
    // Only tiers numbered above 0 count, to match the sum in GetCurrentProgress: an upgrade with
    // tiers 0, 1, 2 and 3 adds 3.
    int tiers = 0;
    for (const UpgradeItemData& item : info->Balance().UpgradesList)
        tiers += int(std::ranges::count_if(item.Tiers, [](const UpgradeTierData& tier) { return tier.Tier > 0; }));
    const HotelAccessConfigData* found = FindConfig(hotel);
    if (!found) Log::Warning("UpgradesPercentage is not found. HotelName: {0}", hotel);
    // A hotel without an entry needs all its tiers. By default halves go to the even number: 75
    // percent of 30 tiers is 22.5 and gives 22.
    return int(std::nearbyint(float(found ? found->upgradesPercentage : 100) / 100 * float(tiers)));
}

std::vector<int> HotelAccessFacade::GetMilestones(const std::string& hotel) const {
    const int most = GetMaxProgress(hotel);
    if (most == 0) return {};
    // If MilestoneCount were 5, a goal of 23 would give a step of 4.6, rounded to 5, and the
    // targets 5, 10, 15, 20 and 23. The last target is the goal itself, so rounding cannot move
    // it.
    const int step = int(std::nearbyint(float(most) / MilestoneCount));
    std::vector<int> targets;
    for (int i = 1; i < MilestoneCount; ++i) targets.push_back(i * step);
    targets.push_back(most);
    return targets;
}

int HotelAccessFacade::GetReachedMilestone(const std::string& hotel) const {
    const std::vector<int> targets = GetMilestones(hotel);
    const int now = GetCurrentProgress(hotel);
    // The result is an index from 0, and -1 means that no milestone is reached yet.
    int reached = -1;
    for (int i = 0; i < int(targets.size()); ++i)
        if (now >= targets[std::size_t(i)]) reached = i;
    return reached;
}

/// A hotel whose upgrades are not known is not complete: that would open the next one for good.
bool HotelAccessFacade::IsCompleted(const std::string& hotel) {
    const HotelAccessHotelData* record = saved.Find(hotel);
    if (record && record->completed) return true;
    const int most = GetMaxProgress(hotel);
    // Without the test for 0, a progress of 0 out of 0 would pass as complete.
    if (most == 0 || GetCurrentProgress(hotel) < most) return false;
    // Asking can thus change the save. From then on the answer stays true, even if the config
    // raises the goal.
    saved.Edit(hotel).completed = true;
    return true;
}

std::string HotelAccessFacade::HotelToUnlock(const std::string& hotel) const {
    const std::string next = locations->GetNextLocationName(hotel, HotelsId::CoreHotelId);
    // An empty name means that there is nothing to open.
    return locations->IsLocationAvailable(next, HotelsId::CoreHotelId) ? "" : next;
}

// This says only that a next hotel is there to be opened and no auto player is running. Whether
// the stars suffice is checked in UnlockHotel.
bool HotelAccessFacade::CanUnlockNextHotel(const std::string& hotel) const {
    for (const IAutoPlayer& player : autoPlayers)
        if (player.IsActive()) return false;
    return !HotelToUnlock(hotel).empty();
}

// Takes the hotel to be opened, not the one that was completed. The conditions are tested on the
// hotel before it.
void HotelAccessFacade::UnlockHotel(const std::string& hotel) {
    if (locations->TryGetLocationProgressBranch(hotel) != HotelsId::CoreHotelId) return;
    const std::string previous = locations->GetPreviousLocationName(hotel, HotelsId::CoreHotelId);
    if (!IsActive(previous))
        return Log::Error("Hotel {0} can't be unlocked because this feature is not active in previous hotel {1} now", hotel, previous);
    if (!IsCompleted(previous))
        return Log::Error("Hotel {0} can't be unlocked because the previous hotel {1} is not completed", hotel, previous);
    (*progress)[HotelsId::CoreHotelId]->InitLocationProgressData(hotel);
    // The mark goes on the opened hotel's record, where PendingReward looks for it, so the hotel
    // before it does not also pay.
    saved.Edit(hotel).unlockedByStars = true;
}

const CashData* HotelAccessFacade::GetHotelReward(const std::string& hotel) const {
    const HotelAccessConfigData* found = FindConfig(hotel);
    if (!found) Log::Warning("HotelReward is not found. HotelName: {0}", hotel);
    return found ? &found->locationReward : nullptr;
}

const CashData* HotelAccessFacade::PendingReward(const std::string& hotel) {
    // Not const, because IsCompleted may write the completion down.
    if (!IsActive(hotel) || !IsCompleted(hotel) || !HotelToUnlock(hotel).empty()) return nullptr;
    const HotelAccessHotelData* record = saved.Find(hotel);
    const HotelAccessHotelData* next = saved.Find(locations->GetNextLocationName(hotel, HotelsId::CoreHotelId));
    if ((record && record->hotelRewardReceived) || (next && next->unlockedByStars)) return nullptr;
    const CashData* reward = GetHotelReward(hotel);
    return reward && !reward->IsEmpty() ? reward : nullptr;
}

bool HotelAccessFacade::ReceiveHotelReward(const std::string& hotel) {
    const CashData* reward = PendingReward(hotel);
    // The reward is marked as received only after the wallet has taken it, so a failed payment
    // leaves it pending.
    if (!reward || !wallet->Payroll(*reward, {"hotel_access"})) return false;
    saved.Edit(hotel).hotelRewardReceived = true;
    return true;
}

void HotelAccessFacade::OnTierChange() {
    if (!progress->TargetBranchIsCore()) return;
    DataChanged();
    const std::string hotel = locations->GetCurrentLocationName();
    if (hotel.empty() || !IsActive(hotel)) return;
    // The index becomes a count: -1 gives 0 stars, and index 2 gives 3.
    const int stars = GetReachedMilestone(hotel) + 1;
    const HotelAccessHotelData* record = saved.Find(hotel);
    // Tiers bought between two milestones leave the count as it was, so they write nothing and
    // send no event.
    if (record && record->reachedStar == stars) return;
    saved.Edit(hotel).reachedStar = stars;
    const LevelId level = progress->CurrentProgress().CurrentLevelId();
    analytics.SendEvent("hotel_star_received", {{"hotel", Format("{0}-{1}", level.region, level.location)}, {"count", stars}});
}

}
