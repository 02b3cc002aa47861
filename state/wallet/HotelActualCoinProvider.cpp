#include "state/wallet/HotelActualCoinProvider.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "messages/HotelsSoftData.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/Amount.h"
#include <algorithm>

namespace velmora {

HotelActualCoinProvider::HotelActualCoinProvider() : strategies(std::begin(HotelsId::AllBranches), std::end(HotelsId::AllBranches)) {}

HotelActualCoinStrategy* HotelActualCoinProvider::operator[](std::string_view branch) {
    for (HotelActualCoinStrategy& strategy : strategies)
        if (strategy.Id() == branch) return &strategy;
    Log::Error("Key '{0}' not found in actualCoinStrategies.", branch);
    return nullptr;
}

IProgressStrategy& HotelActualCoinStrategy::Progress() const { return *(*progress)[id]; }
state::wallet::Wallet& HotelActualCoinStrategy::Wallet() const { return stateProvider.State().wallet.OrNew(); }
HotelActualCoinStrategy::RegionMap& HotelActualCoinStrategy::Regions() const {
    return id == HotelsId::CoreHotelId ? Wallet().coins : Wallet().hotelCoins.OrNew(id).entries;
}

int HotelActualCoinStrategy::GetRegionIndex(int region) const {
    if (region == int(ItemIds::CoinsRegionsConstants::Current))
        return std::min(Progress().CurrentLevelId().region, Progress().MaxRegionIndex());
    if (region == int(ItemIds::CoinsRegionsConstants::Actual)) return Progress().MaxRegionIndex();
    return region;
}

int HotelActualCoinStrategy::ActualCoins() const { return GetRegionCoins(int(ItemIds::CoinsRegionsConstants::Actual), false).amount; }
RegionCoin HotelActualCoinStrategy::CurrentCoins() const { return GetRegionCoins(int(ItemIds::CoinsRegionsConstants::Current), false); }

RegionCoin HotelActualCoinStrategy::GetRegionCoins(int region, bool currentHotel) const {
    return {GetRegionIndex(region), TryGetRegionAmount(region, currentHotel).value_or(0)};
}

std::optional<int> HotelActualCoinStrategy::TryGetRegionAmount(int region, bool currentHotel) const {
    region = GetRegionIndex(region);
    std::string hotel = FindUniqueCoinHotel(region, currentHotel);
    const int* amount = hotel.empty() ? Regions().Find(region) : Wallet().uniqueHotelsCoin.Find(hotel);
    return amount ? std::optional(*amount) : std::nullopt;
}

void HotelActualCoinStrategy::ChangeCoinsAmount(int region, int amount, bool currentHotel) {
    region = GetRegionIndex(region);
    std::string hotel = FindUniqueCoinHotel(region, currentHotel);
    int& saved = hotel.empty() ? Regions()[region] : Wallet().uniqueHotelsCoin[hotel];
    saved = AddAmounts(saved, amount);
    StateChangedEvent::Fire();
}

void HotelActualCoinStrategy::TryInitRegionCoins(LevelId level, int amount) {
    LocationInfoRef hotel = (*locationInfos)[id]->GetLocationInfo(level, true);
    if (hotel && HasHotelUniqueCoin(hotel->Name)) {
        if (!Wallet().uniqueHotelsCoin.Contains(hotel->Name)) Wallet().uniqueHotelsCoin.Add(hotel->Name, amount);
    } else if (!Regions().Contains(level.region)) Regions().Add(level.region, amount);
    StateChangedEvent::Fire();
}

int HotelActualCoinStrategy::GetHotelCoins(const std::string& hotel) const {
    const int* amount = Wallet().uniqueHotelsCoin.Find(hotel);
    return amount ? *amount : 0;
}

void HotelActualCoinStrategy::ChangeHotelCoinsAmount(const std::string& hotel, int amount, bool force) {
    if (!force && !HasHotelUniqueCoin(hotel)) return;
    int& saved = Wallet().uniqueHotelsCoin[hotel];
    saved = AddAmounts(saved, amount);
    StateChangedEvent::Fire();
}

void HotelActualCoinStrategy::ResetHotelCoinsAmount(const std::string& hotel) {
    Wallet().uniqueHotelsCoin.Remove(hotel);
    StateChangedEvent::Fire();
}

bool HotelActualCoinStrategy::HasHotelUniqueCoin(const std::string& hotel) const {
    const auto& soft = stateProvider.State().hotelsSoftData;
    return soft && !hotel.empty() && soft->hasHotelUniqueCoin.Contains(hotel);
}

/// The hotel that keeps these coins instead of the region.
std::string HotelActualCoinStrategy::FindUniqueCoinHotel(int region, bool currentHotel) const {
    const auto& soft = stateProvider.State().hotelsSoftData;
    if (!soft || soft->hasHotelUniqueCoin.empty()) return "";
    LocationInfoRef current = Progress().CurrentLocation();
    if (!current) return "";
    bool isNewest = !currentHotel && region == Progress().MaxRegionIndex();
    if (!isNewest && region != Progress().CurrentLevelId().region) return "";
    std::string hotel = isNewest ? Progress().LastLocationName() : current->Name;
    return HasHotelUniqueCoin(hotel) ? hotel : "";
}

}
