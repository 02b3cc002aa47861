/*
 * Gathers what the player owns into one wallet, and carries over the lessons of the world cruise
 * and the bonus hotel offers. Wallet calls the helpers above it: Move for whole maps,
 * MoveCurrencies for crystals and holiday currencies, and RenameRewards for rewards not yet given,
 * whose item ids have changed. Parts of the state that are missing are skipped.
 */
#include "state/migration/MigrationSteps.h"
#include "messages/AchievementProfileData.h"
#include "messages/AchievementsState.h"
#include "messages/BalanceState.h"
#include "messages/BonusHotelData.h"
#include "messages/BoosterState.h"
#include "messages/BoostersState.h"
#include "messages/BuffState.h"
#include "messages/BuffsState.h"
#include "messages/ChestState.h"
#include "messages/CurrencyState.h"
#include "messages/ExpressOfferState.h"
#include "messages/HolidayCurrencyState.h"
#include "messages/HolidayState.h"
#include "messages/HolidaysEventsState.h"
#include "messages/LevelReward.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/ProfileState.h"
#include "messages/ProgressRewardInfo.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/RewardData.h"
#include "messages/WalletState.h"
#include "messages/WardrobeItemInfo.h"
#include "messages/WardrobeState.h"
#include "messages/WinStreakConfig.h"
#include "messages/WinStreakState.h"
#include "messages/WorldCruiseData.h"
#include "state/wallet/ItemIds.h"

namespace velmora::MigrationSteps {

// ---- wallet

template <class Entries> static void Move(Entries& from, Entries& to) {
    for (auto [key, entry] : from) to.Set(key, entry);
    // Emptying the old map leaves each entry in one place only.
    from.clear();
}

static void MoveCurrencies(PlayerState& state) {
    auto& currencies = state.wallet->currencies;
    if (state.balance) {
        auto crystals = New<state::wallet::CurrencyState>();
        // The old balance is a single number, which serves as both the amount and the total
        // earned: 40 becomes 40 and 40.
        crystals->value = crystals->totalEarnedValue = state.balance->cryst;
        currencies.Set(int(CurrencyName::Crystal), crystals);
        state.balance = nullptr;
    }
    // Nothing but the holidays is left to do, so a state without them ends here.
    if (!state.holidaysEvents) return;
    for (auto [id, holiday] : state.holidaysEvents->holidays)
        for (auto [name, earned] : holiday.currencies)
            if (const std::optional<CurrencyName> currency = ItemIds::TryGetCurrencyName(name + "Currency")) {
                // The holiday's short name gets "Currency" added before the lookup, and a name
                // without a match is skipped. "TreeToys" with 5 earned and 9 in total becomes a
                // currency with value 5 and total 9.
                auto& owned = currencies.OrNew(int(*currency));
                owned.name = *currency;
                // Adds rather than sets, because several holidays may have the same currency.
                owned.value += earned.earnedValue;
                owned.totalEarnedValue += earned.totalEarned;
            }
}

static void RenameItems(const Shared<state::common::RewardDataState>& reward) {
    constexpr std::pair<std::string_view, std::string_view> newIds[] = {{ItemIds::Coins, ItemIds::CurrentRegionCoinId},
                                                                        {"Crystal", ItemIds::Crystals}};
    // A null reward is accepted, so callers can pass one on unchecked.
    if (!reward) return;
    for (const auto& [oldId, newId] : newIds)
        if (const std::int32_t* amount = reward->items.Find(std::string(oldId))) {
            // The amount under the old id replaces one already under the new id: "Coin" 10 beside
            // "Coin-1" 3 leaves "Coin-1" 10. The pointer leads into items, so the old entry is
            // removed last.
            reward->items.Set(std::string(newId), *amount);
            reward->items.Remove(std::string(oldId));
        }
}

static void RenameRewards(PlayerState& state) {
    if (state.achievements)
        for (auto [id, achievement] : state.achievements->achievementsProgress) RenameItems(achievement.availableReward);
    if (state.chest && state.chest->currentRewardInfo) RenameItems(state.chest->currentRewardInfo->oldRewardContent);
    // The streak is the last place to look, so leaving early skips nothing else.
    if (!state.winStreak || !state.winStreak->activeStreakConfig) return;
    auto& streak = *state.winStreak->activeStreakConfig;
    for (auto& level : streak.levelRewards) RenameItems(level.reward);
    RenameItems(streak.winReward);
    RenameItems(streak.loseReward);
}

// Must run before RegionsMap, which empties the list of regions that the coins are read from.
void Wallet(PlayerState& state) {
    auto& wallet = state.wallet.OrNew();
    // Coins are keyed by the region's position in the list, and a region without coins still gets
    // its 0: 100, none and 250 become 0:100, 1:0 and 2:250. The exchange sets the region's own
    // count to 0.
    if (state.progress)
        for (int i = 0; auto& region : state.progress->regions) wallet.coins[i++] = std::exchange(region.coins, 0);
    MoveCurrencies(state);
    if (state.boosters) Move(state.boosters->boosterStates, wallet.boosters);
    if (state.buffs) Move(state.buffs->buffStates, wallet.buffs);
    if (state.wardrobe) Move(state.wardrobe->customItems, wallet.wardrobeItems);
    // Avatars are copied, not moved: the profile keeps its list.
    if (state.profile)
        for (const std::string& avatar : state.profile->boughtAvatars) wallet.avatarItems.Add(avatar);
    RenameRewards(state);
}

// ---- events and offers

void WorldCruiseTutorial(PlayerState& state) {
    constexpr const char* lessons[] = {"IsShownLobbyWidget", "world_cruise_starting_tutor", "world_cruise_first_progress_tutor"};
    // Flags on the event mean that it already keeps its own, and they are left untouched, even if
    // none of them is one of these lessons.
    if (!state.worldCruise || !state.worldCruise->Flags.empty()) return;
    // One block with a lesson shown is enough to mark it for the whole event. Lessons marked false
    // and other flags aren't carried up.
    for (auto& event : state.worldCruise->EventDates)
        for (auto [number, block] : event.Blocks)
            for (const char* lesson : lessons)
                if (const bool* isShown = block.Flags.Find(lesson); isShown && *isShown) state.worldCruise->Flags[lesson] = true;
}

// Gives the bonus offer as purchased to a player who has both the ordinary express offer of a
// level and the bonus hotel that goes with it. BonusHotelAvailability runs first and may add the
// first hotel of the table to the unlocked ones.
void BonusHotelOffers(PlayerState& state) {
    constexpr struct {
        const char *hotel, *level, *offer;
    } bonusOffers[] = {{"exp_001_Holland_2", "0-0-000", "qzr_bonus_express_id_0_0"},
                       {"prem_001_England_2", "1-0-000", "qzr_bonus_express_id_1_0"}};
    if (!state.bonusHotelData || !state.bonusHotelData->isUnlock || !state.offers || !state.offers->expressOffer) return;
    auto& express = *state.offers->expressOffer;
    for (const auto& [hotel, level, offer] : bonusOffers) {
        const auto* bought = express.expressOffers.Find(level);
        // A bonus offer already there is kept as it is, so nothing saved for it gets overwritten.
        if (!bought || !state.bonusHotelData->unlockedHotels.Contains(hotel) || express.bonusExpressOffers.Contains(level)) continue;
        auto& bonus = express.bonusExpressOffers.OrNew(level);
        bonus.offerId = offer;
        // The prefix comes from the ordinary offer. That one lies in another map than the new
        // entry, so adding the entry doesn't disturb the pointer.
        bonus.offerPrefixId = bought->offerPrefixId;
        bonus.levelId = level;
        bonus.purchased = true;
    }
}

}
