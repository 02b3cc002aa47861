#pragma once
#include "engine/object/Inject.h"
#include "messages/CurrencyName.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

namespace state {
struct PlayerState;
}

class HotelActualCoinProvider;
class IStateProvider;

/// Balances as they are saved.
class WalletCommon {
public:
    int CurrentCrystals() const;
    int GetCurrencyValue(CurrencyName currency) const;

    // Coins of the main hotels
    int ActualCoins() const;           // of the newest region
    RegionCoin CurrentCoins() const;   // of the region where the player is
    RegionCoin GetRegionCoins(int region) const;

    // Of any saved state, such as one from another device
    static int GetCurrentCrystals(const state::PlayerState& state);
    static int GetActualCoins(const state::PlayerState& state, int region, const std::string& location);

private:
    IStateProvider& stateProvider = Inject();
    HotelActualCoinProvider& actualCoins = Inject();
};

}
