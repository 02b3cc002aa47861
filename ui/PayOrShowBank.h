#pragma once
#include "state/wallet/CashData.h"
#include "state/wallet/WalletFlowMessage.h"

namespace velmora {

/// Pays, or says why not: who lacks crystals finds himself in the bank, who lacks coins hears what brings them.
/// The statistics call the way into the bank like the purchase, unless it has a name of its own.
bool PayOrShowBank(const CashData& price, const WalletFlowMessage& message, const std::string& wayToBank = "");

}
