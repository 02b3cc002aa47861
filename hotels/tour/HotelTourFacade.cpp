/*
 * Holds the tours of the hotels and answers which one the player may see, claim from or has left
 * behind. The tours are built on first use once progress is ready; tickets, ad marks and
 * migrations stand in the saved state, and what this device has shown stands in `seen`. Balance
 * and progress events lead to Begin, which migrates old saves, skips what chests have paid and
 * then tells the listeners of StateRefreshed. Lookups grow stricter step by step: Find takes a
 * name, Of also asks for the lock and for marks, Current for the player's place, Visible for
 * loaded content.
 */
#include "hotels/tour/HotelTourFacade.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "messages/HotelTourData.h"
#include "messages/PlayerState.h"
#include "meta/rewards/OwedRewards.h"
#include "shop/ads/AdsController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const std::string contentGroup = "hotel_tour_ui";

// The sum is taken when the window is made, the claim when it is paid. The captured pointer stays
// good in between, because Tours() fills its deque once and this class removes nothing from it.
static const OwedRewards owed("HotelTour", []() -> std::optional<OwedReward> {
    HotelTourFacade& tours = Inject();
    HotelTour* left = tours.Left();
    if (!left) return {};
    return OwedReward{
        BonusesWindowModel{.Items = left->Sum(PassState::Ready), .Title = "HotelTour/Left/Title", .Body = "HotelTour/Left/Text"},
        [left] { left->ClaimAll(); }};
});

HotelTourFacade::HotelTourFacade() {
    Listen<OnHotelLocationBalanceInit, &HotelTourFacade::Begin>();
    Listen<ProgressLocationUpdated, &HotelTourFacade::Begin>();
    Listen<&HotelTourFacade::OnBalance>();
    Listen<&HotelTourFacade::OnJump>();
    // Visible() also depends on these features, so listeners must hear of their arrival although
    // no tour has changed.
    Listen<&HotelTourFacade::OnTourChanged>(dependencies.Ready);
    // Nobody waits for this. Until the remote values are read the defaults hold, and with them no
    // ads are offered.
    LoadSettings();
}

HotelTourData& HotelTourFacade::Saved() const { return state.State().hotelTour.OrNew(); }

Task<> HotelTourFacade::LoadSettings() {
    co_await remote.Ask();
    remote.Read(settings);
}

// Which tours there are

std::deque<HotelTour>& HotelTourFacade::Tours() {
    // While progress is not ready the list stays empty and the next call tries again. Once filled
    // it is not rebuilt. A deque that grows at its end leaves its elements in place, so pointers
    // to tours and the subscriptions below keep their targets.
    if (!tours.empty() || !progress.IsReady()) return tours;
    for (HotelLocationInfosProvider& branch : hotels->AllProviders())
        for (const auto& [name, hotel] : branch.GetAllInfos())
            Listen<&HotelTourFacade::OnTourChanged>(tours.emplace_back(*this, branch.Id(), hotel).OnPassChanged);
    return tours;
}

HotelTour* HotelTourFacade::Find(std::string_view hotel) {
    for (HotelTour& tour : Tours())
        if (tour.Hotel() == hotel) return &tour;
    return nullptr;
}

bool HotelTourFacade::IsUnlocked() { return progress.IsReady() && !locks.IsLocked("HotelTour"); }

HotelTour* HotelTourFacade::Of(std::string_view hotel) {
    HotelTour* tour = IsUnlocked() ? Find(hotel) : nullptr;
    // A hotel whose balance has no marks still has an entry in the list; here it counts as having
    // no tour.
    return tour && tour->MarksCount() > 0 ? tour : nullptr;
}

HotelTour* HotelTourFacade::Current() {
    const LocationInfoRef hotel = progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr;
    return hotel ? Of(hotel->Name) : nullptr;
}

HotelTour* HotelTourFacade::Visible() {
    return dependencies.AreReady() && bundles.IsBundlesAlreadyDownloaded(contentGroup) ? Current() : nullptr;
}

bool HotelTourFacade::HasWaitingPresents() {
    const HotelTour* tour = Visible();
    return tour && tour->Count(PassState::Ready) > 0;
}

HotelTour* HotelTourFacade::Left() {
    if (!IsUnlocked()) return nullptr;
    ProgressStrategy& now = progress.CurrentProgress();
    const LocationInfoRef hotel = now.CurrentLocation();
    // Empty when no hotel comes before this one; then a ticket is the one reason left to return to
    // a tour.
    const Opt<LevelId> before = (*hotels)[now.Id()]->TryGetPrevLocationNum(now.CurrentLevelId());
    for (HotelTour& tour : Tours()) {
        if (tour.MarksCount() == 0 || (hotel && tour.Hotel() == hotel->Name)) continue;
        const bool isBefore = before && tour.Branch() == now.Id() && tour.Place() == *before;
        // The first match in list order wins. After it is claimed, another call may find the next,
        // so callers can ask until they get null.
        if ((isBefore || tour.HasTicket()) && tour.Count(PassState::Ready) > 0) return &tour;
    }
    return nullptr;
}

// Where they begin

bool HotelTourFacade::IsBeforeOpening(const HotelTour& tour) const {
    // The level inside the hotel is dropped: if the lock opens at {0, 1, 3}, the bound is {0, 1,
    // 0}. The hotel {0, 0} lies before it, while {0, 1} keeps its tour although its first levels
    // were won under the lock.
    const LevelId opening = locks.GetLockLevel("HotelTour");
    return tour.Branch() == HotelsId::CoreHotelId && tour.Place() < LevelId(opening.region, opening.location, 0);
}

/// What chapters' chests have paid before doesn't come once more.
void HotelTourFacade::Begin() {
    // Runs again at each balance or location event, so each step below has to leave its own mark
    // in the save or do no harm when repeated.
    if (!IsUnlocked()) return;
    bundles.StubbornLoadBundleAsync(contentGroup);
    HotelTourData& saved = Saved();
    MigrateOldSaves();
    for (HotelTour& tour : Tours())
        if (IsBeforeOpening(tour) && !saved.enabledLocationNames.Contains(tour.Hotel())) {
            // A hotel with an entry in receivedRewards has its own record of what was taken; it is
            // marked as begun and nothing more is skipped.
            if (!saved.receivedRewards.Contains(tour.Hotel())) tour.Skip(tour.Score());
            saved.enabledLocationNames.Set(tour.Hotel(), true);
        }
    const HotelTour* here = Current();
    // The mark for ads is given at score 0 and not later. Who was already on his way when the mark
    // was missing goes on without ads.
    if (here && here->Score() == 0 && !saved.enabledAdsForLocationNames.Contains(here->Hotel()))
        saved.enabledAdsForLocationNames.Set(here->Hotel(), true);
    StateChangedEvent::Fire();
    StateRefreshed();
}

/// Old saves knew only how far presents had been taken, and a hotel's tour could be off in them. Its levels were won for nothing then.
void HotelTourFacade::MigrateOldSaves() {
    HotelTourData& saved = Saved();
    // Answers true at most once for a save, since asking also sets the migration's mark. The marks
    // share the map with hotel names, and without the key of the old state no migration is due.
    auto isDue = [&](const std::string& migration) {
        const auto& marks = saved.enabledAdsForLocationNames;
        if (!marks.Contains("hoteltour_migration_from_before_state_70") || marks.Contains(migration)) return false;
        return saved.enabledAdsForLocationNames.Set(migration, true), true;
    };
    if (isDue("hoteltour_migration_legacy_received_rewards"))
        for (HotelTour& tour : Tours()) {
            const auto* taken = saved.levelReceivedRewards.Find(tour.Hotel());
            if (!taken || saved.receivedRewards.Contains(tour.Hotel())) continue;
            // The saved level is capped by the score: 9 taken at a score of 7 skips up to 7, so
            // levels still to be won keep their presents.
            for (const auto& [type, level] : taken->value)
                tour.Skip(std::min(int(level), tour.Score()), type == int(FreeOrPaidRewardType::Paid) ? PassLine::Paid : PassLine::Free);
        }
    if (isDue("hoteltour_migration_disabled_locations"))
        for (HotelTour& tour : Tours()) {
            bool* isEnabled = saved.enabledLocationNames.Find(tour.Hotel());
            // An explicit false tells that the tour was off. A missing entry says nothing and is
            // left to Begin.
            if (!isEnabled || *isEnabled) continue;
            const bool isLast = tour.Hotel() == progress[HotelsId::CoreHotelId]->LastLocationName();
            tour.Skip(tour.Score(), PassLine::Free, isLast ? tour.MarksCount() : 0);
            *isEnabled = true;
        }
}

/// Levels that are given bring no presents. What has waited is paid first, and what a ticket brings comes all the same.
void HotelTourFacade::OnJump(const ProgressJump& jump) {
    const LevelId target = *jump.Target;
    for (HotelTour& tour : Tours()) {
        if (tour.Branch() != jump.BranchId || tour.MarksCount() == 0 || tour.Place() > target) continue;
        // Must come before Skip, which would otherwise pass over presents that were earned and not
        // yet paid.
        if (IsUnlocked()) tour.ClaimAll();
        const bool leadsHere = tour.Place() == LevelId(target.region, target.location, 0);
        if (leadsHere && DebugJumpSetAdsEnabled && tour.Score() == 0) Saved().enabledAdsForLocationNames.Set(tour.Hotel(), true);
        // For a jump to {0, 2, 6} the tour at {0, 2, 0} is skipped up to level 6, and one at {0,
        // 1, 0} for its whole story.
        tour.Skip(leadsHere ? target.level : tour.StoryLevels());
    }
}

void HotelTourFacade::OnBalance(const OnSwitchLocationBalance& event) {
    // Find rather than Of, so that a tour is reloaded also while it is locked or has no marks yet.
    if (HotelTour* tour = Find(event.LocationName)) tour->Reload();
}

// Tickets

bool HotelTourFacade::HasTicketByLocationName(const std::string& hotel) const {
    const bool* ticket = Saved().hasLocationNameTickets.Find(hotel);
    return ticket && *ticket;
}

void HotelTourFacade::SetHasTicketByLocationName(const std::string& hotel, bool hasTicket) {
    // A repeated call ends here, without saving or telling anyone.
    if (HasTicketByLocationName(hotel) == hasTicket) return;
    Saved().hasLocationNameTickets.Set(hotel, hasTicket);
    seen.Data().hasTicketChanged[hotel] = hasTicket;
    seen.SaveData();
    StateChangedEvent::Fire();
    // The ticket is already saved by now, so it is kept even if the list has no such tour.
    if (HotelTour* tour = Find(hotel)) tour->OnPassChanged();
}

bool HotelTourFacade::IsTicketOnSale(const HotelTour& tour) {
    const std::string offer = tour.TicketOfferId();
    // The store has to be ready first; a purchase that is still open there would otherwise be
    // offered a second time.
    return !tour.HasTicket() && !offer.empty() && purchases->StoreIsReady() && !purchases->IsPurchaseOpen(offer);
}

// Ads

bool HotelTourFacade::AreAdsOffered(const HotelTour& tour) {
    const bool* isOffered = Saved().enabledAdsForLocationNames.Find(tour.Hotel());
    // Comparing addresses is enough, as the facade hands out references into its one list and no
    // copies.
    return isOffered && *isOffered && !ads.AreOff() && settings.adsForFreeRewardEnabled && &tour == Current();
}

Task<bool> HotelTourFacade::StartWatchingAdForReward(std::string hotel, int mark) {
    HotelTour* tour = Of(hotel);
    // The order matters: the ad starts after the present is known to need one. The name is taken
    // by value, because the caller's string may be gone before the ad ends.
    if (!tour || tour->State(mark, PassLine::Free) != PassState::NeedsAd || !co_await ads.Watch(AdTypes::HotelTourFreeReward))
        co_return false;
    co_return tour->Claim(mark, PassLine::Free, true);
}

}
