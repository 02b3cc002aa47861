/*
 * Finds out where coins are kept, and reads or changes them there. The provider leads an item id
 * to its branch's strategy and a HotelCoin; the strategy turns the special region numbers into a
 * real region and chooses between the region's shared coins and a hotel's own. GetCoin makes that
 * choice once, and GetAmount and ChangeAmount just follow the hotel field of the result. A coin
 * that was found earlier therefore still means the same store after the player has moved on.
 */
#include "state/wallet/HotelActualCoinProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "messages/HotelsSoftData.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BranchedItems.h"
#include <algorithm>

namespace velmora {

HotelActualCoinProvider::HotelActualCoinProvider() {
    // The list is filled only here, so the pointers that operator[] hands out into it stay valid
    // as long as the provider.
    for (const HotelBranch& branch : HotelBranches()) strategies.emplace_back(branch.id);
}

HotelActualCoinStrategy* HotelActualCoinProvider::operator[](std::string_view branch) {
    for (HotelActualCoinStrategy& strategy : strategies)
        if (strategy.Id() == branch) return &strategy;
    Log::Error("Key '{0}' not found in actualCoinStrategies.", branch);
    return nullptr;
}

bool HotelActualCoinProvider::IsCoin(std::string_view itemId) {
    const std::optional<BranchedItemInfo> branched = TryExtractItemInfo(itemId);
    if (!branched) return ItemIds::TryGetCoinsRegion(itemId).has_value();
    // A branched id is a coin in two forms: one that a hotel keeps for itself, or one that names a
    // region.
    return branched->IsUniqueHotelCoin() || ItemIds::GetRegionOfRegionalCoin(branched->deBranchedItemName);
}

std::optional<HotelCoin> HotelActualCoinProvider::FindCoin(std::string_view itemId, const WalletTarget& target) {
    if (!IsCoin(itemId)) return {};
    const std::optional<BranchedItemInfo> branched = TryExtractItemInfo(itemId);
    // A branch written in the id goes before the target's.
    const std::string_view branch = branched ? std::string_view(branched->branch) : target.branch;
    const HotelActualCoinStrategy* coins = (*this)[branch];
    if (!coins) return {};
    if (const auto region = branched ? ItemIds::GetRegionOfRegionalCoin(branched->deBranchedItemName) : ItemIds::TryGetCoinsRegion(itemId))
        return coins->GetCoin(*region, target.currentHotel);
    // Only a branched id gets here, since a plain one that passed IsCoin has a region. The id
    // names the hotel itself, so target.currentHotel plays no part.
    const LocationMainInfo* hotel = (*hotels)[branch]->GetLocationMainInfo(branched->hotelName);
    return hotel ? std::optional(HotelCoin{std::string(branch), hotel->RegionIndex, branched->hotelName}) : std::nullopt;
}

ProgressStrategy& HotelActualCoinStrategy::Progress() const { return *(*progress)[id]; }
state::wallet::Wallet& HotelActualCoinStrategy::Wallet() const { return stateProvider.State().wallet.OrNew(); }
HotelActualCoinStrategy::RegionMap& HotelActualCoinStrategy::Regions() const {
    // The core branch keeps its coins directly in the wallet, while the others each have a map
    // under their id, made when first asked for.
    return id == HotelsId::CoreHotelId ? Wallet().coins : Wallet().hotelCoins.OrNew(id).entries;
}

int HotelActualCoinStrategy::GetRegionIndex(int region) const {
    // The next level may be counted in a region past the newest. With the level in region 4 and 3
    // as the highest index, the answer is 3.
    if (region == int(ItemIds::CoinsRegionsConstants::Current))
        return std::min(Progress().CurrentLevelId().region, Progress().MaxRegionIndex());
    if (region == int(ItemIds::CoinsRegionsConstants::Actual)) return Progress().MaxRegionIndex();
    // Any other number is taken as a real region and isn't checked.
    return region;
}

HotelCoin HotelActualCoinStrategy::GetCoin(int region, bool currentHotel) const {
    // The special numbers must be resolved first, because FindUniqueCoinHotel compares the region
    // with real indices.
    region = GetRegionIndex(region);
    return {id, region, FindUniqueCoinHotel(region, currentHotel)};
}

int HotelActualCoinStrategy::ActualCoins() const { return GetRegionCoins(int(ItemIds::CoinsRegionsConstants::Actual), false).amount; }
RegionCoin HotelActualCoinStrategy::CurrentCoins() const { return GetRegionCoins(int(ItemIds::CoinsRegionsConstants::Current), false); }

RegionCoin HotelActualCoinStrategy::GetRegionCoins(int region, bool currentHotel) const {
    const HotelCoin coin = GetCoin(region, currentHotel);
    // Carries the resolved region, not the one asked for. Coins that never began count as 0 here;
    // GetAmount tells the two apart.
    return {coin.region, GetAmount(coin).value_or(0)};
}

std::optional<int> HotelActualCoinStrategy::GetAmount(const HotelCoin& coin) const {
    const int* amount = coin.hotel.empty() ? Regions().Find(coin.region) : Wallet().uniqueHotelsCoin.Find(coin.hotel);
    return amount ? std::optional(*amount) : std::nullopt;
}

void HotelActualCoinStrategy::ChangeAmount(const HotelCoin& coin, int difference) {
    int& saved = coin.hotel.empty() ? Regions()[coin.region] : Wallet().uniqueHotelsCoin[coin.hotel];
    saved = AddAmounts(saved, difference);
    StateChangedEvent::Fire();
}

void HotelActualCoinStrategy::TryInitRegionCoins(LevelId level, int amount) {
    LocationInfoRef hotel = (*locationInfos)[id]->GetLocationInfo(level, true);
    if (hotel && HasHotelUniqueCoin(hotel->Name)) {
        // A hotel with its own coins gets the starting amount, and the region's entry isn't
        // touched. The check for an existing entry lets this be called again without resetting
        // what the player has.
        if (!Wallet().uniqueHotelsCoin.Contains(hotel->Name)) Wallet().uniqueHotelsCoin.Add(hotel->Name, amount);
    } else if (!Regions().Contains(level.region)) Regions().Add(level.region, amount);
    StateChangedEvent::Fire();
}

// Reads the entry whether or not the hotel is listed as having its own coins, so an amount written
// by force is found too.
int HotelActualCoinStrategy::GetHotelCoins(const std::string& hotel) const {
    const int* amount = Wallet().uniqueHotelsCoin.Find(hotel);
    return amount ? *amount : 0;
}

void HotelActualCoinStrategy::ChangeHotelCoinsAmount(const std::string& hotel, int amount, bool force) {
    // Force writes the entry even for an unlisted hotel, but GetCoin goes on choosing the region's
    // coins until the hotel is listed.
    if (!force && !HasHotelUniqueCoin(hotel)) return;
    int& saved = Wallet().uniqueHotelsCoin[hotel];
    saved = AddAmounts(saved, amount);
    StateChangedEvent::Fire();
}

bool HotelActualCoinStrategy::HasHotelUniqueCoin(const std::string& hotel) const {
    const auto& soft = stateProvider.State().hotelsSoftData;
    // Without the soft data no hotel has coins of its own.
    return soft && !hotel.empty() && soft->hasHotelUniqueCoin.Contains(hotel);
}

/// The hotel that keeps these coins instead of the region.
std::string HotelActualCoinStrategy::FindUniqueCoinHotel(int region, bool currentHotel) const {
    const auto& soft = stateProvider.State().hotelsSoftData;
    if (!soft || soft->hasHotelUniqueCoin.empty()) return "";
    LocationInfoRef current = Progress().CurrentLocation();
    if (!current) return "";
    // With 3 as the newest region and the player in region 1, region 3 means the newest hotel, but
    // with currentHotel set it means the region's shared coins.
    bool isNewest = !currentHotel && region == Progress().MaxRegionIndex();
    // A region that is neither the newest nor the player's has no hotel to ask about, so its
    // shared coins are meant.
    if (!isNewest && region != Progress().CurrentLevelId().region) return "";
    std::string hotel = isNewest ? Progress().LastLocationName() : current->Name;
    // An empty name sends the caller to the region's coins.
    return HasHotelUniqueCoin(hotel) ? hotel : "";
}

}
