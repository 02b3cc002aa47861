/*
 * Brings a saved player state up to the present version. The table allSteps pairs each step with a
 * version, and Migrate runs, in the table's order, those whose version isn't below the state's
 * own. Short steps are written out here, longer ones come from MigrationSteps and
 * BoosterStateMigrator. The steps work on a copy, which replaces the state only after the last one
 * is done; then StateChangedEvent tells the rest of the game. Later steps rely on what earlier
 * ones have moved, so their order matters.
 */
#include "state/migration/StateMigrator.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "engine/Log.h"
#include "messages/AchievementProfileData.h"
#include "messages/AchievementsState.h"
#include "messages/AdState.h"
#include "messages/AdTimerStatus.h"
#include "messages/AdTypes.h"
#include "messages/AdsState.h"
#include "messages/BonusHotelData.h"
#include "messages/CardCollectionsData.h"
#include "messages/CurrencyName.h"
#include "messages/CurrencyState.h"
#include "messages/DownloadState.h"
#include "messages/ExpeditionData.h"
#include "messages/HotelTourData.h"
#include "messages/LevelIdData.h"
#include "messages/LocationState.h"
#include "messages/OfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/PurchasesState.h"
#include "messages/RegionState.h"
#include "messages/RewardData.h"
#include "messages/SaveDataObject.h"
#include "messages/WalletState.h"
#include "messages/WardrobeState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/migration/BoosterStateMigrator.h"
#include "state/migration/MigrationSteps.h"

namespace velmora {

using state::advertisement::AdTimerStatus;
using state::advertisement::AdTypes;
using state::wallet::CurrencyName;

static void FixTierForOldNonPaying(PlayerState& state) {
    bool hasPaid = state.purchases.OrNew().count > 0;
    auto& tier = state.offers.OrNew().currentPlayerTier;
    // Only tier 2 without a purchase goes back to 0; other tiers stay, as does tier 2 of someone
    // who has paid.
    if (!hasPaid && tier == 2) tier = 0;
}

// Everything in the wardrobe is dropped. This comes before Wallet, which then finds no clothes to
// move in states this old.
static void FixXmasSkins(PlayerState& state) { state.wardrobe = New<state::wardrobe::WardrobeState>(); }

static void RegionsMap(PlayerState& state) {
    if (!state.progress) return;
    auto& regions = state.progress->regions;
    // The position in the list becomes the key. Wallet must have taken the coins before this, as
    // it goes through the list that is emptied below.
    for (std::size_t i = 0; i < regions.size(); ++i) state.progress->regionsMap.Set(std::int32_t(i), regions[i]);
    regions.clear();
}

static void CardsTutor(PlayerState& state) {
    if (auto& cards = state.cardCollectionsData; cards && cards->cardRewardPresented) cards->cardRewardNotFullPresented = true;
}

static void AchievementRewards(PlayerState& state) {
    if (!state.achievements) return;
    for (auto [id, achievement] : state.achievements->achievementsProgress) {
        bool hasReward = achievement.availableReward && !achievement.availableReward->items.empty();
        // The reward still waiting belongs to the stage before the present one: at stage 3 the
        // pending entry is 2. Stage 0 has none before it and is skipped.
        if (hasReward && achievement.stage > 0) achievement.pendingStageRewards.Add(achievement.stage - 1);
    }
}

static void ResetTelevisor(PlayerState& state) {
    auto* televisor = state.advertising ? state.advertising->adStates.Find(int(AdTypes::Televisor)) : nullptr;
    // Without a televisor nothing changes, not even the timer status of the other ads.
    if (!televisor) return;
    televisor->count = 0;
    // Stopped before the loop below, so that the televisor gets the status None there as well.
    if (televisor->timer) OffTimerDataUtils::Stop(*televisor->timer);
    for (auto [type, ad] : state.advertising->adStates) {
        // A timer runs only if it is active and can't be completed at the present time; one whose
        // time is already up counts as None.
        bool isRunning = ad.timer && OffTimerDataUtils::IsActive(*ad.timer) && !OffTimerDataUtils::TryComplete(*ad.timer, Clock::UtcNow());
        ad.timerStatus = isRunning ? AdTimerStatus::Total : AdTimerStatus::None;
    }
}

static void UserIdString(PlayerState& state) {
    if (state.download) state.download->userIdString = std::to_string(state.download->userId);
}

static void ExpeditionRefactoringAds(PlayerState& state) {
    // Needs the Current that ExpeditionSaveSize sets, so it has a higher number than that step.
    if (state.expedition && state.expedition->Current) state.expedition->Current->adData.OrNew();
}

static void FixWinOfferStep(PlayerState& state) {
    if (state.offers && state.offers->winOffer) state.offers->winOffer->step = 0;
}

static void BonusHotelAvailability(PlayerState& state) {
    constexpr const char* hotel = "exp_001_Holland_2";
    // Adds the hotel only where bonus hotels are unlocked and it is missing, so it isn't listed
    // twice. BonusHotelOffers looks for it in the next step.
    if (auto& hotels = state.bonusHotelData; hotels && hotels->isUnlock && !hotels->unlockedHotels.Contains(hotel))
        hotels->unlockedHotels.Add(hotel);
}

static void NegativeHard(PlayerState& state) {
    auto* crystals = state.wallet ? state.wallet->currencies.Find(int(CurrencyName::Crystal)) : nullptr;
    // Only a debt is lifted to 0. The crystals are looked up in the wallet, where the Wallet step
    // has put them.
    if (crystals && crystals->value < 0) crystals->value = 0;
}

static void TournamentsHotelKeysRewards(PlayerState& state) {
    // 2 keys become 30. A second run would make them 450, so the version must keep this step from
    // being repeated.
    if (state.bonusHotelData) state.bonusHotelData->bonusHotelKey *= 15;
}

static void HotelTourReceivedRewards(PlayerState& state) {
    // The key names no location; it is a mark left in the state by this step.
    if (state.hotelTour) state.hotelTour->enabledAdsForLocationNames["hoteltour_migration_from_before_state_70"] = true;
}

static void Headquarters(PlayerState& state) { state.headquartersData = nullptr; }

/// Ten won levels of a hotel once opened the next one. Whoever had won them keeps it, although his hotel has more levels now.
static void HotelsBehindTenLevels(PlayerState& state) {
    // A hotel's place in this list is also its location number, so the order must stay.
    constexpr std::string_view hotels[] = {"OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"};
    RegionState* region = state.progress ? state.progress->regionsMap.Find(0) : nullptr;
    const std::size_t next = region ? region->locations.size() : 0;
    // next is both the number of hotels the player has and the place of the one to open. With none
    // there is nothing to go by, and with four the list has no further hotel.
    if (next == 0 || next >= std::size(hotels)) return;
    const LocationState& last = region->locations[next - 1];
    // The last hotel must be the one expected at its place and have reached level 10. With
    // "OldNewYork" alone at level 10, next is 1 and "Regrata" opens.
    if (last.name != hotels[next - 1] || !last.levelId || last.levelId->level < 10) return;
    LocationState& opened = region->locations.Add();
    opened.name = hotels[next];
    // Only the location is set; region and level keep their defaults, so the player starts at the
    // hotel's beginning.
    opened.levelId.OrNew().location = std::int32_t(next);
    // The income timer starts at the moment of migration and runs its full cooldown.
    opened.incomeTimer = OffTimerDataUtils::CreateData(Clock::UtcNow(), TimeSpan::FromSeconds(GeneralConfigs::HotelsIncomeCooldown));
}

// The number is the last version that still needs the step: a state at 42 runs Wallet, one at 43
// begins with RegionsMap. Numbers without an entry need no work. New steps go at the end, since
// the check below looks at the last one.
static constexpr StateMigrator::Step allSteps[] = {
    {35, FixTierForOldNonPaying},
    {39, FixXmasSkins},
    {42, MigrationSteps::Wallet},
    {43, RegionsMap},
    {44, CardsTutor},
    {47, AchievementRewards},
    {49, ResetTelevisor},
    {52, MigrationSteps::WorldCruiseTutorial},
    {53, UserIdString},
    {54, MigrationSteps::ExpeditionEventStart},
    {56, MigrationSteps::ExpeditionSaveSize},
    {57, MigrationSteps::ExpeditionRemoveEnum},
    {58, ExpeditionRefactoringAds},
    {59, FixWinOfferStep},
    {62, BoosterStateMigrator::BoostersAvailability},
    {63, BonusHotelAvailability},
    {64, MigrationSteps::BonusHotelOffers},
    {65, NegativeHard},
    {66, TournamentsHotelKeysRewards},
    {67, MigrationSteps::ExpeditionBattlePass},
    {69, HotelTourReceivedRewards},
    {70, Headquarters},
    {71, HotelsBehindTenLevels},
    {72, MigrationSteps::ExpeditionOwed},
};
// With 72 as the last step, StateVersion must be 73; raising one without the other doesn't
// compile.
static_assert(std::end(allSteps)[-1].version + 1 == GeneralConfigs::StateVersion, "a new version needs its step");
const std::span<const StateMigrator::Step> StateMigrator::steps = allSteps;

// Returns false if a step fails, and then the given state keeps its content and its version. True
// also comes back when no step was needed.
bool StateMigrator::Migrate(PlayerState& state, std::span<const Step> steps) {
    PlayerState migrated = state;
    bool isDone = false;
    Log::Guarded([&] {
        // The version compared is that of the original state, which doesn't change during the
        // loop, so one step can't keep another from running.
        for (const Step& step : steps)
            if (state.stateVersion <= step.version) step.migrate(migrated);
        // Reached only when no step has thrown; this is how the code after the guard learns that
        // all went well.
        isDone = true;
    });
    if (!isDone) return false;
    // A state at 42 ends at 73, while one at 80 stays at 80.
    migrated.stateVersion = std::max(state.stateVersion, GeneralConfigs::StateVersion);   // a newer game goes on from its own
    // Logged before the assignment below, after which both versions would be the same.
    Log::Info("StateMigrator. Migration. StateVersion:'{0}'->'{1}'.", state.stateVersion, migrated.stateVersion);
    state = migrated;
    // Fired after the state is replaced, so that listeners find the migrated one. It fires even if
    // no step ran.
    StateChangedEvent::Fire();
    return true;
}

}
