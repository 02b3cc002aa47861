/*
 * Reads balances without changing them. Currencies come straight from the player's state, and
 * coins of the main hotels through HotelActualCoinProvider. The static methods use just the state
 * they are given, so they also work on a save that is not the one being played.
 */
#include "state/wallet/WalletCommon.h"
#include "core/IStateProvider.h"
#include "messages/CurrencyState.h"
#include "messages/HotelsSoftData.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/wallet/HotelActualCoinProvider.h"

namespace velmora {

static int GetCurrency(const PlayerState& state, CurrencyName name) {
    // A save without a wallet, or without an entry for this currency, counts as 0.
    const auto* currency = state.wallet ? state.wallet->currencies.Find(int(name)) : nullptr;
    return currency ? currency->value : 0;
}

int WalletCommon::CurrentCrystals() const { return GetCurrencyValue(CurrencyName::Crystal); }
int WalletCommon::GetCurrencyValue(CurrencyName currency) const { return GetCurrency(stateProvider.State(), currency); }

int WalletCommon::ActualCoins() const { return actualCoins.Core().ActualCoins(); }
RegionCoin WalletCommon::CurrentCoins() const { return actualCoins.Core().CurrentCoins(); }
RegionCoin WalletCommon::GetRegionCoins(int region) const { return actualCoins.Core().GetRegionCoins(region, false); }

int WalletCommon::GetCurrentCrystals(const PlayerState& state) { return GetCurrency(state, CurrencyName::Crystal); }

// A hotel's own coins win if the save marks the location as having them and holds an amount, even
// 0. Otherwise the coins of the region count, and with neither entry the result is 0.
int WalletCommon::GetActualCoins(const PlayerState& state, int region, const std::string& location) {
    if (!state.wallet) return 0;
    const int* amount = nullptr;
    if (state.hotelsSoftData && state.hotelsSoftData->hasHotelUniqueCoin.Contains(location))
        amount = state.wallet->uniqueHotelsCoin.Find(location);
    if (!amount) amount = state.wallet->coins.Find(region);
    return amount ? *amount : 0;
}

}
