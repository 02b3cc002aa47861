#pragma once
#include "state/progress/HotelsId.h"

namespace velmora {

/// Whose balances are meant: `wallet.CanAfford(price, {.branch = HotelsId::BonusHotelId, .currentHotel = true})`
struct WalletTarget {
    std::string_view branch = HotelsId::CoreHotelId;
    bool currentHotel = false;   // the hotel where the player is, not the branch's newest
};

}
