/*
 * Runs the offers that furnish a hotel, from their schedule to the delivery. An offer belongs to
 * the played hotel once the player has reached its target level there, and begins only if an
 * upgrade is missing. RewardOf writes the target branch and hotel into the item's id, and the
 * wallet controller reads them back from it to deliver there. Queries and delivery both take their
 * upgrades from GetAffectedUpgradeIds.
 */
#include "level/offers/HotelOpenOfferFacade.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// One object answers for both interfaces, so offers and upgrade payments see the same state.
static const Installer hotelOpenOfferInstaller("HotelOpenOfferInstaller",
                                               [](Container& c) { c.Single<HotelOpenOfferFacade>().As<OfferKind, IUpgradePayments>(); });

static constexpr int BroughtTier = 1;   // what a hotel begins with has tier 0

HotelOpenOfferFacade::HotelOpenOfferFacade(ApplicationConfig<HotelOpenOfferDataSet>& config)
    : SavedHotelOffers(OfferType::HotelOpenOffer, "HotelOpenOffer"), data(config.DataSet()) {
    Plan(data.offerSchedules);
}

state::offers::HotelOpenOfferState& HotelOpenOfferFacade::State() const { return state.State().offers.OrNew().hotelOpenOfferState.OrNew(); }

/// A place in a hotel is reached when the player is in that hotel, and at least as far.
static bool IsReached(std::string_view branch, LevelId level, std::string_view targetBranch, LevelId target) {
    // With target level 5, level 7 of the same hotel and branch counts and level 4 does not. A
    // level in another hotel does not count, however high.
    return branch == targetBranch && LevelIdUtils::HotelOf(level) == LevelIdUtils::HotelOf(target) && level >= target;
}

bool HotelOpenOfferFacade::IsHere(const HotelOfferScheduleData& schedule) const {
    // Until the progress is ready no hotel is "here", so CanBegin and IsOver are both false:
    // nothing starts and nothing is ended for lack of missing upgrades.
    if (!progress.IsReady()) return false;
    const HotelOpenOfferScheduleData& target = Furniture(schedule);
    return IsReached(progress.CurrentProgress().Id(), progress.CurrentProgress().CurrentLevelId(), target.targetBranch,
                     target.targetLevelId);
}

std::vector<std::string> HotelOpenOfferFacade::GetAffectedUpgradeIds(std::string_view branch, LevelId level) const {
    std::vector<std::string> ids;
    // Upgrades join the list by their own target level: of two with levels 3 and 6, a player at
    // level 5 gets only the first.
    for (const HotelOpenOfferUpgradeData& upgrade : data.hotelUpgrades)
        if (IsReached(branch, level, upgrade.targetBranch, upgrade.targetLevelId)) ids.push_back(upgrade.upgradeId);
    return ids;
}

int HotelOpenOfferFacade::FirstLevelOf(std::string_view branch, LevelId hotel) const {
    // Stays empty until a schedule matches, so that 0 cannot win as the minimum. Schedules at
    // levels 8 and 5 give 5; none gives 0. The level inside the hotel argument is not read.
    std::optional<int> first;
    for (const HotelOpenOfferScheduleData& each : data.offerSchedules) {
        const auto [region, location, level] = each.targetLevelId;
        if (each.targetBranch == branch && region == hotel.region && location == hotel.location)
            first = std::min(first.value_or(level), level);
    }
    return first.value_or(0);
}

bool HotelOpenOfferFacade::IsAnyMissing(const HotelOfferScheduleData& schedule) const {
    const HotelOpenOfferScheduleData& target = Furniture(schedule);
    // Asks at the schedule's target level, not at the player's. A single missing upgrade is
    // enough.
    return std::ranges::any_of(GetAffectedUpgradeIds(target.targetBranch, target.targetLevelId),
                               [this](const std::string& id) { return shop.GetTierState(id, BroughtTier) == UpgradeTierState::Missing; });
}

bool HotelOpenOfferFacade::IsBrought(const std::string& upgradeId) const {
    // Comes first for a reason: an offer is found only when the progress is ready, so the lines
    // below may read it.
    if (!CurrentHotelActiveOffer()) return false;
    const std::vector<std::string> brought =
        GetAffectedUpgradeIds(progress.CurrentProgress().Id(), progress.CurrentProgress().CurrentLevelId());
    return std::ranges::count(brought, upgradeId) && shop.GetTierState(upgradeId, BroughtTier) == UpgradeTierState::Missing;
}

static std::string UpgradesOf(std::string_view branch, std::string_view hotel) {
    // RewardOf and IsStillToBePaid must build the same id, or a purchase on its way would not be
    // found. Branch "A" and hotel "B" give "Branch[A]_Hotel[B]_" and then the item.
    return Format("Branch[{0}]_Hotel[{1}]_{2}", branch, hotel, ItemIds::HotelOpenOfferUpgrades);
}

bool HotelOpenOfferFacade::IsStillToBePaid(const std::string& upgradeId) const {
    ProgressStrategy& current = progress.CurrentProgress();
    const LocationInfoRef hotel = current.CurrentLocation();
    if (!hotel || !purchases->IsOnItsWay(UpgradesOf(current.Id(), hotel->Name))) return false;
    LevelId level = current.CurrentLevelId();
    // Raises the level as Deliver does, so that both name the same upgrades. A player at level 2
    // of a hotel sold from level 5 on is treated as being at 5.
    level.level = std::max(level.level, FirstLevelOf(current.Id(), level));
    return std::ranges::count(GetAffectedUpgradeIds(current.Id(), level), upgradeId) &&
           shop.GetTierState(upgradeId, BroughtTier) == UpgradeTierState::Missing;
}

std::optional<HotelOffers::ActiveOffer> HotelOpenOfferFacade::CurrentHotelActiveOffer() const {
    // The first match wins if several run here.
    for (ActiveOffer& each : ActiveOffers())
        if (IsHere(*each.ScheduleData) && IsForSale(each)) return std::move(each);
    return {};
}

DateTime HotelOpenOfferFacade::EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const {
    // Without a positive duration no clock ends the offer; it runs until IsOver finds nothing
    // missing.
    return schedule.duration > 0 ? SavedHotelOffers::EndOf(schedule, start, dates) : DateTime::Max;
}

/// The player may be in another hotel when his payment comes.
CashData HotelOpenOfferFacade::RewardOf(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const {
    HotelLocationInfosFacade& hotels = Inject();
    const HotelOpenOfferScheduleData& target = Furniture(schedule);
    const std::string hotel = hotels[target.targetBranch]->GetLocationName(target.targetLevelId);
    const CashData lots = SavedHotelOffers::RewardOf(schedule, offer);
    CashData reward;
    // Only the upgrades item gets the branch and hotel of the schedule's target; other items keep
    // their ids, and amounts stay as they are.
    for (const auto& [item, amount] : lots.Items())
        reward.Add(item == ItemIds::HotelOpenOfferUpgrades ? UpgradesOf(target.targetBranch, hotel) : item, amount);
    return reward;
}

void HotelOpenOfferFacade::SetWidgetNotification(std::string scheduleId) {
    // Must be stored before the event, because the listeners compare against it while they are
    // being called.
    reminder = std::move(scheduleId);
    OnRunningChanged();
}

// What the player gets

HotelOpenOfferUpgradesWalletController::HotelOpenOfferUpgradesWalletController(const HotelOpenOfferFacade& offers) : offers(offers) {
    // The facade builds this object as its own member and is not finished yet, so its reference is
    // only kept here and not used.
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
}

static bool IsUpgrades(std::string_view item) {
    // Decoding lets ids with a branch and hotel in them match, too. The default branch plays no
    // part, as only the item's name is compared.
    return GetDeCodedOrDefaultItemInfo(item, "").deBranchedItemName == ItemIds::HotelOpenOfferUpgrades;
}

void HotelOpenOfferUpgradesWalletController::Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget& target) {
    for (const auto& [id, amount] : reward.Items()) {
        if (!IsUpgrades(id)) continue;
        // An id that names no branch or hotel falls back to the target's branch and the current
        // location.
        const BranchedItemInfo item = GetDeCodedOrDefaultItemInfo(id, target.branch, locations->GetCurrentLocationName());
        Deliver(item.branch, item.hotelName);
    }
}

/// Whoever has paid gets them, also in a save in which he has not come to that hotel.
void HotelOpenOfferUpgradesWalletController::Deliver(const std::string& branch, const std::string& hotel) {
    const LocationInfoRef place = hotels->GetLocationInfo(branch, hotel, "HotelOpenOfferWallet. Payroll");
    if (!place) return;
    ProgressStrategy& strategy = *progress[branch];
    const int region = place->Main.RegionIndex, location = place->Main.LocationIndex;
    // A hotel not yet visited may have no upgrades in the save. They are set up first and then
    // fetched again, since the first answer was null.
    if (!strategy.GetUpgrades(region, location)) strategy.InitLocationProgressData(hotel);
    ProgressStrategy::Upgrades* upgrades = strategy.GetUpgrades(region, location);
    // A buyer may stand below the level of sale in this save. If the sale begins at 5, a saved
    // level 2 becomes 5, while 7 stays 7.
    const int level = std::max(strategy.GetLocationLevel(region, location), offers.FirstLevelOf(branch, {region, location, 0}));
    const std::vector<std::string> ids = offers.GetAffectedUpgradeIds(branch, {region, location, level});
    if (!upgrades || ids.empty()) return Log::Error("HotelOpenOfferWallet. Affected Upgrades are empty. Hotel:'{0}'", hotel);
    for (const std::string& id : ids) {
        UpgradeState& upgrade = upgrades->OrNew(id);
        upgrade.name = id;
        // What is not missing keeps its timer, and no delivery is announced for it.
        if (UpgradeShop::GetTierState(upgrade, BroughtTier) != UpgradeTierState::Missing) continue;
        // The timer and the event carry the same one second; change them together, or listeners
        // are told another time than the save holds.
        OffTimerDataUtils::StartTimer(upgrade.timer.OrNew(), time.DateTimeNowUtc(), TimeSpan::FromSeconds(1));
        EventManager::Fire(Upgrades_DeliveryLaunched{id, TimeSpan::FromSeconds(1)});
    }
    // Fired once, after all upgrades are written.
    StateChangedEvent::Fire();
}

void HotelOpenOfferUpgradesWalletController::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items())
        if (IsUpgrades(id)) predicted.Add(id, amount);
}

std::optional<int> HotelOpenOfferUpgradesWalletController::GetItemCount(std::string_view id, const WalletTarget&) {
    // Zero claims the item as one handled here, of which nothing is ever held; an empty result
    // leaves other items unclaimed.
    return IsUpgrades(id) ? std::optional(0) : std::nullopt;
}

}
